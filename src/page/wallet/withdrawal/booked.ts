import { WalletRepository } from '@/api/wallet/wallet_repository'
import { WithdrawalRecords } from '@/api/wallet/wallet_records_entity'
import type { ExchangeOrder, WalletExchangeBean } from '@/api/wallet/withdraw_bean'
import { money } from '@/common/amounts/money'
import { readRecordTime } from '@/common/dates/date_texts'
import { isSince } from '@/kernel/server_time'

/** The record of an order that the server has just taken on. */
export function recordOf(answer: WalletExchangeBean, { type, withdrawName }: ExchangeOrder) {
  const isFiat = type !== undefined
  return new WithdrawalRecords({
    ...answer,
    currencyType: isFiat ? '2' : '1',
    bankName: isFiat && type !== 'BANK' ? withdrawName : answer.bankName,
  })
}

/** The record of an order that was sent at a moment of the phone's; `told` are the numbers that the player knows. */
export async function findBooked(order: ExchangeOrder, sent: number, told: ReadonlySet<string | null>) {
  const { records } = await WalletRepository.withdrawals(1, 0)
  const isIt = (one: WithdrawalRecords) =>
    one.currency?.toUpperCase() === order.currency &&
    money(one.withdrawMoney).eq(String(order.amount)) &&
    !told.has(one.withdrawOrderNumber) &&
    one.createTime !== null &&
    isSince(readRecordTime(one.createTime).getTime(), sent)
  return records?.find(isIt) ?? null
}
