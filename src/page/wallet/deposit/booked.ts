import type { RechargeOrder } from '@/api/wallet/deposit_bean'
import { WalletRepository } from '@/api/wallet/wallet_repository'
import type { DepositRecords } from '@/api/wallet/wallet_records_entity'
import { money } from '@/common/amounts/money'
import { readRecordTime } from '@/common/dates/date_texts'
import { serverTimeOf } from '@/kernel/server_time'

/** The server's clock is known to a second, and its records are as old as their last full one. */
const TOLERANCE = 5000

/** Whether the records hold an order that was sent at a moment of the phone's; `known` are those from before. */
export async function bookedSince(sent: number, order: RechargeOrder, known: readonly DepositRecords[]) {
  const { records } = await WalletRepository.deposits(1, 0)
  return !!records?.some(
    ({ orderNumber, currency, rechargeAmount, createTime }) =>
      currency?.toUpperCase() === order.currency &&
      money(rechargeAmount).eq(order.amount ?? 0) &&
      createTime !== null &&
      readRecordTime(createTime).getTime() >= serverTimeOf(sent) - TOLERANCE &&
      !known.some((one) => one.orderNumber === orderNumber),
  )
}
