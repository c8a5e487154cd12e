import { WalletRepository } from '@/api/wallet/wallet_repository'
import { WithdrawalRecords } from '@/api/wallet/wallet_records_entity'
import type { ExchangeOrder, WalletExchangeBean } from '@/api/wallet/withdraw_bean'
import { money } from '@/common/amounts/money'
import { recordMoment } from '@/common/dates/date_texts'
import type { Trace } from '@/network/orders'
import { titleOf } from '../order_title'
import { accountOf } from './account_rows'

/** "GCash", "BPI", "TRX": whatever the player knows the way by. */
const wayOf = ({ type, originBank, network }: ExchangeOrder) => originBank || type || network || ''

/** How the player knows an order when he hears of it much later. */
export const nameOf = (order: ExchangeOrder) =>
  titleOf('wallet_withdraw', String(order.amount), order.currency ?? '', wayOf(order))

/** What the player sees of an order that the server has taken on. */
export function recordOf(answer: WalletExchangeBean | WithdrawalRecords, order: ExchangeOrder) {
  const { type, withdrawName } = order
  const isFiat = type !== undefined
  return new WithdrawalRecords({
    ...answer,
    withdrawAccount: accountOf(order),
    currencyType: isFiat ? '2' : '1',
    bankName: isFiat && type !== 'BANK' ? withdrawName : answer.bankName,
  })
}

/** Records may hide a part of the account. */
const isSameAccount = (written: string | null, wanted: string | null) =>
  !written || written.includes('*') || written.toLowerCase() === wanted?.toLowerCase()

/** The newest records that look like an order. */
export async function recordsLike(order: ExchangeOrder): Promise<Trace<WithdrawalRecords>[]> {
  const { records } = await WalletRepository.withdrawals(1, 0)
  const isLike = (one: WithdrawalRecords) =>
    one.currency?.toUpperCase() === order.currency &&
    money(one.withdrawMoney).eq(String(order.amount)) &&
    isSameAccount(one.withdrawAccount, order.withdrawAccount)
  return (records ?? []).filter(isLike).map((one) => ({
    key: one.withdrawOrderNumber,
    time: recordMoment(one.createTime),
    result: recordOf(one, order),
    // The same account can be reached by several ways.
    fits: [one.bankName, one.networks].some((way) => way?.toLowerCase() === wayOf(order).toLowerCase()),
    name: titleOf(
      'wallet_withdraw',
      String(order.amount),
      order.currency ?? '',
      one.bankName || one.networks || '',
      one.withdrawAccount ?? '',
    ),
  }))
}
