import type { BonusDepositBean } from '@/api/bonus/deposit_bonus_beans'
import type { KxRechargeBean } from '@/api/wallet/deposit_bean'
import type { Amount } from '@/common/amounts/decimal_text'
import { money, realText } from '@/common/amounts/money'

/** A band of deposits and its bonus in percent. */
export interface Tier {
  min: number
  max: number
  ratio: number
}

/** A bonus card's promise, in the currency of the deposit. */
export interface Offer {
  taskType: number | null
  rewardType: number | null
  minDeposit: number
  /** The highest bonus. */
  bonusLimit: number
  tiers: readonly Tier[]
}

/** `here` gives an amount of the card in the currency that the offer is wanted in. */
export const offerOf = (card: BonusDepositBean, here: (amount: Amount | null) => number): Offer => ({
  taskType: card.taskType,
  rewardType: card.rules.rewardType,
  minDeposit: here(card.minDeposit),
  bonusLimit: here(card.bonusLimit),
  tiers: [
    ...card.rules.firstChargeRebateConfigList.map((tier) => ({
      min: here(tier.minRechargeAmount),
      max: here(tier.maxRechargeAmount),
      ratio: tier.bonusRatio ?? 0,
    })),
    ...card.rules.singleRechargeConfigList.map((step) => ({
      min: here(step.singleRechargeAmount),
      max: Infinity,
      ratio: step.bonusRatio ?? 0,
    })),
  ],
})

/** Pays its whole bonus once the smallest deposit is reached. */
const PAYS_ALL = 11
/** Tells its bonus by other rules than a percentage. */
const FIXED = 1

const bonusOf = (amount: string | number, ratio: number) => money(amount).times(money(ratio)).div(100)

/** Later tiers come first. One whose bonus would exceed the limit does not count at all. */
const isWithinLimit = ({ bonusLimit }: Offer, amount: string | number, ratio: number) =>
  bonusOf(amount, ratio).lte(money(bonusLimit))

const ratioFor = (offer: Offer, amount: number) =>
  offer.tiers.findLast(
    ({ min, max, ratio }) => min <= amount && amount <= max && isWithinLimit(offer, amount, ratio),
  )?.ratio ?? 0

/** The bonus on a deposit. */
export function extraValue(offer: Offer, amount: number): number {
  const { taskType, rewardType, minDeposit, bonusLimit } = offer
  if (amount < minDeposit) return 0
  if (taskType === PAYS_ALL) return bonusLimit
  if (rewardType === FIXED) return money(amount).plus(1).toNumber()
  return Math.min(bonusOf(amount, ratioFor(offer, amount)).toNumber(), bonusLimit)
}

/** The smallest deposit that brings a bonus; `null` when nobody can tell. */
export const leastDeposit = (offer: Offer): number | null =>
  [offer.minDeposit, ...offer.tiers.map(({ min }) => min)]
    .sort((a, b) => a - b)
    .find((amount) => extraValue(offer, amount) > 0) ?? null

/** The percentage of a quick amount: its own, and the offer's on top. */
export function ratioOf(offer: Offer, ownRatio: string, amount: number): string {
  if (offer.rewardType === FIXED || amount < offer.minDeposit) return ownRatio
  return realText(money(ratioFor(offer, amount)).plus(money(ownRatio)))
}

/** The best percentage that a channel's quick amounts can promise. */
export function bestRatio(offer: Offer, ownRatio: string, options: readonly KxRechargeBean[]): string {
  if (offer.rewardType === FIXED) return ownRatio
  let best = 0
  let giveRatio = '0'
  for (const option of options)
    for (const { min, ratio } of [...offer.tiers].reverse())
      if (money(option.amount).gte(min) && isWithinLimit(offer, option.amount, ratio) && best <= ratio) {
        best = ratio
        giveRatio = option.giveRatio
      }
  const total = money(giveRatio).plus(best)
  return total.gt(money(ownRatio)) ? realText(total) : ownRatio
}
