import type { FreeSpinData } from '@/api/turntable/turntable_records'
import { KxMoneyTip } from '@/common/amounts/kx_money_tip'
import { KxToastWidget } from '@/common/toasts/kx_toast_widget'

/** Tells for three seconds what a spin has brought. */
export function showTurntableWinningOverlay({ amount }: FreeSpinData, currency: string) {
  KxToastWidget.showSuccess(`+${KxMoneyTip.currency(currency)}${amount ?? '0.00'}`)
}
