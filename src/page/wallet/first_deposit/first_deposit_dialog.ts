import type { BonusTaskBean } from '@/api/bonus/bonus_beans'
import { navigator } from '@/kernel/navigator'
import { claimFirstDeposit } from './first_deposit_action'

export class FirstDepositDialog {
  /**
   * Opens the sheet about the first-deposit bonus, and claims the bonus if the player taps "Claim". `isWalletType`:
   * the sheet is opened from the list of wallets, which closes too once the bonus is claimed or cancelled.
   */
  static async show(task: BonusTaskBean, { isWalletType = false } = {}) {
    if (!task.config) return
    const below = isWalletType ? navigator.top : null
    const outcome = await navigator.sheet(() => import('./first_deposit_sheet.vue'), {
      task,
    })
    if (outcome) below?.close()
    const { rewardCurrency, rewardAmount } = task.config
    if (outcome === 'claimed')
      await claimFirstDeposit({
        taskPushId: task.id ?? 0,
        rewardCurrency: rewardCurrency ?? task.currency ?? '',
        rewardAmount,
      })
  }
}
