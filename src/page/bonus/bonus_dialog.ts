import type { Amount } from '@/common/amounts/decimal_text'
import { prizeText } from '@/common/amounts/prize_text'
import { KxToastWidget } from '@/common/toasts/kx_toast_widget'
import { navigator } from '@/kernel/navigator'
import { tr } from '@/translation/message'

/** What the server offers after a loss. */
export interface LuckOffer {
  /** Of the task that a deposit belongs to. */
  id?: number
  rewardCurrency?: string | null
  /** To claim at once. */
  freeBonus?: number | null
  /** To claim with a deposit of `rechargeRequire`. */
  rechargeBonus?: number | null
  rechargeRequire?: number | null
  /** In percent. */
  inrRatio?: number | null
  /** Milliseconds since the epoch. */
  rewardEndTimeLong?: number | null
  currency?: string
  rewardDetailId?: string
}

export class BonusDialog {
  /**
   * On what was just paid out, though nobody may know yet how much it is. Who has gone on since he claimed it reads it in
   * passing; `isStillHere` is `watchPlace()` at the tap.
   */
  static congratulate(bonus: Amount | null | undefined, currency: string, isStillHere: () => boolean) {
    const received = 'jackpot_bonus_received'
    if (!Number(bonus)) KxToastWidget.showSuccess(received)
    else if (isStillHere()) void BonusDialog.getBonusDialog(String(bonus), currency)
    else KxToastWidget.showSuccess(`${tr(received)} \u2068${prizeText(String(bonus), currency)}\u2069`)
  }

  /** Congratulates on an amount that was just paid out. */
  static getBonusDialog(freeBonus: string, currency: string) {
    return navigator.dialog(
      () => import('../jackpot/winning/congratulations_dialog.vue'),
      { freeBonus, currency },
      { dismissible: false },
    )
  }

  /** Closes before it runs what was chosen. */
  static popLuckDialog(offer: LuckOffer, onClaim: () => void, onDeposit: () => void) {
    return navigator.dialog(
      () => import('./loss_rescue/luck_dialog.vue'),
      { offer, onClaim, onDeposit },
      { dismissible: false, unasked: true },
    )
  }
}
