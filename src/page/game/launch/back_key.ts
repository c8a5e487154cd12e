import { onScopeDispose } from 'vue'
import { ToastType } from '@/common/toasts/kx_toast_widget'
import { LoadingOverlay } from '@/common/toasts/loading_overlay'
import type { Overlay } from '@/kernel/overlays'
import type { LaunchState } from './launch_state'

const SOON = 3000

/** Returns a check for the back key. Leaving a running game takes two presses: one may be a swipe in the game. */
export function backKeyOf(state: LaunchState) {
  let pressed = -Infinity
  let advice: Overlay | undefined
  // Removes "press back again" together with the game: in the lobby, another press would close the app.
  onScopeDispose(() => advice?.close(), true)
  return () => {
    if (!state.isRunning || Date.now() - pressed < SOON) return true
    pressed = Date.now()
    advice = LoadingOverlay.show(ToastType.prompt, 'common_back_again')
    return false
  }
}
