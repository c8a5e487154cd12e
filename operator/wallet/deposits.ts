import { Decimal } from 'decimal.js'
import { type Call, loggedIn, Refusal } from '../core'
import { amountFrom, book, isCrypto } from '../money'
import { allPlayers, type Player } from '../players'
import { timeText } from '../records'
import { addressOf, channelById, confirmationsOn, COUNTER, limitsOf } from './channels'
import { type Deposit, later, ledgerOf, notify, orderNumber } from './ledger'

export function recharge(call: Call) {
  const player = loggedIn(call)
  const { payConfigId, currency, amount: sent, rechargeType, taskPushId, ...form } = call.body
  const channel = channelById(payConfigId)
  if (channel.currency !== currency) throw new Refusal(500, 'This channel takes another currency')
  const { min, max } = limitsOf(currency)

  if (isCrypto(currency))
    return {
      payUrl: addressOf(player, channel.way),
      confirmNum: confirmationsOn(channel.way),
      minRecharge: min,
      noCashier: false,
    }

  const amount = amountFrom(sent)
  if (new Decimal(amount).lt(min) || new Decimal(amount).gt(max))
    throw new Refusal(500, `The amount must be between ${min} and ${max} ${currency}`)
  const { deposits, turnover } = ledgerOf(player)
  const deposit: Deposit = {
    orderNumber: orderNumber('D'),
    time: Date.now(),
    currency,
    amount,
    status: 2,
    way: channel.way,
    form,
  }
  deposits.unshift(deposit)
  // A bonus has to be earned.
  if (taskPushId)
    turnover.unshift({
      id: 9001 + turnover.length,
      time: Date.now(),
      currency,
      amount,
      multiple: 3,
      played: '0',
      isDeposit: false,
    })

  if (channel.way === COUNTER || rechargeType === 2) {
    later(() => settleDeposit(player, deposit, true))
    return null
  }
  const expireTime = Date.now() + 30 * 60_000
  if (currency === 'EUR' || currency === 'GBP') {
    later(() => settleDeposit(player, deposit, true))
    return {
      noCashier: true,
      expireTime,
      amount,
      name: 'Kelvo Services Ltd',
      bankName: 'Baltic Settlement Bank',
      bankCountry: 'Lithuania',
      bankAddress: 'Gedimino pr. 12, Vilnius',
      account: '73105449',
      iban: 'LT12 3500 0100 0731 0544',
      bic: 'BSBKLT21',
      remark: deposit.orderNumber,
    }
  }
  return {
    noCashier: false,
    expireTime,
    amount,
    payUrl: `http://${call.headers.host}/operator/cashier/${deposit.orderNumber}`,
  }
}

/** Finds a deposit by its number, for the cashier's page. */
export function depositNumbered(orderNo: string) {
  for (const player of allPlayers()) {
    const { deposits } = ledgerOf(player)
    const deposit = deposits.find((one) => one.orderNumber === orderNo)
    if (deposit) return { player, deposit }
  }
  throw new Refusal(404, 'This order does not exist')
}

export const depositRow = ({ orderNumber: number, time, currency, amount, status }: Deposit) => ({
  createTime: timeText(time),
  currency,
  orderNumber: number,
  paymentStatus: status,
  rechargeAmount: amount,
  thirdOrderNumber: `P${number.slice(1)}`,
})

export function settleDeposit(player: Player, deposit: Deposit, paid: boolean) {
  if (deposit.status !== 2) return
  deposit.status = paid ? 1 : 3
  if (!paid) return
  const { currency, amount } = deposit
  book(player, currency, amount)
  notify(player, 'push_recharge_success', { currency, amount })
}
