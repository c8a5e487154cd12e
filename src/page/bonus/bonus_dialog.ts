import { navigator } from '@/kernel/navigator'

/** What the server offers after a loss. */
export interface LuckOffer {
  /** Of the task that a deposit belongs to. */
  id?: number
  rewardCurrency?: string
  /** To claim at once. */
  freeBonus?: number
  /** To claim with a deposit of `rechargeRequire`. */
  rechargeBonus?: number
  rechargeRequire?: number
  /** In percent. */
  inrRatio?: number
  /** Milliseconds since the epoch. */
  rewardEndTimeLong?: number
  currency?: string
  rewardDetailId?: string
}

export class BonusDialog {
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
      () => import('./luck_dialog.vue'),
      { offer, onClaim, onDeposit },
      { dismissible: false },
    )
  }
}
