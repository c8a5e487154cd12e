import { type Events, EventBusUtils } from '@/kernel/event_bus'
import { locator } from '@/kernel/locator'
import { navigator } from '@/kernel/navigator'
import { NetworkErrorType } from '@/network/response'
import { session } from '@/session/session'
import { UserModel } from '@/session/user_model'

/**
 * Takes what the server has answered a login or a registration with, and tells the other pages `about` it. Fails when
 * the answer names no player.
 */
export function logIn(
  player: unknown,
  greeting: 'loginShowSnackbar' | 'registerShowSnackbar',
  about: Events['login'] = {},
) {
  const user = player ? UserModel.fromJson(player) : new UserModel()
  if (!user.token || user.id < 1) throw NetworkErrorType.answerError.toException()
  void locator.find('UserService').login(user)
  EventBusUtils.fire('login', about)
  EventBusUtils.fire(greeting)
}

/** Goes there now, or as soon as the player has logged in, however long that takes; the result calls it off. */
export function whenLoggedIn(go: () => void): () => void {
  if (session.isLoggedIn) {
    go()
    return () => {}
  }
  const stop = EventBusUtils.listen({
    login() {
      stop()
      go()
    },
  })
  navigator.toNamed('/login')
  return stop
}
