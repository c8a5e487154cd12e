import type { FreeSpinData } from '@/api/turntable/turntable_records'
import { navigator } from '@/kernel/navigator'
import { type Overlay, overlays } from '@/kernel/overlays'

let shown: Overlay | undefined

/** Shows the result of a spin for three seconds, unless the player has left the prize wheel. */
export function showTurntableWinningOverlay(data: FreeSpinData, currency: string) {
  shown?.close()
  if (navigator.top?.name !== '/turntable') return
  shown = overlays.show(() => import('./turntable_winning_widget.vue'), { data, currency })
}
