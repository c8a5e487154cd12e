import type { Amount } from '@/common/amounts/decimal_text'
import { prizeText } from '@/common/amounts/prize_text'
import { KxToastWidget } from '@/common/toasts/kx_toast_widget'
import { navigator } from '@/kernel/navigator'
import { tr } from '@/translation/message'

/** A bonus that the server offers to a player who has just lost. */
export interface LuckOffer {
  /** The id of the bonus task. A deposit for this offer must name it. */
  id?: number
  rewardCurrency?: string | null
  /** The amount that the player can claim at once. */
  freeBonus?: number | null
  /** The amount that the player gets instead if he deposits `rechargeRequire`. */
  rechargeBonus?: number | null
  rechargeRequire?: number | null
  /** How much higher `rechargeBonus` is than `freeBonus`, in percent. */
  inrRatio?: number | null
  /** When the offer ends, in milliseconds since the epoch. */
  rewardEndTimeLong?: number | null
  currency?: string
  rewardDetailId?: string
}

export class BonusDialog {
  /**
   * Congratulates the player on a payment. Shows only a toast if the amount is unknown, or if the player has left the
   * page on which he claimed it. `isStillHere` comes from `watchPlace()`, called at the tap. `write` formats the amount.
   */
  static congratulate(
    bonus: Amount | null | undefined,
    currency: string,
    isStillHere: () => boolean,
    write?: typeof prizeText,
  ) {
    const received = 'jackpot_bonus_received'
    const amount = String(bonus)
    if (!Number(bonus)) KxToastWidget.showSuccess(received)
    else if (isStillHere()) void BonusDialog.getBonusDialog(amount, currency, write)
    else KxToastWidget.showSuccess(`${tr(received)} \u2068${(write ?? prizeText)(amount, currency)}\u2069`)
  }

  /** Opens a dialog that congratulates the player on a payment. */
  static getBonusDialog(freeBonus: string, currency: string, write?: typeof prizeText) {
    return navigator.dialog(
      () => import('../jackpot/winning/congratulations_dialog.vue'),
      { freeBonus, currency, write },
      { dismissible: false },
    )
  }

  /** Offers the player a choice of two bonuses. The dialog closes before it calls `onClaim` or `onDeposit`. */
  static popLuckDialog(offer: LuckOffer, onClaim: () => void, onDeposit: () => void) {
    return navigator.dialog(
      () => import('./loss_rescue/luck_dialog.vue'),
      { offer, onClaim, onDeposit },
      { dismissible: false, unasked: true },
    )
  }
}
