import { type TextKey, trNamed } from '@/translation/message'
import { type Money, money, realText } from '@/common/amounts/money'
import { KxMoneyTip } from '@/common/amounts/kx_money_tip'
import { WalletCurrency } from '@/common/amounts/wallet_currency'

/** How the player stands with withdrawals in one currency. */
export interface Standing {
  currency: string
  balance: string
  /** The smallest single withdrawal. */
  minimum: string
  /** What must stay in the wallet. */
  remainBalance: string
  /** What must still be bet. */
  exchangeNeedWater: string
  leftToday: number
  /** Further orders that the server takes while others are open. */
  remainingWithdrawalsNumber: number
}

interface Block {
  text: TextKey
  holds: (amounts: Record<'balance' | 'minimum' | 'kept' | 'water', Money>, standing: Standing) => boolean
  /** What the text names. */
  amount?: (standing: Standing) => string
}

/** Set apart, or an Arabic sentence moves the sign to the end. */
const inCurrency = (amount: string, currency: string) =>
  `\u2066${KxMoneyTip.currency(currency)}${amount}\u2069`
const { plainAmount } = WalletCurrency

/** The first that holds is told to the player. */
const BLOCKS: Block[] = [
  {
    text: 'wallet_required_turnover_label',
    holds: ({ water }) => water.gt(0),
    amount: ({ exchangeNeedWater, currency }) =>
      inCurrency(plainAmount(exchangeNeedWater, currency), currency),
  },
  { text: 'wallet_minimum_limit_label', holds: (_, { leftToday }) => leftToday <= 0 },
  {
    text: 'wallet_remaining_withdrawals_number_label',
    holds: (_, { remainingWithdrawalsNumber }) => remainingWithdrawalsNumber === 0,
  },
  {
    text: 'wallet_minimum_label',
    holds: ({ balance, minimum }) => balance.lt(minimum),
    amount: ({ minimum, currency }) => inCurrency(realText(money(minimum)), currency),
  },
  {
    text: 'wallet_minimum_keep_balance_label',
    holds: ({ balance, kept }) => kept.gt(balance),
    amount: ({ remainBalance }) => realText(money(remainBalance)),
  },
  {
    text: 'wallet_minimum_min_fee_keep_label',
    holds: ({ balance, minimum, kept }) => kept.gt(balance.minus(minimum)),
    amount: ({ remainBalance, currency }) => inCurrency(plainAmount(remainBalance, currency), currency),
  },
]

/** Why the player cannot withdraw; `null` when nothing is in the way. */
export function blockOf(standing: Standing): string | null {
  const amounts = {
    balance: money(standing.balance),
    minimum: money(standing.minimum),
    kept: money(standing.remainBalance),
    water: money(standing.exchangeNeedWater),
  }
  const block = BLOCKS.find(({ holds }) => holds(amounts, standing))
  return block ? trNamed(block.text, { amount: block.amount?.(standing) ?? '' }) : null
}
