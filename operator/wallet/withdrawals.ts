import { Decimal } from 'decimal.js'
import { checkCode, phone } from '../account/codes'
import { type Call, loggedIn, Refusal } from '../core'
import { amountFrom, book, convert, isCrypto, money } from '../money'
import type { Player } from '../players'
import { DAY, timeText } from '../records'
import { channelById, limitsOf, wayName } from './channels'
import { balanceChanged, later, ledgerOf, notify, orderNumber, owedIn, type Withdrawal } from './ledger'

const WITHDRAWALS_A_DAY = 5
const FREE_WITHDRAWALS_A_DAY = 3

const today = (player: Player) =>
  ledgerOf(player).withdrawals.filter(({ time, status }) => status !== 3 && time > Date.now() - DAY / 2)

export function feeConfig(call: Call) {
  const player = loggedIn(call)
  const currency = String(call.body.currency).toUpperCase()
  const made = today(player)
  return {
    alreadyWithdrawAmount: Decimal.sum(
      0,
      ...made.map((one) => convert(one.amount, one.currency, player.areaCurrency)),
    ).toFixed(),
    alreadyWithdrawCount: made.length,
    virtualFee: isCrypto(currency) ? convert(1, 'USD', currency) : '0',
    exchangeNeedWater: money(owedIn(player, currency), currency),
    remainBalance: '0',
    remainingWithdrawalsNumber: WITHDRAWALS_A_DAY - made.filter(({ status }) => status === 1).length,
    dayCashCount: WITHDRAWALS_A_DAY,
    datWithdrawCount: made.length,
    configVipRewardVO: {
      id: 1,
      tid: 10,
      status: 1,
      vipLevelType: 1,
      cashFreeType: 2,
      baseCurrency: 'USD',
      levelList: [
        {
          id: player.vipLevel + 1,
          level: player.vipLevel,
          levelName: `VIP ${player.vipLevel}`,
          dayCashTimes: FREE_WITHDRAWALS_A_DAY,
          monthCashLimit: '5000',
          cashFeeList: [{ cashFee: '0', cashFeeRatio: '2', currency }],
        },
      ],
    },
  }
}

function feeOf(player: Player, currency: string, amount: string) {
  if (today(player).length < FREE_WITHDRAWALS_A_DAY) return '0'
  return money(
    isCrypto(currency) ? convert(1.02, 'USD', currency) : new Decimal(amount).times(0.02),
    currency,
  )
}

export const savedFor = (player: Player, currency: string, type?: string) =>
  ledgerOf(player).accounts.filter((one) => one.currency === currency && (!type || one.type === type))

export function exchange(call: Call) {
  const player = loggedIn(call)
  const { payConfigId, currency, withdrawAccount, withdrawName = '', network, type, source, code } = call.body
  const amount = amountFrom(call.body.amount)
  const channel = channelById(payConfigId)
  if (channel.currency !== currency) throw new Refusal(500, 'This method pays out another currency')
  if (!withdrawAccount) throw new Refusal(500, 'The account is missing')
  const { min, max } = limitsOf(currency)
  if (new Decimal(amount).lt(min) || new Decimal(amount).gt(max))
    throw new Refusal(500, `The amount must be between ${min} and ${max} ${currency}`)
  if (today(player).length >= WITHDRAWALS_A_DAY)
    throw new Refusal(500, 'You have reached the number of withdrawals of a day')

  const { baseExchangeCurrency: base, baseExchangeAmount } = call.body
  const from = base ?? currency
  if (owedIn(player, from).gt(0)) throw new Refusal(500, 'The turnover is not complete')

  const saved = savedFor(player, currency, type)
  if (code) checkCode(source === 'mobile' ? phone(player.mobileArea, player.mobile) : player.email, code)
  else if (saved.length && saved.every((one) => one.account !== withdrawAccount))
    throw new Refusal(10010009, 'Please enter the code that we have sent you')

  const fee = feeOf(player, currency, amount)
  const leaves = base
    ? Decimal.max(amountFrom(baseExchangeAmount), convert(amount, currency, base))
    : new Decimal(amount).plus(fee)
  book(player, from, leaves.neg())

  const { withdrawals, accounts } = ledgerOf(player)
  const withdrawal: Withdrawal = {
    orderNumber: orderNumber('W'),
    time: Date.now(),
    currency,
    amount,
    fee,
    status: 1,
    way: network ?? type ?? channel.way,
    account: withdrawAccount,
    name: withdrawName,
    source: base && { currency: base, amount: leaves.toFixed() },
  }
  withdrawals.unshift(withdrawal)
  if (!saved.some((one) => one.account === withdrawAccount)) {
    const { ifscCode, originBank, accountNo, accountType, bankBranch, method } = call.body
    accounts.unshift({
      id: accounts.length + 1,
      tid: 10,
      playerId: player.id,
      currency,
      type: type ?? null,
      typeName: type ? wayName(type) : null,
      account: withdrawAccount,
      name: withdrawName,
      ...{ ifscCode, originBank, accountNo, accountType, bankBranch, method, network },
    })
  }
  balanceChanged(player)
  later(() => settleWithdrawal(player, withdrawal))
  const { createTime, poundage, networks, bankName, ...row } = withdrawalRow(withdrawal)
  return {
    auditStatus: 1,
    createTime,
    submitTime: createTime,
    currency,
    poundage,
    networks,
    bankName,
    withdrawAccount,
    withdrawMoney: amount,
    withdrawOrderNumber: row.withdrawOrderNumber,
    baseExchangeAmount: row.baseExchangeAmount,
    baseExchangeCurrency: row.baseExchangeCurrency,
  }
}

export const withdrawalRow = (one: Withdrawal) => ({
  createTime: timeText(one.time),
  currency: one.currency,
  auditStatus: one.status,
  withdrawMoney: one.amount,
  withdrawOrderNumber: one.orderNumber,
  currencyType: isCrypto(one.currency) ? '1' : '2',
  withdrawAccount: one.account,
  networks: isCrypto(one.currency) ? one.way : null,
  poundage: one.fee,
  hash: one.hash ?? null,
  bankName: isCrypto(one.currency) ? null : wayName(one.way),
  remark: one.remark ?? null,
  baseExchangeAmount: one.source?.amount ?? null,
  baseExchangeCurrency: one.source?.currency ?? null,
})

function settleWithdrawal(player: Player, withdrawal: Withdrawal) {
  if (withdrawal.status !== 1) return
  withdrawal.status = 2
  const { currency, amount } = withdrawal
  notify(player, 'push_cash_success', { currency, amount })
}
