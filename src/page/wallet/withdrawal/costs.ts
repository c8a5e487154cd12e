import { amountText, money } from '@/common/amounts/money'
import { inWallet } from './exchange/conversion'
import type { Withdrawal } from './withdrawal'

/** By what the player reads when it has become dearer. */
export type CostName = 'order_fee_changed' | 'order_bonus_locked' | 'order_gets_less'
/** More is worse; `null` while it isn't known. */
export type Costs = Record<CostName, string | null>

/** All that a withdrawal costs besides its amount. Whatever is added here is told before it is paid. */
export const costsOf = ({ shown, lockedBonus, state: { transfer } }: Withdrawal): Costs => ({
  order_fee_changed: inWallet(shown.withdrawFee, shown.isCrypto),
  order_bonus_locked: lockedBonus,
  order_gets_less: transfer && amountText(money(transfer.money_left).div(money(transfer.money_right))),
})

/** Rates move all the time, and nobody wants to be kept waiting for that. */
export const isTrifle = (now: string, before: string) =>
  money(now).minus(money(before)).abs().lte(money(before).times('0.005'))

/** What has become dearer than the player has agreed to. */
export const dearerThan = (agreed: Costs, now: Costs) =>
  (Object.keys(agreed) as CostName[]).filter((name) => {
    const [before, after] = [agreed[name], now[name]]
    return before !== null && after !== null && money(after).gt(money(before)) && !isTrifle(after, before)
  })
