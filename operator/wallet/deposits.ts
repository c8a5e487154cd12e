/*
 * Takes deposits from the request to the credited wallet. `recharge` checks a request, books an
 * open deposit in the player's ledger and answers where to pay; for coins it only hands out an
 * address, and `receiveCoins` books the deposit on arrival. Both paths end in `settleDeposit`,
 * which moves a deposit from status 2 to 1 or 3. No timer watches the deadline: overdue deposits
 * are marked as failed when they are next looked up, listed or settled.
 */
import { Decimal } from 'decimal.js'
import { settings, later, takeOrder } from '../areas/cashier_settings'
import { type Call, loggedIn, Refusal } from '../core'
import { amountFrom, book, walletOf } from '../money'
import { allPlayers, type Player } from '../players'
import { MINUTE, timeText } from '../records'
import { cardNamed, giveBonus } from './bonus_cards'
import { type Channel, channelById, checkAmount, extraOf, limitsOf, PAYEE } from './channels'
import { checkIdentity } from './checks'
import { type Deposit, findRepeated, orderNumber } from './entries'
import { checkForm } from './forms'
import { balanceChanged, ledgerOf, notify } from './ledger'
import { addressOf, networksOf } from './networks'

/** The addresses to which players can send coins, with their owners. */
export const addresses = new Map<string, { player: Player; channel: Channel }>()

/**
 * Books nothing, as the amount is unknown until coins arrive. The entry in `addresses` is what
 * lets `receiveCoins` find the owner later. The network is sure to be found, because a coin
 * channel takes its `method` from the same list.
 */
function addressFor(player: Player, channel: Channel) {
  const { currency, method } = channel
  const payUrl = addressOf(player, currency, method)
  addresses.set(payUrl, { player, channel })
  const { confirmations } = networksOf(currency).find(({ code }) => code === method)!
  return { payUrl, confirmNum: confirmations, minRecharge: limitsOf(currency).min, noCashier: false }
}

/** Refuses a reported transfer if details are missing, if it went to another account, or if it was reported before. */
function checkTransfer({ utr, realityName, bankAccount }: Record<string, string>) {
  if (!utr?.trim() || !realityName?.trim())
    throw new Refusal(500, 'The tracking number or the name of the payer is missing')
  if (bankAccount && bankAccount !== PAYEE.account) throw new Refusal(500, 'This account is not ours')
  // Searches the deposits of all players, so that one transfer can't be claimed twice. A failed
  // deposit doesn't count, and its number can be reported again.
  const isKnown = ({ form, status }: Deposit) => form.utr === utr && status !== 3
  if (allPlayers().some((player) => ledgerOf(player).deposits.some(isKnown)))
    throw new Refusal(500, 'This tracking number has been used already')
}

export function recharge(call: Call) {
  const player = loggedIn(call)
  if (player.status || settings.barred.includes('deposits'))
    throw new Refusal(500, 'Your account cannot deposit')
  const { payConfigId, currency, amount: sent, network, taskPushId, ...form } = call.body
  const channel = channelById(payConfigId)
  const { method, kind } = channel
  // The limits come from the channel, but the deposit is booked in the currency of the request, so
  // the two must agree.
  if (channel.currency !== currency) throw new Refusal(500, 'This channel takes another currency')
  if (network && network !== method)
    throw new Refusal(500, 'This channel does not belong to the chosen method')
  // Leaves before the amount is checked, since a request for an address needs none.
  if (kind === 'coins') return addressFor(player, channel)
  if (kind === 'support') throw new Refusal(500, 'Please ask live support for this deposit')

  const { deposits } = ledgerOf(player)
  const request = JSON.stringify(call.body)
  // Must come before `checkTransfer`, which would refuse a repeated report because its own first
  // attempt has used the tracking number. Settled deposits are left out, so the same request then
  // makes a new order.
  const earlier = findRepeated(
    deposits.filter(({ status }) => status === 2),
    request,
  )
  if (earlier) return answerTo(earlier, channel, call)

  const amount = amountFrom(sent)
  checkAmount(channel, amount)
  checkIdentity(player, currency)
  checkForm(channel, form)
  if (kind === 'offline') checkTransfer(form)
  // Refuses an expired bonus, but not if the player has already sent the money.
  if (taskPushId && kind !== 'offline') cardNamed(player, taskPushId)

  const deposit = takeOrder(() => {
    // The extra is fixed now, from the listed amounts at the time of the order. A bank transfer
    // has to be paid within 10 minutes, a cashier order within 30; a reported transfer has no
    // deadline and can't expire.
    const order: Deposit = {
      orderNumber: orderNumber('D'),
      time: Date.now(),
      currency,
      amount,
      request,
      status: 2,
      method,
      form,
      extra: extraOf(channel, amount),
      card: taskPushId && Number(taskPushId),
      until: kind === 'offline' ? undefined : Date.now() + (kind === 'transfer' ? 10 : 30) * MINUTE,
    }
    // Newest first, the order in which `depositsOf` returns them.
    deposits.unshift(order)
    // Transfers are settled as paid without further action. A cashier order stays open until
    // `settleDeposit` is called for it or its time runs out.
    if (kind !== 'cashier') later(() => settleDeposit(player, order, true))
    return order
  })
  return answerTo(deposit, channel, call)
}

