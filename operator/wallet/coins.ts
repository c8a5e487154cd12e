/*
 * Shapes tips and rains from a player's ledger for display. `coinsRow` turns one entry into a list
 * row, while `rainDetail` finds a single rain for the logged-in player and lists who got a part of
 * it. Both only read the ledger, and both give amounts in their own currency and in pesos.
 */
import { Decimal } from 'decimal.js'
import { accountOf } from '../account/accounts'
import { type Call, loggedIn, Refusal } from '../core'
import { convert } from '../money'
import type { Player } from '../players'
import { type Coins, RAIN_GIVEN, RAIN_RECEIVED, TIP_GIVEN } from './entries'
import { ledgerOf } from './ledger'

const inPesos = (amount: string, currency: string) => convert(amount, currency, 'PHP')

export const coinsRow = (player: Player) => (one: Coins) => {
  const given = one.op === TIP_GIVEN
  // For a received tip the names swap: `other` is the sender then.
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
  // An entry matches by its own number or by that of the whole rain, which a part carries in
  // `rain`.
  const rain = ledgerOf(player).coins.find(({ orderNo, rain: of }) =>
    [orderNo, of].includes(call.body.orderNo),
  )
  if (!rain) throw new Refusal(500, 'This rain does not exist')
  const { currency, time, receivers: caught = [] } = rain
  const orderNo = rain.rain ?? rain.orderNo
  // Adds up the parts, since the entry's own amount may be just one share. The 0 yields '0' if
  // nobody is listed.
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
