import type { BonusDepositBean } from '@/api/bonus/deposit_bonus_beans'
import type { KxRechargeBean } from '@/api/wallet/deposit_bean'
import type { Amount } from '@/common/amounts/decimal_text'
import { KxMoneyTip } from '@/common/amounts/kx_money_tip'
import { money, realText } from '@/common/amounts/money'
import { tr, trNamed } from '@/translation/message'
import type { WalletPages } from '../wallet_pages'
import { amountOf } from './payments'

/** Calculates how much the ticked bonus adds to a fiat deposit. */
export class BonusTerms {
  constructor(private readonly _pages: WalletPages) {}

  private get _currency() {
    return this._pages.state.currencies.deposit_fiat ?? ''
  }
  private get _isKnown() {
    return this._pages.deposit.bonus.isSettled
  }
  private get _card() {
    return this._pages.deposit.bonus.fiat.card
  }

  private _exchange(currency: string, amount: Amount) {
    const worth =
      currency === this._currency
        ? amount
        : this._pages.wallet.rates.exchange(currency, this._currency, amount)
    return worth === null ? null : money(worth)
  }

  /** Converts an amount to the currency of the deposit, rounded down. `null`: the exchange rate hasn't loaded. */
  transToCurrency(currency: string, amount: Amount): number | null {
    return this._exchange(currency, amount)?.trunc().toNumber() ?? null
  }

  private get _offer(): Offer | null {
    const { _card: card } = this
    if (!card || this.transToCurrency(card.rewardCurrency, 0) === null) return null
    return offerOf(card, (amount) => this.transToCurrency(card.rewardCurrency, amount ?? 0)!)
  }

  /** The bonus for a deposit of this amount; `null` while the bonuses or an exchange rate are missing. */
  getDepositActivityExtraValue(amount: number): number | null {
    if (!this._isKnown) return null
    if (!this._card) return 0
    return this._offer && extraValue(this._offer, amount)
  }

  /**
   * Returns the extra money for a deposit, in percent: from the payment provider (`ratioText`) and the bonus. "0" until
   * the bonuses have loaded.
   */
  getDepositActivityRatio(ratioText: string, amount: number): string {
    if (!this._isKnown) return '0'
    return this._offer ? ratioOf(this._offer, ratioText, amount) : ratioText
  }

  /**
   * Returns how much extra money a deposit brings at most, in percent: from the payment provider (`ratioText`) and
   * the bonus. `options`: the preset amounts.
   */
  getDepositActivityRatioRange(ratioText: string, options: readonly KxRechargeBean[]): string {
    if (!this._isKnown) return '0'
    return this._offer ? bestRatio(this._offer, ratioText, options) : ratioText
  }

  /** The smallest deposit that brings the bonus. It is rounded up, since a smaller deposit would bring none. */
  get least(): number | null {
    const { _card: card } = this
    const least = card && leastDeposit(offerOf(card, (amount) => Number(amount ?? 0)))
    return (least && this._exchange(card.rewardCurrency, least)?.ceil().toNumber()) || null
  }

  /** The text that warns why the deposit may not bring the ticked bonus; `null` if it does or if that is unknown. */
  get warning(): string | null {
    const { bonus, state } = this._pages.deposit
    if (!bonus.isKnown || !bonus.isSettled) return null
    if (bonus.fiat.isGone) return tr('bonus_offer_ended')
    const { _card: card, least } = this
    const { fiatAmount } = state.fiat
    if (!card || !fiatAmount) return null
    if (least === null || this.getDepositActivityExtraValue(fiatAmount)) return bonus.reviewNote(card)
    if (fiatAmount >= least) return tr('wallet_bonus_other_amount')
    return trNamed('wallet_bonus_least', { amount: amountOf({ amount: least, currency: this._currency }) })
  }
}

/** The bonus in percent (`ratio`) for deposits from `min` to `max`. */
export interface Tier {
  min: number
  max: number
  ratio: number
}

