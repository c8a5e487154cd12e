import type { RechargeOrder } from '@/api/wallet/deposit_bean'
import { WalletRepository } from '@/api/wallet/wallet_repository'
import { money } from '@/common/amounts/money'
import { recordMoment } from '@/common/dates/date_texts'
import { isAfter } from '@/kernel/server_time'

export const IN_PROGRESS = 2
const COMPLETED = 1
/**
 * How many milliseconds older than an order its record on the server can be. If an order is repeated within 15 s, the
 * server returns the record of the first order, and its clock may differ by 5 s.
 */
const REPEAT_TIME = 20_000

/** Loads the player's newest deposits. */
export async function fetchDeposits() {
  const { records } = await WalletRepository.deposits(1, 0)
  return (records ?? []).map((record) => ({
    ...record,
    isInProgress: record.paymentStatus === IN_PROGRESS,
    isPaid: record.paymentStatus === COMPLETED,
    time: recordMoment(record.createTime),
  }))
}
export type DepositRecord = Awaited<ReturnType<typeof fetchDeposits>>[number]

const hasSameAmount = (record: DepositRecord, { currency, amount }: Partial<RechargeOrder>) =>
  record.currency?.toUpperCase() === currency && money(record.rechargeAmount).eq(amount ?? 0)

/** Finds the record of an order by the number of its bank transfer, or else by currency, amount and nearest time. */
export function recordOf(
  order: Partial<RechargeOrder>,
  orderedAt: number,
  records: readonly DepositRecord[],
): DepositRecord | undefined {
  if (order.utr) return records.find(({ thirdOrderNumber }) => thirdOrderNumber === order.utr)
  const distance = ({ time }: DepositRecord) => Math.abs(time - orderedAt)
  return records
    .filter((record) => hasSameAmount(record, order) && record.time > orderedAt - REPEAT_TIME)
    .sort((one, other) => distance(one) - distance(other))[0]
}

/**
 * Whether the server has received the report of a bank transfer, which was sent at `since`. An older record with the same
 * tracking number belongs to another transfer.
 */
export function isReported(
  order: Partial<RechargeOrder>,
  since: number,
  records: readonly DepositRecord[],
): boolean {
  const record = recordOf(order, since, records)
  return !!record && hasSameAmount(record, order) && isAfter(record.time, since)
}
