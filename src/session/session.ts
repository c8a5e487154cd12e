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
 * `const hasLeft = whileHere()` at the tap, and `if (hasLeft()) return` after every wait before something is sent or
 * shown: what one player has begun must not go on in the session of the next.
 */
export function whileHere(): () => boolean {
  const { token } = session.user
  return () => session.user.token !== token
}

/**
 * `const isStillHere = whileOnTop()` at the tap, and `if (!isStillHere()) return` before anything opens by itself: nobody
 * wants a page, a dialog or a login over what he does by then, be it in another tab of the page. What the tap has opened itself may have come and gone. A
 * guest has the same token as the next one, so what he has begun needs the page that he began it on.
 */
export function whileOnTop(): () => boolean {
  const hasLeft = whileHere()
  const { place } = navigator
  const tab = place?.tab()
  return () => !hasLeft() && navigator.place === place && place?.tab() === tab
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