/** The answer to a deposit request: where the player pays. `null` if he has already sent the money. */
function answerTo(
  { orderNumber: number, amount, currency, until }: Deposit,
  { kind }: Channel,
  { headers }: Call,
) {
  if (kind === 'offline') return null
  const shared = { amount, expireTime: until }
  if (kind === 'cashier')
    return { ...shared, noCashier: false, payUrl: `http://${headers.host}/operator/cashier/${number}` }
  // Only bank transfers get here, as coins and support have left `recharge` earlier. The remark
  // carries the order number.
  return {
    ...shared,
    noCashier: true,
    name: 'Kelvo Services Ltd',
    bankName: 'Baltic Settlement Bank',
    bankCountry: currency === 'GBP' ? 'United Kingdom' : 'Lithuania',
    bankAddress: 'Gedimino pr. 12, Vilnius',
    bankBranch: 'Vilnius 1',
    account: '73105449',
    iban: 'LT48 3500 0100 0731 0544',
    bic: 'BSBKLT21',
    remark: number,
  }
}

/** Books coins that have arrived at an address. Less than the minimum is not credited. */
export function receiveCoins(address: string, sent: unknown) {
  const owner = addresses.get(address)
  if (!owner) throw new Refusal(404, 'Nobody has this address')
  const { player, channel } = owner
  const { currency, method } = channel
  const amount = amountFrom(sent)
  // Below the minimum the deposit starts as failed: it stays in the history, but `settleDeposit`
  // will skip it. With a minimum of 5, 4.95 gets status 3 and 5 gets status 2. There is no extra
  // and no deadline, and the bonus is the one chosen for coins beforehand, not one sent with a
  // request.
  const deposit: Deposit = {
    orderNumber: orderNumber('D'),
    time: Date.now(),
    currency,
    amount,
    status: new Decimal(amount).lt(limitsOf(currency).min) ? 3 : 2,
    method,
    form: {},
    card: player.more.coinCard ?? undefined,
  }
  ledgerOf(player).deposits.unshift(deposit)
  // Credited after a while, as if the network had to confirm it.
  later(() => settleDeposit(player, deposit, true))
  return deposit
}

export function depositNumbered(orderNo: string) {
  for (const player of allPlayers()) {
    const deposit = ledgerOf(player).deposits.find((one) => one.orderNumber === orderNo)
    if (deposit) return { player, deposit: expireIfDue(deposit) }
  }
  throw new Refusal(404, 'This order does not exist')
}

/**
 * Changes the stored deposit, not a copy. Until this runs, an overdue deposit still has status 2
 * in the ledger, so read deposits through `depositsOf` or `depositNumbered` if the status matters.
 */
function expireIfDue(deposit: Deposit) {
  if (deposit.status === 2 && deposit.until && deposit.until < Date.now()) deposit.status = 3
  return deposit
}

export const depositsOf = (player: Player) => ledgerOf(player).deposits.map(expireIfDue)

/**
 * The balance is null until the deposit is credited. Without a tracking number, the order number
 * serves with its first letter replaced: D25… becomes P25….
 */
export const depositRow = (one: Deposit) => ({
  createTime: timeText(one.time),
  currency: one.currency,
  orderNumber: one.orderNumber,
  paymentStatus: one.status,
  rechargeAmount: one.amount,
  afterOrderMoney: one.balance ?? null,
  thirdOrderNumber: one.form.utr ?? `P${one.orderNumber.slice(1)}`,
})

/** Ends an open deposit: credits it if it was paid, else marks it as failed. */
export function settleDeposit(player: Player, deposit: Deposit, isPaid: boolean) {
  // Expiring comes first, so a payment after the deadline is not credited. A deposit that is
  // completed or failed stays as it is, which makes repeated calls harmless.
  if (expireIfDue(deposit).status !== 2) return
  const { currency, amount, extra = 0 } = deposit
  if (!isPaid) return void (deposit.status = 3)
  // Runs while the deposit is still in progress and its amount not yet in the wallet. Keep this
  // order: a bonus for the first deposit depends on which deposits came before.
  giveBonus(player, deposit)
  deposit.status = 1
  book(player, currency, new Decimal(amount).plus(extra))
  // Read after booking, so that it includes the amount and the extra: 1000 with an extra of 100
  // adds 1100.
  deposit.balance = walletOf(player, currency).wallet
  balanceChanged(player)
  notify(player, 'push_recharge_success', { currency, amount })
}
