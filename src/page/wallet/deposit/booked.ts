import type { RechargeOrder } from '@/api/wallet/deposit_bean'
import { WalletRepository } from '@/api/wallet/wallet_repository'
import type { DepositRecords } from '@/api/wallet/wallet_records_entity'
import { money } from '@/common/amounts/money'
import { readRecordTime } from '@/common/dates/date_texts'

/** The newest records that look like an order. */
export async function recordsLike(order: RechargeOrder) {
  const { records } = await WalletRepository.deposits(1, 0)
  const isLike = ({ currency, rechargeAmount }: DepositRecords) =>
    currency?.toUpperCase() === order.currency && money(rechargeAmount).eq(order.amount ?? 0)
  return (records ?? []).filter(isLike).map(({ orderNumber, createTime }) => ({
    key: orderNumber,
    time: createTime === null ? undefined : readRecordTime(createTime).getTime(),
  }))
}