/** The terms of a bonus, with all amounts in one currency. */
export interface Offer {
  taskType: number | null
  rewardType: number | null
  minDeposit: number
  /** The largest amount that the player can get as a bonus. */
  bonusLimit: number
  tiers: readonly Tier[]
}

/** Reads the terms of a bonus. `convert` converts its amounts to the wanted currency. */
export const offerOf = (card: BonusDepositBean, convert: (amount: Amount | null) => number): Offer => ({
  taskType: card.taskType,
  rewardType: card.rules.rewardType,
  minDeposit: convert(card.minDeposit),
  bonusLimit: convert(card.bonusLimit),
  tiers: [
    ...card.rules.firstChargeRebateConfigList.map((tier) => ({
      min: convert(tier.minRechargeAmount),
      max: convert(tier.maxRechargeAmount),
      ratio: tier.bonusRatio ?? 0,
    })),
    ...card.rules.singleRechargeConfigList.map((step) => ({
      min: convert(step.singleRechargeAmount),
      max: Infinity,
      ratio: step.bonusRatio ?? 0,
    })),
  ],
})

/** The `taskType` of bonuses that pay the full `bonusLimit` for any deposit from `minDeposit` up. */
const PAYS_ALL = 11
/** The `rewardType` of bonuses that aren't a percentage of the deposit. */
const FIXED = 1

const bonusOf = (amount: string | number, ratio: number) => money(amount).times(money(ratio)).div(100)

/** Whether a bonus of `ratio` percent is within the limit. A higher one isn't cut to the limit: it doesn't count. */
const isWithinLimit = ({ bonusLimit }: Offer, amount: string | number, ratio: number) =>
  bonusOf(amount, ratio).lte(money(bonusLimit))

const ratioFor = (offer: Offer, amount: number) =>
  offer.tiers.findLast(
    ({ min, max, ratio }) => min <= amount && amount <= max && isWithinLimit(offer, amount, ratio),
  )?.ratio ?? 0

/** The bonus for a deposit of this amount. */
export function extraValue(offer: Offer, amount: number): number {
  const { taskType, rewardType, minDeposit, bonusLimit } = offer
  if (amount < minDeposit) return 0
  if (taskType === PAYS_ALL) return bonusLimit
  // Prescribed, though odd: the deposit plus 1, not a fixed sum.
  if (rewardType === FIXED) return money(amount).plus(1).toNumber()
  return Math.min(bonusOf(amount, ratioFor(offer, amount)).toNumber(), bonusLimit)
}

/** The smallest deposit that brings a bonus; `null` if none does. */
export const leastDeposit = (offer: Offer): number | null =>
  [offer.minDeposit, ...offer.tiers.map(({ min }) => min)]
    .sort((a, b) => a - b)
    .find((amount) => extraValue(offer, amount) > 0) ?? null

/** Returns the extra money for a deposit, in percent: from the payment provider (`ownRatio`) and the bonus. */
export function ratioOf(offer: Offer, ownRatio: string, amount: number): string {
  if (offer.rewardType === FIXED || amount < offer.minDeposit) return ownRatio
  return realText(money(ratioFor(offer, amount)).plus(money(ownRatio)))
}

/**
 * Returns how much extra money a deposit brings at most, in percent: the best result for one of the preset amounts
 * (`options`). `ownRatio`: what the payment provider adds without the bonus.
 */
export function bestRatio(offer: Offer, ownRatio: string, options: readonly KxRechargeBean[]): string {
  if (offer.rewardType === FIXED) return ownRatio
  let best = 0
  let giveRatio = '0'
  for (const option of options) {
    const amount = KxMoneyTip.parseAbbreviatedNumber(option.amount)
    for (const { min, ratio } of [...offer.tiers].reverse())
      if (amount >= min && isWithinLimit(offer, amount, ratio) && best <= ratio) {
        best = ratio
        giveRatio = option.giveRatio
      }
  }
  const total = money(giveRatio).plus(best)
  return total.gt(money(ownRatio)) ? realText(total) : ownRatio
}
