// Money that players give each other: tips for one player, and rain, which is shared among the players of a chat
// room.
//
// The chat shows both. `onTip` notifies it of tips. For rain it first calls `rainFrom(call)`, which refuses invalid
// requests, and then `rain(call, players)`, which moves the money.
import { Decimal } from 'decimal.js'
import { accountOf } from '../account/accounts'
import { checkCode, phone } from '../account/codes'
import { settings, takeOrder } from '../areas/cashier_settings'
import { betsOf } from '../bets'
import { type Call, loggedIn, Refusal } from '../core'
import { amountFrom, book, convert, currencies, money, walletOf } from '../money'
import { playerNamed } from '../bots'
import type { Player } from '../players'
import { round } from './channels'
import {
  type Coins,
  findRepeated,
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
/** Calls the listener for each tip that the sender wants to be public. */
export const onTip = (listener: (tip: Tip) => void) => void listeners.push(listener)

/** How much a player must have bet, in US dollars, before he can give money. */
export const NEEDED_BETS = '100.00'
export const [MIN_PEOPLE, MAX_PEOPLE] = [1, 50]

export const limits = currencies.map((currency) => ({
  currency,
  minMoney: round(0.1, currency),
  maxMoney: round(500, currency),
}))

/** Reads and checks the amount of a tip or rain. `unplayed` is the error code for players who haven't bet enough. */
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

/** Checks the one-time code if one is needed. It is always sent as `emailCode`, also if it went to a phone. */
function checkGiftCode({ body }: Call, sender: Player) {
  const byMail = settings.code ? settings.code === 'email' : accountOf(sender).verifyEmail
  if (body.emailCode)
    checkCode(byMail ? sender.email : phone(sender.mobileArea, sender.mobile), body.emailCode)
  else if (settings.code)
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
  if (findRepeated(coins, JSON.stringify(call.body))) return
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
    if (isPublic) for (const listener of listeners) listener({ sender, receiver, currency, amount, roomId })
  })
}

/** Reads and checks a request for rain: the sender, the amount and the number of players. */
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
 * Shares an amount among players. Each gets the same, in his own currency. What is left over stays with the sender.
 * `isNew` is false for a repeated request, which moves no money.
 */
export function rain(call: Call, players: Player[]) {
  const own = ledgerOf(loggedIn(call)).coins
  const earlier = findRepeated(own, JSON.stringify(call.body))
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
