/*
 * Runs whole sessions from launch through start to play, and compares the wallet and the list of
 * bets with amounts worked out separately. The game shows PHP throughout, while the wallet may
 * hold another currency, so both conversions are covered.
 */
import { Decimal } from 'decimal.js'
import { expect, test } from 'vitest'
import { betsOf } from '../bets'
import { allGames } from '../games/catalogue'
import { convert, money, walletOf } from '../money'
import { addPlayer } from '../players'
import { launch, play, start } from './sessions'

const game = allGames[0]!

test.each([
  ['PHP', '1000.25'],
  ['BTC', '0.00421873'],
])(
  'a round moves exactly its stake and its win in a wallet of %s, however often it is asked for',
  (own, has) => {
    const player = addPlayer({ wallets: [] })
    const wallet = walletOf(player, own)
    wallet.wallet = has
    const { key, bets } = start(launch(game, player, 'PHP', own))

    const { won, balance, ...rest } = play(key, 1, bets[1]!)
    const stake = convert(bets[1]!, 'PHP', own)
    // The multiple is recovered from the shown win, because the wallet is credited with the
    // multiple of its own converted stake, not with the shown win converted back.
    const multiple = new Decimal(won).div(bets[1]!)
    const left = new Decimal(has).minus(stake).plus(money(multiple.times(stake), own))
    expect(wallet.wallet).toBe(left.toFixed())
    expect(balance).toBe(convert(wallet.wallet, own, 'PHP'))
    expect(betsOf(player)).toMatchObject([{ game, currency: 'PHP', multiple: multiple.toFixed() }])

    // The same round number must return the stored result, without a second spin, booking or bet.
    expect(play(key, 1, bets[1]!)).toEqual({ won, balance, ...rest })
    expect([wallet.wallet, betsOf(player).length]).toEqual([left.toFixed(), 1])
  },
)

test('the address of a game works once, and nobody bets what the wallet does not hold', () => {
  const player = addPlayer({ wallets: [] })
  walletOf(player, 'PHP').wallet = '5'
  const id = launch(game, player, 'PHP', 'PHP')
  const { key, bets } = start(id)
  expect(() => start(id)).toThrow('This session has ended')
  // The smallest bet is 0.2 dollars, or 11.62 PHP, rounded to 10, which is more than the 5 in the
  // wallet.
  expect(() => play(key, 1, bets[0]!)).toThrow('Insufficient balance')
  expect(() => play(key, 2, '-100')).toThrow('This bet is not possible')
  expect([walletOf(player, 'PHP').wallet, betsOf(player)]).toEqual(['5', []])
})
