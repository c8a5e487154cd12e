/*
 * Checks how bets, deposits and redeemed awards add experience, and how the VIP level and its
 * notices follow from it. Players start at level 0, and the last test calls `gain` directly to
 * climb the whole scale.
 */
import { expect, test } from 'vitest'
import { accountOf } from '../account/accounts'
import { awardsOf, THRESHOLDS } from '../account/vip_levels'
import { noticesOf } from '../home/inbox'
import { addPlayer } from '../players'
import { bet, deposit } from '../refer/life'
import { gain, levelIn, missingIn, redeem } from './levels'

test('bets raise the level, each new level is notified once, and an award counts once', () => {
  const player = addPlayer({ areaCurrency: 'USD', vipLevel: 0 })
  const levels = () => noticesOf(player).filter(({ type }) => type === 'push_vip_level_up')
  const dollars = (amount: number) => amount / 0.0172
  expect(awardsOf(player).size).toBe(0)
  bet(player, dollars(99.99))
  expect([player.vipLevel, levels().length]).toEqual([0, 0])
  bet(player, dollars(5000))
  expect(player.vipLevel).toBe(3)
  expect(levels().map(({ data }) => data)).toEqual([{ level: 3 }, { level: 2 }, { level: 1 }])

  // At level 3 a deposit brings 13 points for 10 dollars: 100.01 becomes 130.013, cut to 130.
  deposit(player, dollars(100.01))
  const [code] = awardsOf(player).keys()
  const { experience } = accountOf(player)
  // The first use deletes the code, so the repeats add 0 points.
  redeem(player, [code!, code!])
  redeem(player, [code!])
  expect(accountOf(player).experience - experience).toBeCloseTo(130)
})

test('nobody rises above the highest level', () => {
  const player = addPlayer({ areaCurrency: 'USD', vipLevel: 0 })
  // One round more than there are levels to climb; at the top `missingIn` is 0.
  for (let i = 0; i < THRESHOLDS.length; i++) gain(player, missingIn(player))
  expect(levelIn(player)).toBe(THRESHOLDS.length - 1)
})
