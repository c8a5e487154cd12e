import { onScopeDispose, reactive } from 'vue'
import { reportError } from '@/kernel/logger'
import { navigator } from '@/kernel/navigator'
import { HallPlatformBean } from './hall_platform_bean'
import { UserModel } from './user_model'

declare module '@/kernel/event_bus' {
  interface Events {
    /** 1 at the login page, 2 after a registration. */
    login: { type?: number }
    logout: NoData
  }
}

/** What nearly everyone reads. Its owners, the user service and the root controller, change it. */
export const session = reactive({
  user: new UserModel(),
  site: new HallPlatformBean(),

  get isLoggedIn() {
    return session.user.token !== ''
  },
})

/**
 * Returns a check that is true as long as the same player is logged in. Call it after each wait, before anything is sent
 * or shown: what one player has started must not go on in the session of the next.
 */
export function watchPlayer(): () => boolean {
  const { token } = session.user
  return () => session.user.token === token
}

/**
 * Returns a check that is true as long as the player is still on the page or dialog that he is on now, and in the same tab
 * of it. Call it before a page or a dialog opens by itself, so that it doesn't cover what he is doing by then.
 */
export function watchPlace(): () => boolean {
  const isSamePlayer = watchPlayer()
  const { place } = navigator
  const tab = place?.tab()
  return () => isSamePlayer() && navigator.place === place && place?.tab() === tab
}

const resets = new Set<() => void>()

/**
 * Registers what must be forgotten when the player changes. Runs at logout and at another player's login, until the
 * page or the controller ends in whose set-up this is called.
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
