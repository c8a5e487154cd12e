/*
 * Runs tips and rain on real wallets, bets and ledgers, with hand-made calls in place of requests.
 * Both tests first send an order from a giver without bets, which must be refused, then add bets
 * and send the same order twice, which must move the money once.
 */
import { Decimal } from 'decimal.js'
import { expect, test } from 'vitest'
import { betsOf } from '../bets'
import type { Call } from '../core'
import { allGames } from '../games/catalogue'
import { walletOf } from '../money'
import { addPlayer, type Player } from '../players'
import { onTip, rain, tip } from './gifts'

const ask = (player: Player, body: object) => ({ player, body }) as unknown as Call
const balance = (player: Player) => walletOf(player, 'PHP').wallet

function rich(username: string) {
  const player = addPlayer({ username, wallets: [] })
  walletOf(player, 'PHP').wallet = '1000'
  return player
}
function play(player: Player, stake: string) {
  const bet = { player, game: allGames[0]!, gameType: 1 as const, time: 0, currency: 'PHP', multiple: '0' }
  betsOf(player).push({ ...bet, orderNo: '1', stake })
}

test('a tip needs bets before it, and a repeated request tips once', () => {
  const [giver, friend] = [rich('Giver'), rich('Friend')]
  const seen: string[] = []
  onTip(({ amount, roomId }) => seen.push(`${amount} in ${roomId}`))
  const order = {
    currency: 'PHP',
    money: '50.25',
    receivePlayerUsername: 'friend',
    isPublic: true,
    roomId: 7,
  }
  // The refusal comes before a ledger row is written, so the same order still counts as new
  // afterwards.
  expect(() => tip(ask(giver, order))).toThrow(expect.objectContaining({ code: 10010702 }))
  play(giver, '6000')
  for (let i = 0; i < 2; i++) tip(ask(giver, order))
  expect([balance(giver), balance(friend), ...seen]).toEqual(['949.75', '1050.25', '50.25 in 7'])
})

test('rain is shared evenly to the centavo, and the rest stays with the sender', () => {
  const [giver, ...players] = ['Cloud', 'A1', 'B1', 'C1'].map(rich)
  const order = { currency: 'PHP', money: '100', peopleTotal: 7, roomId: 7 }
  expect(() => rain(ask(giver!, order), players)).toThrow(expect.objectContaining({ code: 10010803 }))
  play(giver!, '6000')
  // 100 / 7 is cut to 14.28. The giver is skipped although he is in the list, so three shares,
  // 42.84, leave his wallet and he keeps 957.16.
  const first = rain(ask(giver!, order), [giver!, ...players])
  expect(rain(ask(giver!, order), players)).toMatchObject({ orderNo: first.orderNo, isNew: false })
  expect(players.map(balance)).toEqual(['1014.28', '1014.28', '1014.28'])
  expect(Decimal.sum(...[giver!, ...players].map(balance)).toFixed()).toBe('4000')

  const abroad = addPlayer({ username: 'D1', areaCurrency: 'USD', wallets: [] })
  // The changed `peopleTotal` makes this a new request. The share arrives in the player's own
  // currency, so his PHP wallet stays at 0.
  rain(ask(giver!, { ...order, peopleTotal: 1 }), [abroad])
  expect([balance(abroad), walletOf(abroad, 'USD').wallet]).toEqual(['0', '1.72'])
})
