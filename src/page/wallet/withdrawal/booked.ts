import { WalletRepository } from '@/api/wallet/wallet_repository'
import { WithdrawalRecords } from '@/api/wallet/wallet_records_entity'
import type { ExchangeOrder, WalletExchangeBean } from '@/api/wallet/withdraw_bean'
import { readRecordTime } from '@/common/dates/date_texts'

/** Records tell whole seconds, and the server's clock is known to about one. */
const TOLERANCE = 5000

/** The record of an order that the server has just taken on. */
export function recordOf(answer: WalletExchangeBean, { type, withdrawName }: ExchangeOrder) {
  const isFiat = type !== undefined
  return new WithdrawalRecords({
    ...answer,
    currencyType: isFiat ? '2' : '1',
    bankName: isFiat && type !== 'BANK' ? withdrawName : answer.bankName,
  })
}

/** An order in this currency that was made after a moment, and that the player has not been told of. */
export async function findBooked(currency: string, since: number, told: string | null) {
  const { records } = await WalletRepository.withdrawals(1, 0)
  const isIt = (one: WithdrawalRecords) =>
    one.currency?.toUpperCase() === currency &&
    one.withdrawOrderNumber !== told &&
    readRecordTime(one.createTime ?? '').getTime() > since - TOLERANCE
  return records?.find(isIt) ?? null
}
