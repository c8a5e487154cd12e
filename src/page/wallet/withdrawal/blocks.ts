import { type TextKey, trNamed } from '@/translation/message'
import { type Money, money, realText } from '@/common/amounts/money'
import { KxMoneyTip } from '@/common/amounts/kx_money_tip'
import { WalletCurrency } from '@/common/amounts/wallet_currency'

/** The amounts and limits that decide whether the player can withdraw a currency. */
export interface Standing {
  currency: string
  balance: string
  /** The smallest amount for one withdrawal. */
  minimum: string
  /** The amount that must stay in the wallet. */
  remainBalance: string
  /** The amount that the player must still bet before he can withdraw. */
  exchangeNeedWater: string
  leftToday: number
  /** How many more withdrawals the server accepts while earlier ones are still being processed. */
  remainingWithdrawalsNumber: number
}

interface Block {
  text: TextKey
  applies: (
    amounts: Record<'balance' | 'minimum' | 'reserve' | 'turnover', Money>,
    standing: Standing,
  ) => boolean
  /** The amount to insert in the message that says why the player can't withdraw. */
  amount?: (standing: Standing) => string
}

/** Adds the currency sign. The invisible characters around the text keep the sign in front in Arabic sentences. */
const inCurrency = (amount: string, currency: string) =>
  `\u2066${KxMoneyTip.currency(currency)}${amount}\u2069`
const { plainAmount } = WalletCurrency

/** All reasons that can block a withdrawal. The player sees the first one that applies. */
const BLOCKS: Block[] = [
  {
    text: 'wallet_required_turnover_label',
    applies: ({ turnover }) => turnover.gt(0),
    amount: ({ exchangeNeedWater, currency }) =>
      inCurrency(plainAmount(exchangeNeedWater, currency), currency),
  },
  { text: 'wallet_minimum_limit_label', applies: (_, { leftToday }) => leftToday <= 0 },
  {
    text: 'wallet_remaining_withdrawals_number_label',
    applies: (_, { remainingWithdrawalsNumber }) => remainingWithdrawalsNumber === 0,
  },
  {
    text: 'wallet_minimum_label',
    applies: ({ balance, minimum }) => balance.lt(minimum),
    amount: ({ minimum, currency }) => inCurrency(realText(money(minimum)), currency),
  },
  {
    text: 'wallet_minimum_keep_balance_label',
    applies: ({ balance, reserve }) => reserve.gt(balance),
    amount: ({ remainBalance }) => realText(money(remainBalance)),
  },
  {
    text: 'wallet_minimum_min_fee_keep_label',
    applies: ({ balance, minimum, reserve }) => reserve.gt(balance.minus(minimum)),
    amount: ({ remainBalance, currency }) => inCurrency(plainAmount(remainBalance, currency), currency),
  },
]

/** Returns the text that says why the player can't withdraw, or `null` if he can. */
export function blockOf(standing: Standing): string | null {
  const amounts = {
    balance: money(standing.balance),
    minimum: money(standing.minimum),
    reserve: money(standing.remainBalance),
    turnover: money(standing.exchangeNeedWater),
  }
  const block = BLOCKS.find(({ applies }) => applies(amounts, standing))
  return block ? trNamed(block.text, { amount: block.amount?.(standing) ?? '' }) : null
}
