// Money that players give each other: tips, and rain that is shared out among the players of a room.
//
// The chat shows both. It hears of tips through `onTip`. For rain it asks `rainFrom(call)`, which refuses what cannot
// be, and books it with `rain(call, players)`, given the players of the room.
import { Decimal } from 'decimal.js'
import { accountOf } from '../account/accounts'
import { checkCode, phone } from '../account/codes'
import { desk, takeOrder } from '../areas/cashier_desk'
import { betsOf } from '../bets'
import { type Call, loggedIn, Refusal } from '../core'
import { amountFrom, book, convert, currencies, money, walletOf } from '../money'
import { playerNamed } from '../people'
import type { Player } from '../players'
import { round } from './channels'
import {
  type Coins,
  madeBy,
  orderNumber,
  RAIN_GIVEN,
  RAIN_RECEIVED,
  TIP_GIVEN,
  TIP_RECEIVED,
} from './entries'
import { balanceChanged, ledgerOf, notify } from './ledger'

export interface Tip {
  sender: Player
  receiver: Player
  currency: string
  amount: string
  roomId: number
}
const listeners: ((tip: Tip) => void)[] = []
/** Tells of each tip that its giver wants to be seen. */
export const onTip = (listener: (tip: Tip) => void) => void listeners.push(listener)

/** What has to be bet, in US dollars, before a player can give anything. */
export const NEEDED_BETS = '100.00'
export const [MIN_PEOPLE, MAX_PEOPLE] = [1, 50]

export const limits = currencies.map((currency) => ({
  currency,
  minMoney: round(0.1, currency),
  maxMoney: round(500, currency),
}))

/** What the sender of a request wants to give; `unplayed` is the code for somebody who hasn't played enough. */
function giftFrom(call: Call, unplayed: number) {
  const sender = loggedIn(call)
  const currency = String(call.body.currency).toUpperCase()
  const amount = amountFrom(call.body.money)
  const limit = limits.find((one) => one.currency === currency)
  if (!limit) throw new Refusal(500, 'This currency is not supported')
  if (new Decimal(amount).lt(limit.minMoney) || new Decimal(amount).gt(limit.maxMoney))
    throw new Refusal(500, `You can give between ${limit.minMoney} and ${limit.maxMoney} ${currency}`)
  if (new Decimal(walletOf(sender, currency).wallet).lt(amount))
    throw new Refusal(500, 'Insufficient balance')
  const bets = betsOf(sender).map((bet) => convert(bet.stake, bet.currency, 'USD'))
  if (Decimal.sum(0, ...bets).lt(NEEDED_BETS))
    throw new Refusal(unplayed, `You can give money after bets of $${NEEDED_BETS}`)
  return { sender, currency, amount, request: JSON.stringify(call.body) }
}

/** The code comes under one name, wherever it was sent. */
function checkGiftCode({ body }: Call, sender: Player) {
  const byMail = desk.code ? desk.code === 'email' : accountOf(sender).verifyEmail
  if (body.emailCode)
    checkCode(byMail ? sender.email : phone(sender.mobileArea, sender.mobile), body.emailCode)
  else if (desk.code)
    throw new Refusal(byMail ? 10010009 : 10010011, 'Please enter the code that we have sent you')
}

export function tipFrom(call: Call) {
  const receiver = playerNamed(String(call.body.receivePlayerUsername ?? ''))
  if (!receiver) throw new Refusal(10010100, 'This player does not exist')
  const gift = giftFrom(call, 10010702)
  if (receiver === gift.sender) throw new Refusal(500, 'You cannot tip yourself')
  return { ...gift, receiver }
}

export function tip(call: Call) {
  const { coins } = ledgerOf(loggedIn(call))
  if (madeBy(coins, JSON.stringify(call.body))) return
  const { sender, receiver, currency, amount, request } = tipFrom(call)
  takeOrder(() => {
    checkGiftCode(call, sender)
    book(sender, currency, `-${amount}`)
    book(receiver, currency, amount)
    const given: Coins = {
      orderNo: orderNumber('C'),
      time: Date.now(),
      op: TIP_GIVEN,
      currency,
      amount,
      request,
      other: receiver.username,
    }
    coins.unshift(given)
    ledgerOf(receiver).coins.unshift({
      ...given,
      op: TIP_RECEIVED,
      request: undefined,
      other: sender.username,
    })
    for (const player of [sender, receiver]) balanceChanged(player)
    notify(receiver, 'push_tip_receive', { currency, amount, sendPlayerUsername: sender.username })
    const { isPublic, roomId } = call.body
    if (isPublic) for (const tell of listeners) tell({ sender, receiver, currency, amount, roomId })
  })
}

/** Who wants it to rain, how much and on how many. */
export function rainFrom(call: Call) {
  const count = Number(call.body.peopleTotal)
  if (!(Number.isInteger(count) && count >= MIN_PEOPLE && count <= MAX_PEOPLE))
    throw new Refusal(500, `It can rain on ${MIN_PEOPLE} to ${MAX_PEOPLE} players`)
  const gift = giftFrom(call, 10010803)
  const share = money(new Decimal(gift.amount).div(count), gift.currency)
  if (!Number(share)) throw new Refusal(500, 'This is too little for so many players')
  return { ...gift, count, share }
}

/**
 * Shares an amount out: each player gets the same, in the money of his country, and what nobody catches stays with the
 * sender. `isNew` is false when the same request has been booked already.
 */
export function rain(call: Call, players: Player[]) {
  const own = ledgerOf(loggedIn(call)).coins
  const earlier = madeBy(own, JSON.stringify(call.body))
  if (earlier) return { orderNo: earlier.orderNo, receivers: earlier.receivers ?? [], isNew: false }

  const { sender, currency, count, share, request } = rainFrom(call)
  return takeOrder(() => {
    checkGiftCode(call, sender)
    const receivers = players
      .filter((player) => player !== sender)
      .slice(0, count)
      .map((player) => ({ player, amount: share }))
    const amount = new Decimal(share).times(receivers.length).toFixed()
    const row = { orderNo: orderNumber('C'), time: Date.now(), currency, other: sender.username, receivers }
    book(sender, currency, `-${amount}`)
    own.unshift({ ...row, op: RAIN_GIVEN, amount, request })
    for (const { player } of receivers) {
      const { areaCurrency } = player
      const areaMoney = convert(share, currency, areaCurrency)
      book(player, areaCurrency, areaMoney)
      ledgerOf(player).coins.unshift({
        ...row,
        orderNo: orderNumber('C'),
        op: RAIN_RECEIVED,
        currency: areaCurrency,
        amount: areaMoney,
        rain: row.orderNo,
        receivers: receivers.map((one) => ({ ...one, amount: areaMoney })),
      })
      balanceChanged(player)
      notify(player, 'push_rain_receive', {
        areaCurrency,
        areaMoney,
        sendPlayerUsername: sender.username,
      })
    }
    balanceChanged(sender)
    if (receivers.length < count) notify(sender, 'push_rain_return', {})
    return { orderNo: row.orderNo, receivers, isNew: true }
  })
}
