import { KxToastWidget } from '@/common/toasts/kx_toast_widget'
import type { LaunchState } from './launch_state'

const SOON = 3000

/** Whether the back key leaves a game. One that runs takes a second press: the first may be a swipe meant for the game. */
export function backKeyOf(state: LaunchState) {
  let pressed = -Infinity
  return () => {
    if (state.isLoading || state.isError || Date.now() - pressed < SOON) return true
    pressed = Date.now()
    KxToastWidget.showPrompt('common_back_again')
    return false
  }
}
