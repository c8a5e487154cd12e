/*
 * Finds the deposit records that may belong to an order, by currency and amount, so that
 * `BonusOrders` can tell whether it is open or paid.
 */
import type { RechargeOrder } from '@/api/wallet/deposit_bean'
import { WalletRepository } from '@/api/wallet/wallet_repository'
import type { DepositRecords } from '@/api/wallet/wallet_records_entity'
import { money } from '@/common/amounts/money'
import { recordMoment } from '@/common/dates/date_texts'

export const IN_PROGRESS = 2
const COMPLETED = 1

/** The newest records that look like an order. Of what it says, they name only the number of a transfer. */
export async function recordsLike(order: Pick<Partial<RechargeOrder>, 'currency' | 'amount' | 'utr'>) {
  const { records } = await WalletRepository.deposits(1, 0)
  // Only the record's currency is put in capitals, so the order's must be in capitals already. A
  // missing amount counts as 0.
  const isLike = ({ currency, rechargeAmount }: DepositRecords) =>
    currency?.toUpperCase() === order.currency && money(rechargeAmount).eq(order.amount ?? 0)
  // Keeps the server's order. A transfer with another number stays in the list, with `fits` false.
  return (records ?? [])
    .filter(isLike)
    .map(({ orderNumber, createTime, paymentStatus, thirdOrderNumber }) => ({
      key: orderNumber,
      fits: !order.utr || order.utr === thirdOrderNumber,
      isInProgress: paymentStatus === IN_PROGRESS,
      isPaid: paymentStatus === COMPLETED,
      time: recordMoment(createTime),
    }))
}
