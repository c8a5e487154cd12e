import { onScopeDispose } from 'vue'
import { ToastType } from '@/common/toasts/kx_toast_widget'
import { LoadingOverlay } from '@/common/toasts/loading_overlay'
import type { Overlay } from '@/kernel/overlays'
import type { LaunchState } from './launch_state'

const SOON = 3000

/** Returns a check whether the back key leaves the game. A running game takes two presses: one may be a swipe. */
export function backKeyOf(state: LaunchState) {
  let pressed = -Infinity
  let advice: Overlay | undefined
  // Removes the message "press back again" with the game: in the lobby, another press would close the app.
  onScopeDispose(() => advice?.close(), true)
  return () => {
    if (!state.isRunning || Date.now() - pressed < SOON) return true
    pressed = Date.now()
    advice = LoadingOverlay.show(ToastType.prompt, 'common_back_again')
    return false
  }
}
