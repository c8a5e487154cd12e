import { money } from '@/common/amounts/money'
import { inWallet } from './exchange/conversion'
import type { Withdrawal } from './withdrawal'

interface Cost {
  /** What the player has chosen: another choice has another cost. */
  of: string
  /** As the player reads it; more is worse. `null` while it isn't known. */
  is: string | null
}

/** By what the player reads when it has become dearer. */
export type CostName = 'order_fee_changed' | 'order_bonus_locked' | 'order_gets_less'

/** All that a withdrawal costs besides its amount. Whatever is added here is told before it is paid. */
const COSTS: Record<CostName, (withdrawal: Withdrawal) => Cost> = {
  order_fee_changed: ({ shown }) => ({
    of: [shown.currency, shown.methodId, shown.network, shown.amountController.text].join(),
    is: inWallet(shown.withdrawFee, shown.isCrypto),
  }),
  order_bonus_locked: ({ payingCurrency, lockedBonus }) => ({ of: payingCurrency, is: lockedBonus }),
  order_gets_less: ({ state: { transfer } }) => ({
    of: transfer ? [transfer.coin_left, transfer.money_left, transfer.coin_right].join() : '',
    is: transfer && `-${transfer.money_right}`,
  }),
}
export const costNames = Object.keys(COSTS) as CostName[]
export const costOf = (withdrawal: Withdrawal, name: CostName) => COSTS[name](withdrawal)

/** Whether it has become dearer by itself. */
export const isDearer = (now: Cost, before?: Cost) =>
  now.of === before?.of && now.is !== null && before.is !== null && money(now.is).gt(money(before.is))
