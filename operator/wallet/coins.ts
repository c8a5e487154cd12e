import { Decimal } from 'decimal.js'
import { accountOf } from '../account/accounts'
import { checkCode, phone } from '../account/codes'
import { type Call, loggedIn, Refusal } from '../core'
import { amountFrom, book, convert, currencies, walletOf } from '../money'
import { playerNamed } from '../people'
import type { Player } from '../players'
import { round } from './channels'
import {
  balanceChanged,
  type Coins,
  ledgerOf,
  notify,
  orderNumber,
  RAIN_GIVEN,
  RAIN_RECEIVED,
  TIP_GIVEN,
  TIP_RECEIVED,
} from './ledger'

const inPesos = (amount: string, currency: string) => convert(amount, currency, 'PHP')

export const tipLimits = currencies.map((currency) => ({
  currency,
  minMoney: round(0.1, currency),
  maxMoney: round(500, currency),
}))

/** Who tips whom, and how much; refuses what cannot be. */
export function tipFrom(call: Call) {
  const sender = loggedIn(call)
  const { currency: code, money: sent, receivePlayerUsername } = call.body
  const currency = String(code).toUpperCase()
  const amount = amountFrom(sent)
  const receiver = playerNamed(String(receivePlayerUsername ?? ''))
  if (!receiver) throw new Refusal(10010100, 'This player does not exist')
  if (receiver === sender) throw new Refusal(500, 'You cannot tip yourself')
  const limits = tipLimits.find((one) => one.currency === currency)
  if (!limits) throw new Refusal(500, 'This currency is not supported')
  if (new Decimal(amount).lt(limits.minMoney) || new Decimal(amount).gt(limits.maxMoney))
    throw new Refusal(500, `A tip is between ${limits.minMoney} and ${limits.maxMoney} ${currency}`)
  if (new Decimal(walletOf(sender, currency).wallet).lt(amount))
    throw new Refusal(500, 'Insufficient balance')
  return { sender, receiver, currency, amount }
}

export function tip(call: Call) {
  const { sender, receiver, currency, amount } = tipFrom(call)
  const { emailCode } = call.body
  if (emailCode) {
    const byMail = accountOf(sender).verifyEmail
    checkCode(byMail ? sender.email : phone(sender.mobileArea, sender.mobile), emailCode)
  }
  book(sender, currency, new Decimal(amount).neg())
  book(receiver, currency, amount)
  const given: Coins = {
    orderNo: orderNumber('C'),
    time: Date.now(),
    op: TIP_GIVEN,
    currency,
    amount,
    other: receiver.username,
  }
  ledgerOf(sender).coins.unshift(given)
  ledgerOf(receiver).coins.unshift({ ...given, op: TIP_RECEIVED, other: sender.username })
  balanceChanged(sender)
  notify(receiver, 'push_tip_receive', { currency, amount, sendPlayerUsername: sender.username })
}

export const coinsRow = (player: Player) => (one: Coins) => {
  const given = one.op === TIP_GIVEN
  const [send, receive] = given ? [player.username, one.other] : [one.other, player.username]
  return {
    amount: one.amount,
    amountBase: inPesos(one.amount, one.currency),
    coinsTimeLong: one.time,
    currency: one.currency,
    expand:
      one.op === RAIN_RECEIVED
        ? one.rain
        : one.op === RAIN_GIVEN
          ? null
          : JSON.stringify({ sendPlayerUsername: send, receivePlayerUsername: receive }),
    op: one.op,
    orderNo: one.orderNo,
    playerId: player.id,
    username: one.op === RAIN_GIVEN ? player.username : one.other,
    rainCount: one.receivers?.length ?? null,
  }
}

export function rainDetail(call: Call) {
  const player = loggedIn(call)
  const rain = ledgerOf(player).coins.find(({ orderNo, rain: of }) =>
    [orderNo, of].includes(call.body.orderNo),
  )
  if (!rain) throw new Refusal(500, 'This rain does not exist')
  const { currency, time, receivers: caught = [] } = rain
  const orderNo = rain.rain ?? rain.orderNo
  const amount = Decimal.sum(0, ...caught.map((one) => one.amount)).toFixed()
  const shared = { coinsTimeLong: time, currency, rainCount: caught.length }
  return {
    ...shared,
    amount,
    amountBase: inPesos(amount, currency),
    orderNo,
    playerId: player.id,
    username: rain.op === RAIN_GIVEN ? player.username : rain.other,
    receiveRecord: caught.map((one) => ({
      ...shared,
      amount: one.amount,
      amountBase: inPesos(one.amount, currency),
      fromOrderNo: orderNo,
      headImg: accountOf(one.player).headImg,
      op: RAIN_RECEIVED,
      playerId: one.player.id,
      username: one.player.username,
    })),
  }
}
