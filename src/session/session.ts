import { onScopeDispose, reactive } from 'vue'
import { reportError } from '@/kernel/logger'
import { navigator } from '@/kernel/navigator'
import { HallPlatformBean } from './hall_platform_bean'
import { UserModel } from './user_model'

declare module '@/kernel/event_bus' {
  interface Events {
    /** A player has logged in. `type` is 1 if he used the login page, 2 if he has just registered. */
    login: { type?: number }
    logout: NoData
  }
}

/** The player and the site's configuration. Only the user service and the root controller replace them. */
export const session = reactive({
  user: new UserModel(),
  site: new HallPlatformBean(),

  get isLoggedIn() {
    return session.user.token !== ''
  },
})

/**
 * Returns a function that returns `true` as long as the same player is logged in. Call that function after each
 * `await`, before anything is sent or shown. Otherwise an action of one player could continue after another player
 * has logged in.
 */
export function watchPlayer(): () => boolean {
  const { token } = session.user
  return () => session.user.token === token
}

/**
 * Returns a function that returns `true` as long as the player stays on the current page or dialog, and on the same
 * tab of it. Call that function before a page or dialog opens by itself. If the player has moved on, it would only
 * disturb him.
 */
export function watchPlace(): () => boolean {
  const isSamePlayer = watchPlayer()
  const { place } = navigator
  const tab = place?.tab()
  return () => isSamePlayer() && navigator.place === place && place?.tab() === tab
}

const resets = new Set<() => void>()

/**
 * Registers a function that deletes data of the player. The function runs at logout, and when another player logs in.
 * It is unregistered when the calling page or controller ends.
 */
export function onPlayerReset(reset: () => void) {
  resets.add(reset)
  const stop = () => void resets.delete(reset)
  onScopeDispose(stop, true)
  return stop
}

export function resetPlayer() {
  for (const reset of [...resets])
    try {
      reset()
    } catch (error) {
      reportError(error)
    }
}
