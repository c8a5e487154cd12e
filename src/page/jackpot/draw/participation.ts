/*
 * Turns a jackpot's entry condition into text: the threshold's code picks the field, its currency
 * and its caption. An unknown code gives an empty amount and no caption.
 */
import type { JackpotListBean } from '@/api/jackpot/jackpot_bean'
import { WalletCurrency } from '@/common/amounts/wallet_currency'
import type { TextKey } from '@/translation/message'

/** Returns what a player must reach to take part in a jackpot, such as an amount of bets, and its caption. */
export function participation(
  activity: JackpotListBean,
  areaCurrency: string,
): { caption?: TextKey; amount: string } {
  // A missing amount counts as 0. The jackpot's own currency applies unless the caller passes
  // another, as case 1 does.
  const money = (amount: string | null, currency = activity.currency ?? '') =>
    WalletCurrency.amountByType(amount ?? '0', currency)
  switch (activity.participationThreshold) {
    case '1':
      return { amount: money(activity.minFlowAmount, areaCurrency) }
    case '2':
      return { caption: 'jackpot_multiple_MinimumBet', amount: money(activity.minFlowAmount) }
    case '3':
      return { caption: 'jackpot_multiple_MinimumWinningBonus', amount: money(activity.minPrizeAmount) }
    case '4':
      return { caption: 'jackpot_multiple_Minimum_bet_amounts', amount: money(activity.minEffectiveBetting) }
    case '5':
      // A number of bets, so it gets no currency.
      return { caption: 'jackpot_multiple_Minimum_bet_count', amount: String(activity.minBetNumber ?? 0) }
    default:
      return { amount: '' }
  }
}
