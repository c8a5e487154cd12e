import type { BonusTaskBean } from '@/api/bonus/bonus_beans'
import { navigator } from '@/kernel/navigator'

export class FirstDepositDialog {
  /**
   * All about the bonus on a first deposit; ends when the sheet closes. `claim` runs when the player takes what play has
   * unlocked. `isWalletType`: it was opened from the pop-up of wallets, which then has nothing more to say.
   */
  static async show(task: BonusTaskBean, claim: () => unknown, { isWalletType = false } = {}) {
    if (!task.config) return
    const below = isWalletType ? navigator.top : null
    const outcome = await navigator.sheet(() => import('./first_deposit_sheet.vue'), {
      task,
    })
    if (outcome) below?.close()
    if (outcome === 'claimed') await claim()
  }
}
