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
 * Returns a check that is true as long as the same player is logged in. Call it after each wait, before anything is
 * sent or shown, so that what one player has started doesn't continue in the session of the next.
 */
export function watchPlayer(): () => boolean {
  const { token } = session.user
  return () => session.user.token === token
}

/**
 * Returns a check that is true as long as the player stays on the current page or dialog, and in the same tab of it.
 * Call it before a page or dialog opens by itself, so that it doesn't cover what he is doing by then.
 */
export function watchPlace(): () => boolean {
  const isSamePlayer = watchPlayer()
  const { place } = navigator
  const tab = place?.tab()
  return () => isSamePlayer() && navigator.place === place && place?.tab() === tab
}

const resets = new Set<() => void>()

/**
 * Registers a function that deletes data of the player. It runs at logout, and when another player logs in. It is
 * removed when the calling page or controller ends.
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
