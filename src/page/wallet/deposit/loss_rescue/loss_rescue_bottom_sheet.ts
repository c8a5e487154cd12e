import type { BonusTaskBean } from '@/api/bonus/bonus_beans'
import { navigator } from '@/kernel/navigator'

export class LossRescueBottomSheet {
  /** Shows the terms of the bonus for large losses. Resolves when the sheet closes. */
  static async showLossBottomSheet({ title, withdrawalBet }: BonusTaskBean) {
    await navigator.sheet(() => import('./loss_rescue_sheet.vue'), { title, withdrawalBet })
  }
}
