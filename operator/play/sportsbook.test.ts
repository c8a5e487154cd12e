/*
 * Follows bets on one football match from the stake to the payout. Fake timers let the test pass
 * the kick-off and the final whistle at once, and also run the settlements that wait for the end.
 */
import { Decimal } from 'decimal.js'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { betsOf } from '../bets'
import { sportsbooks } from '../games/catalogue'
import { walletOf } from '../money'
import { addPlayer } from '../players'
import { LASTS, matchesNow } from './matches'
import { launch, start } from './sessions'
import { bet, board } from './sportsbook'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

test('a bet is taken once, before its match, and paid after it', () => {
  const player = addPlayer({ wallets: [] })
  const wallet = walletOf(player, 'PHP')
  wallet.wallet = '1000'
  const { key } = start(launch(sportsbooks[0]!, player, 'PHP', 'PHP'))
  // The last match on the board starts more than five minutes from now, so it is still open for
  // bets.
  const match = matchesNow('football').at(-1)!
  const on = (choice: number) => ({ id: `${choice}`, match: match.id, choice, odds: '99', stake: '100' })

  // The second bet on 2 repeats an id and costs nothing, so three stakes of 100 leave 700. With
  // all outcomes covered, exactly one slip wins.
  for (const choice of [0, 1, 2, 2]) bet(key, on(choice))
  expect(wallet.wallet).toBe('700')
  vi.setSystemTime(match.start + 1)
  expect(() => bet(key, { ...on(0), id: 'late' })).toThrow('This match has begun')

  vi.advanceTimersByTime(match.start + LASTS)
  // The odds of 99 that were sent must have no effect.
  const won = new Decimal(match.odds[match.outcome]!).times(100)
  expect(wallet.wallet).toBe(won.plus(700).toFixed())
  expect(board(key).slips.filter(({ won }) => Number(won))).toMatchObject([{ choice: match.outcome }])
  expect(betsOf(player).map(({ gameType }) => gameType)).toEqual([2, 2, 2])
})
