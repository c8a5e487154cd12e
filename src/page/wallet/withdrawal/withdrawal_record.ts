import { WalletRepository } from '@/api/wallet/wallet_repository'
import { WithdrawalRecords } from '@/api/wallet/wallet_records_entity'
import type { ExchangeOrder, WalletExchangeBean } from '@/api/wallet/withdraw_bean'
import { money } from '@/common/amounts/money'
import { recordMoment } from '@/common/dates/date_texts'
import { titleOf } from '../order_title'
import type { PayoutKind } from '../payout'
import { accountOf } from './account_rows'

/** Creates the record that is shown to the player after the server has accepted his order. */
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

/** Returns a title like "Withdraw · ₱1,000.00 · GCash". */
const titleFor = ({ amount, currency }: ExchangeOrder, ...more: string[]) =>
  titleOf('wallet_withdraw', String(amount), currency ?? '', ...more)

export const WITHDRAWAL: PayoutKind<ExchangeOrder, WithdrawalRecords> = {
  name: 'withdrawal',
  titleOf: (order) => titleFor(order, order.originBank || order.type || order.network || ''),
  async recordsLike(order) {
    const { records } = await WalletRepository.withdrawals(1, 0)
    const isLike = ({ currency, withdrawMoney }: WithdrawalRecords) =>
      currency?.toUpperCase() === order.currency && money(withdrawMoney).eq(String(order.amount))
    return (records ?? []).filter(isLike).map((record) => ({
      time: recordMoment(record.createTime),
      title: titleFor(order, record.bankName || record.networks || '', record.withdrawAccount ?? ''),
      row: record,
    }))
  },
  success: 'wallet_sunbitted',
}
