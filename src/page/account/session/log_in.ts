import { type Events, EventBusUtils } from '@/kernel/event_bus'
import { locator } from '@/kernel/locator'
import { navigator } from '@/kernel/navigator'
import { session } from '@/session/session'
import { UserModel } from '@/session/user_model'

/** Takes what the server has answered a login or a registration with, and tells the other pages `about` it. */
export function logIn(
  player: unknown,
  greeting: 'loginShowSnackbar' | 'registerShowSnackbar',
  about: Events['login'] = {},
) {
  void locator.find('UserService').login(UserModel.fromJson(player))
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
