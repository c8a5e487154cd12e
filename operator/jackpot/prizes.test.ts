/*
 * Follows prizes from their award to the wallet, for draws, races and shared prizes. The tests
 * work on the same activities and sample data, so each adds its own player and looks at that
 * player's prizes and balance. The race test also replaces the clock and ends a shared activity,
 * which leaves a new round in the list.
 */
import { Decimal } from 'decimal.js'
import { afterEach, expect, test, vi } from 'vitest'
import { betsOf } from '../bets'
import { convert, walletOf } from '../money'
import { bots } from '../bots'
import { addPlayer } from '../players'
import { activities, poolOf } from './activities'
import { award, claim, prizesOf } from './prizes'
import { placesOf } from './ranking'
import { settleRounds, win } from './rounds'
import { help, helpedBy, HELPERS_WANTED, sharesOf } from './shares'

const draw = () => activities.find(({ type }) => type === 2)!
const balance = (player: Parameters<typeof walletOf>[0]) => walletOf(player, 'PHP').wallet

afterEach(() => void vi.useRealTimers())

test('a claim is booked once, to the centavo, and only by its winner', () => {
  const player = addPlayer({})
  // A balance above zero shows that a claim adds to it, and does so in decimals: with JavaScript
  // numbers, 0.1 + 0.2 is already off.
  walletOf(player, 'PHP').wallet = '0.1'
  const { id, amount } = award(player, 7.77, { activity: draw(), type: 2, level: 10 })
  expect(() => claim(addPlayer({}), String(id))).toThrow('does not exist')
  claim(player, String(id))
  expect(balance(player)).toBe(new Decimal(amount).plus('0.1').toFixed())
  expect(() => claim(player, String(id))).toThrow('already')
  expect(balance(player)).toBe(new Decimal(amount).plus('0.1').toFixed())
})

test('a helper counts once, and the last one brings everybody a reward', () => {
  const player = addPlayer({})
  const prize = award(player, 20, { activity: draw(), type: 2, level: 8 })
  const helpers = bots.slice(30, 30 + HELPERS_WANTED)
  for (const helper of helpers) {
    expect(sharesOf(player).some(({ hasBonus }) => hasBonus)).toBe(false)
    help(helper, prize)
    expect(() => help(helper, prize)).toThrow('already')
  }
  expect(() => help(player, prize)).toThrow('yourself')
  // This bot has not helped yet, so it passes the check for helping twice and is refused because
  // five helpers are enough.
  expect(() => help(bots[1]!, prize)).toThrow('ended')
  for (const [share] of [sharesOf(player), helpedBy(helpers[0]!)])
    expect(share).toMatchObject({ assistanceParticipants: HELPERS_WANTED, hasBonus: true, canShare: false })
  // A reward is put in front and the sort keeps equal times in order, so it comes first even
  // within the same millisecond.
  const [reward] = prizesOf(player)
  claim(player, String(reward!.id))
  expect(balance(player)).toBe(reward!.amount)
  expect(sharesOf(player)[0]!.hasBonus).toBe(false)
})

test('a race that ends pays its places once, and the next round begins', () => {
  vi.useFakeTimers()
  const race = activities[0]!
  const player = addPlayer({ areaCurrency: 'USD' })
  const [game] = race.games
  const bet = { player, game: game!, gameType: 1, currency: 'USD', stake: '250000.5', multiple: '0' } as const
  // The end of a race is exclusive, so a bet at the very moment set below would not count.
  betsOf(player).unshift({ ...bet, orderNo: '1', time: Date.now() - 1 })
  race.end = Date.now()
  settleRounds()
  settleRounds()
  const [first, ...rest] = placesOf(race)
  expect(first).toMatchObject({ player, bet: new Decimal('250000.5') })
  const whole = Decimal.sum(first!.reward, ...rest.map(({ reward }) => reward))
  // Each of at most 50 ratios is cut to two decimals and loses less than 0.01 percent, so together
  // the places lose less than 0.5 percent of the pool.
  expect(whole.lte(poolOf(race)) && whole.gt(new Decimal(poolOf(race)).times('0.99'))).toBe(true)
  expect(activities[0]).toMatchObject({ name: race.name, start: race.end, end: race.end + race.length })

  const [prize, ...others] = prizesOf(player)
  expect([prize!.amount, others]).toEqual([convert(first!.reward, 'USD', 'USD'), []])
  expect(() => claim(player, String(prize!.id))).toThrow('on its way')
  // The clock now equals the prize's time, the first moment that canBeClaimed accepts.
  vi.advanceTimersByTime(10_000)
  claim(player, String(prize!.id))
  expect(walletOf(player, 'USD').wallet).toBe(prize!.amount)
})

test('a win in a draw names the prize that can be claimed', () => {
  const player = addPlayer({})
  const { id, rewardAmount } = win(draw(), player, 1)
  expect(rewardAmount).toBe(convert(5000, 'USD', 'PHP'))
  claim(player, String(id))
  expect(balance(player)).toBe(rewardAmount)
})
