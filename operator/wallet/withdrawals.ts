/*
 * Takes a withdrawal from the request to its end. `exchange` checks the request, takes the money
 * at once and stores an order with status 1; `settleWithdrawal` later turns that into 2 for paid
 * or 3 for returned. The order keeps the fee, the exchange and the locked amount as they were,
 * because `giveBack` computes the refund from them and not from current rates. Refusals are thrown
 * before anything is booked, so a refused request leaves the wallets as they were.
 */
import { randomBytes } from 'node:crypto'
import { Decimal } from 'decimal.js'
import { settings, isClosed, later, takeOrder } from '../areas/cashier_settings'
import { type Call, loggedIn, Refusal } from '../core'
import { amountFrom, book, isCrypto, rateOf, walletOf } from '../money'
import type { Player } from '../players'
import { timeText } from '../records'
import { checkIdentity, checkOwner } from './checks'
import { findRepeated, orderNumber, type Withdrawal } from './entries'
import {
  feeOf,
  MAX_OPEN_WITHDRAWALS,
  openWithdrawals,
  reserveIn,
  withdrawalsToday,
  MAX_WITHDRAWALS_A_DAY,
} from './fees'
import { balanceChanged, ledgerOf, notify } from './ledger'
import { checkPayee, detailsOf, isSameAccount } from './payees'
import { EXCHANGE_RATIO, payoutById } from './payouts'
import { turnoverLeft } from './turnover'
import { methodName } from './methods'

const refuse = (message: string): never => {
  throw new Refusal(500, message)
}

/** Refuses an amount outside the limits, and too many withdrawals on one day or at the same time. */
function checkLimits(player: Player, currency: string, amount: string, min: string, max: string) {
  // Both limits are allowed themselves: with 100 to 100000, 100 passes and 99 doesn't.
  if (new Decimal(amount).lt(min) || new Decimal(amount).gt(max))
    refuse(`The amount must be between ${min} and ${max} ${currency}`)
  if (withdrawalsToday(player).length >= MAX_WITHDRAWALS_A_DAY)
    refuse('You have reached the number of withdrawals of a day')
  if (openWithdrawals(player).length >= MAX_OPEN_WITHDRAWALS)
    refuse('There are too many unfinished orders. Please wait until one is completed.')
}

/** What an amount becomes in another currency, after the fee for the exchange, rounded as in the app. */
function exchanged(amount: string, from: string, to: string) {
  // The fee is a divisor, not a deduction: at a ratio of 1, 5872.09 pesos become 5872.09 ÷ 1.01 =
  // 5813.95 before the rates apply. Taking off 1 % would give a slightly different sum.
  const worth = new Decimal(amount).div(new Decimal(EXCHANGE_RATIO).div(100).plus(1)).times(rateOf(from))
  return worth.div(rateOf(to)).toDecimalPlaces(isCrypto(to) ? 8 : 2, Decimal.ROUND_HALF_UP)
}

/**
 * The fee of a withdrawal, and what is exchanged for it. Refuses it if a wallet holds too little or bets are missing.
 */
function movesFor(player: Player, body: Record<string, any>, currency: string, amount: string) {
  const base = body.baseExchangeCurrency?.toUpperCase()
  const spent = base && amountFrom(body.baseExchangeAmount)
  // When money is exchanged first, the bets must be complete in both currencies. Otherwise locked
  // money could leave by way of the other wallet.
  for (const each of base ? [base, currency] : [currency])
    if (turnoverLeft(player, each).gt(0)) refuse(`The turnover in ${each} is not complete`)

  const fee = feeOf(player, currency, amount)
  const became = base ? exchanged(spent, base, currency) : new Decimal(0)
  // A tiny sum can round to 0. It must stop here, also because `giveBack` divides by `became`.
  if (base && became.isZero()) refuse('This is too little to be exchanged')
  // The exchanged money counts as if it were already there, so the wallet may hold less than the
  // amount: 5 + 99.99994851 − 103 leaves 1.99994851. Both wallets must keep their reserve.
  const left = new Decimal(walletOf(player, currency).wallet).plus(became).minus(amount).minus(fee)
  const leftInBase = base && new Decimal(walletOf(player, base).wallet).minus(spent)
  if (left.lt(reserveIn(currency)) || leftInBase?.lt(reserveIn(base))) refuse('Insufficient balance')
  return { fee, source: base && { currency: base, amount: spent, became: became.toFixed() } }
}

/** Saves the payee's account for the next withdrawal. The last one used comes first. */
function save(player: Player, { body }: Call, currency: string) {
  const { accounts } = ledgerOf(player)
  const { withdrawAccount: account, withdrawName: name, type = null, network } = body
  // An account used before is taken out and added again at the front, with the details of this
  // request.
  const at = accounts.findIndex(
    (one) => one.currency === currency && one.type === type && isSameAccount(one, body),
  )
  if (at >= 0) accounts.splice(at, 1)
  const further = { ...detailsOf(body), network }
  // Counts from the highest id left after the removal, and from 0 in an empty list. With ids 1, 2
  // and 3, using 2 again gives it the id 4.
  const id = Math.max(0, ...accounts.map((one) => Number(one.id))) + 1
  const typeName = type && methodName(type)
  accounts.unshift({ id, tid: 10, playerId: player.id, currency, type, typeName, account, name, ...further })
}

