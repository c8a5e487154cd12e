/*
 * Checks the pure calculations of a bonus: `extraValue` and `ratioOf` for one deposit, `bestRatio`
 * for a channel's preset amounts.
 */
import { expect, test } from 'vitest'
import { bestRatio, extraValue, type Offer, ratioOf, type Tier } from './bonus_terms'

const tier = (ratio: number, min = 0, max = 10000): Tier => ({ ratio, min, max })
const offer = (more: Partial<Offer>): Offer => ({
  taskType: 9,
  rewardType: 2,
  minDeposit: 0,
  bonusLimit: 100,
  tiers: [tier(10)],
  ...more,
})

// The limit is 100: 10 % of 1000 just fits, but 1001 would bring 100.1, so that tier drops out and
// 0 is left. "5" rather than "5.0" shows that `ratioOf` returned the channel's own text early,
// without formatting a sum.
test.each<[Partial<Offer>, number, number, string]>([
  [{}, 1000, 100, '15.0'],
  [{}, 1001, 0, '5.0'],
  [{ tiers: [tier(10, 50, 200)] }, 50, 5, '15.0'],
  [{ tiers: [tier(10, 50, 200)] }, 200, 20, '15.0'],
  [{ tiers: [tier(10, 50, 200)] }, 201, 0, '5.0'],
  [{ tiers: [tier(10), tier(2.5, 100)] }, 100, 2.5, '7.5'],
  [{ tiers: [tier(10), tier(50, 100)] }, 1000, 100, '15.0'],
  [{ minDeposit: 500 }, 499, 0, '5'],
  [{ taskType: 11, minDeposit: 500, tiers: [] }, 500, 100, '5.0'],
  [{ taskType: 11, minDeposit: 500, tiers: [] }, 499, 0, '5'],
  [{ rewardType: 1 }, 70, 71, '5'],
])('%o on %d gives %d, and the tile tells %s %%', (more, amount, extra, ratio) => {
  expect([extraValue(offer(more), amount), ratioOf(offer(more), '5', amount)]).toEqual([extra, ratio])
})

// Both amounts reach the 10 % tier in the first row. On a tie the later one wins, hence 2 + 10,
// not 5 + 10.
test.each<[Partial<Offer>, string, string]>([
  [{ bonusLimit: 1e6 }, '5', '12.0'],
  [{ bonusLimit: 1e6 }, '12', '12'],
  [{ tiers: [tier(10, 200)] }, '5', '12.0'],
  [{ rewardType: 1 }, '5', '5'],
  [{ tiers: [] }, '5', '5'],
])('%o beside a channel of %s %% promises %s %%', (more, own, best) => {
  const options = [
    { amount: '100', giveRatio: '5' },
    { amount: '0.5K', giveRatio: '2' },
  ]
  expect(bestRatio(offer(more), own, options)).toBe(best)
})
