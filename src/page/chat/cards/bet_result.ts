import type { PlayloadDatas } from '@/api/chat/chat_message_bean'
import { DecimalText } from '@/common/amounts/decimal_text'
import { WalletCurrency } from '@/common/amounts/wallet_currency'

type Bet = Partial<Pick<PlayloadDatas, 'totalWinLoss' | 'waterReward' | 'betMoney' | 'rewardCurrency'>> | null

/** Whether a bet was lost, and the amount to show: the loss, the payout, or the returned stake. */
export function resultOf(bet: Bet) {
  const { totalWinLoss, waterReward, betMoney, rewardCurrency } = bet ?? {}
  const result = DecimalText.tolerant(String(totalWinLoss ?? 0))
  const isLost = result.sign === '-'
  const gained = String((result.isZero ? betMoney : waterReward) ?? 0)
  const amount = isLost ? String(result).slice(1) : gained
  return {
    isLost,
    amount: WalletCurrency.amountByType(amount, rewardCurrency ?? '', { showLegalType: false }),
  }
}
