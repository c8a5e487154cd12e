import type { MyBetsBean } from '@/api/home/my_bets_bean'
import { exactSum } from '@/common/amounts/exact_amounts'
import { KxMoneyTip } from '@/common/amounts/kx_money_tip'
import { WalletCurrency } from '@/common/amounts/wallet_currency'

type Bet = Pick<MyBetsBean, 'currency' | 'multiple' | 'totalWinLoss' | 'betMoney'>

/** The amount to show for a bet: what it paid out if it was won, what it cost if it was lost. */
export function amountOf({ currency, multiple, totalWinLoss, betMoney }: Bet) {
  const isWon = Number(multiple ?? 0) >= 1
  const amount = exactSum(totalWinLoss ?? 0, isWon ? (betMoney ?? 0) : 0)
  const code = currency ?? ''
  const digits = WalletCurrency.amountByType(amount.replace('-', ''), code, { showLegalType: false })
  return { isWon, text: `${isWon ? '' : '-'}${KxMoneyTip.currency(code)}${digits}` }
}
