import type { RechargeOrder } from '@/api/wallet/deposit_bean'
import { WalletRepository } from '@/api/wallet/wallet_repository'
import type { DepositRecords } from '@/api/wallet/wallet_records_entity'
import { money } from '@/common/amounts/money'
import { readRecordTime } from '@/common/dates/date_texts'
import { isSince } from '@/kernel/server_time'

/** Whether the records hold an order that was sent at a moment of the phone's; `known` are those from before. */
export async function bookedSince(sent: number, order: RechargeOrder, known: readonly DepositRecords[]) {
  const { records } = await WalletRepository.deposits(1, 0)
  return !!records?.some(
    ({ orderNumber, currency, rechargeAmount, createTime }) =>
      currency?.toUpperCase() === order.currency &&
      money(rechargeAmount).eq(order.amount ?? 0) &&
      createTime !== null &&
      isSince(readRecordTime(createTime).getTime(), sent) &&
      !known.some((one) => one.orderNumber === orderNumber),
  )
}
