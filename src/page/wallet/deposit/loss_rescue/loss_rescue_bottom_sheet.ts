import type { BonusTaskBean } from '@/api/bonus/bonus_beans'
import { navigator } from '@/kernel/navigator'

export class LossRescueBottomSheet {
  /** What the bonus for large losses is about; ends when the sheet closes. */
  static async showLossBottomSheet({ title, withdrawalBet }: BonusTaskBean) {
    await navigator.sheet(() => import('./loss_rescue_sheet.vue'), { title, withdrawalBet })
  }
}
