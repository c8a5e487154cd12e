import { amountText, money } from '@/common/amounts/money'
import { inWallet } from './exchange/conversion'
import type { Withdrawal } from './withdrawal'

/** The kinds of costs. Each name is also the key of the text that tells the player that this cost has risen. */
export type CostName = 'order_fee_changed' | 'order_bonus_locked' | 'order_gets_less'
/** The amount of each cost; `null` while it is unknown. */
export type Costs = Record<CostName, string | null>

/** Returns all costs of a withdrawal. If one rises after the player has tapped the button, the order isn't sent. */
export const costsOf = ({ shown, lockedBonus, state: { transfer } }: Withdrawal): Costs => ({
  order_fee_changed: inWallet(shown.withdrawFee, shown.isCrypto),
  order_bonus_locked: lockedBonus,
  order_gets_less: transfer && amountText(money(transfer.money_left).div(money(transfer.money_right))),
})

/** Whether two amounts differ by at most 0.5%. Such a change is ignored: exchange rates change all the time. */
export const isSmallChange = (now: string, before: string) =>
  money(now).minus(money(before)).abs().lte(money(before).times('0.005'))

/** Returns the costs that have risen since the player agreed to them. */
export const dearerThan = (agreed: Costs, now: Costs) =>
  (Object.keys(agreed) as CostName[]).filter((name) => {
    const [before, after] = [agreed[name], now[name]]
    return (
      before !== null && after !== null && money(after).gt(money(before)) && !isSmallChange(after, before)
    )
  })
