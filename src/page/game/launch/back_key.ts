import { onScopeDispose } from 'vue'
import { ToastType } from '@/common/toasts/kx_toast_widget'
import { LoadingOverlay } from '@/common/toasts/loading_overlay'
import type { Overlay } from '@/kernel/overlays'
import type { LaunchState } from './launch_state'

const SOON = 3000

/** Whether the back key leaves a game. One that runs takes a second press: the first may be a swipe meant for the game. */
export function backKeyOf(state: LaunchState) {
  let pressed = -Infinity
  let advice: Overlay | undefined
  // Below the game, who obeys it would leave the app.
  onScopeDispose(() => advice?.close(), true)
  return () => {
    if (!state.isRunning || Date.now() - pressed < SOON) return true
    pressed = Date.now()
    advice = LoadingOverlay.show(ToastType.prompt, 'common_back_again')
    return false
  }
}