export function exchange(call: Call) {
  const { body } = call
  const player = loggedIn(call)
  const { withdrawals } = ledgerOf(player)
  const request = JSON.stringify(body)
  // Failed orders are left out, so the same request can be tried again after a refund. The
  // comparison uses the whole body as text, so a changed field makes a new request.
  const earlier = findRepeated(
    withdrawals.filter(({ status }) => status !== 3),
    request,
  )
  // Comes before the checks. A repetition would otherwise be refused if the first request had
  // emptied the wallet.
  if (earlier) return answerTo(earlier)

  if (player.status || settings.barred.includes('withdrawals')) refuse('Your account cannot withdraw')
  const currency = String(body.currency).toUpperCase()
  const amount = amountFrom(body.amount)
  const payout = payoutById(body.payConfigId)
  // Payouts without a type are told apart by network, which must then be one that the payout
  // lists.
  const method = payout.type ?? String(body.network)
  if (payout.currency !== currency) refuse('This method pays out another currency')
  if (!payout.type && !payout.networks.includes(method)) refuse('This method does not use this network')
  if (isClosed(method, currency, isCrypto(currency) ? 'crypto' : 'fiat'))
    refuse('This method is under maintenance')
  checkLimits(player, currency, amount, payout.min, payout.max)
  checkPayee(currency, method, body)
  checkIdentity(player, currency)
  const { fee, source } = movesFor(player, body, currency, amount)

  const withdrawal = takeOrder(() => {
    // Runs after the other checks, so that a request refused by them doesn't use up a code that
    // counts once. It must also precede `save`, which makes the account a known one.
    checkOwner(player, call, currency)
    const paying = walletOf(player, source?.currency ?? currency)
    // `locked` has to be read before `lockWallet` is set to 0 below, or a refund could not restore
    // it.
    const order: Withdrawal = {
      orderNumber: orderNumber('W'),
      time: Date.now(),
      currency,
      amount,
      request,
      fee,
      status: 1,
      method,
      account: body.withdrawAccount,
      name: body.withdrawName ?? '',
      bankName: body.originBank,
      source,
      locked: paying.lockWallet,
    }
    if (source) book(player, source.currency, `-${source.amount}`)
    // One booking covers the exchanged money, the amount and the fee: 99.99994851 − 103 − 0 =
    // −3.00005149.
    book(player, currency, new Decimal(source?.became ?? 0).minus(amount).minus(fee))
    paying.lockWallet = '0'
    withdrawals.unshift(order)
    save(player, call, currency)
    balanceChanged(player)
    // `giveBack` in the settings counts the orders that are still to fail. At 2, the next two
    // settlements fail and lower it to 0, and after that orders are paid. It is read when the
    // order is settled, not when it is placed.
    later(() => settleWithdrawal(player, order, !settings.giveBack || !settings.giveBack--))
    return order
  })
  return answerTo(withdrawal)
}

function answerTo(withdrawal: Withdrawal) {
  // Built from the stored order, so a repeated request gets the same number, time and amounts as
  // the first.
  const { createTime, withdrawMoney, poundage, networks, bankName, ...row } = withdrawalRow(withdrawal)
  return {
    auditStatus: withdrawal.status,
    createTime,
    submitTime: createTime,
    currency: withdrawal.currency,
    poundage,
    networks,
    bankName,
    withdrawAccount: withdrawal.account,
    withdrawMoney,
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
  networks: isCrypto(one.currency) ? one.method : null,
  poundage: one.fee,
  hash: one.hash ?? null,
  bankName: isCrypto(one.currency) ? null : (one.bankName ?? methodName(one.method)),
  remark: one.remark ?? null,
  baseExchangeAmount: one.source?.amount ?? null,
  baseExchangeCurrency: one.source?.currency ?? null,
})

/** Returns the money of a failed withdrawal, in the currency that it came from. */
function giveBack(player: Player, { currency, amount, fee, source, locked }: Withdrawal) {
  const taken = new Decimal(amount).plus(fee)
  const paying = walletOf(player, source?.currency ?? currency)
  // Added to the present value, not put in its place, since the wallet may have got a new locked
  // amount in the meantime.
  paying.lockWallet = new Decimal(paying.lockWallet).plus(locked).toFixed()
  if (!source) return book(player, currency, taken)
  // If more was exchanged than withdrawn, the rest is exchanged back, too, unless the player has spent it.
  const rest = Decimal.min(walletOf(player, currency).wallet, new Decimal(source.became).minus(taken))
  // If 100 came from the exchange, 50 were withdrawn and only 20 of the rest are left, the share
  // is (50 + 20) ÷ 100 = 0.7. So 70 % of the original sum goes back, and the 20 leave this wallet.
  const share = Decimal.min(1, taken.plus(rest).div(source.became))
  const places = isCrypto(source.currency) ? 8 : 2
  const back = share.times(source.amount).toDecimalPlaces(places, Decimal.ROUND_HALF_UP)
  book(player, source.currency, back)
  book(player, currency, rest.neg())
}

/** Ends the review of a withdrawal: pays it out, or returns the money. */
export function settleWithdrawal(player: Player, withdrawal: Withdrawal, isPaid: boolean) {
  // Only an open order can be settled, so a second call can't return the money twice.
  if (withdrawal.status !== 1) return
  const { currency, amount, method } = withdrawal
  withdrawal.status = isPaid ? 2 : 3
  if (isPaid) {
    const hash = randomBytes(32).toString('hex')
    // The hash is random, with no transaction behind it. Just its form follows the network: 64
    // digits, with `0x` in front except on TRX and BTC.
    if (isCrypto(currency)) withdrawal.hash = /TRX|BTC/.test(method) ? hash : `0x${hash}`
  } else {
    withdrawal.remark = 'The account could not be paid. Please check its details.'
    giveBack(player, withdrawal)
    // Needed only for a refund. A paid order changes no balance here, as the money was taken when
    // it was placed.
    balanceChanged(player)
  }
  notify(player, isPaid ? 'push_cash_success' : 'push_cash_return', { currency, amount })
}
