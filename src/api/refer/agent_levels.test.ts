/*
 * Checks how referral levels become pages, progress and rates. The functions are pure, and the
 * three levels below serve both the progress and the commission checks. Unreadable and missing
 * values are mixed in, because they must end as 0 and not as NaN.
 */
import { expect, test } from 'vitest'
import { BonusConfigModel, Level, RebateList } from './agent_beans'
import { agentProgress, commissionAt, depositRatioAt, pageOfLevel } from './agent_levels'

const levels = ['0', '15000', 'x'].map(
  (allSubBetAmount, i) => new Level({ allSubBetAmount, level: i + 1, maxRatio: `${30 + i}.9` }),
)

test.each<[page: number, bets: string | null, share: number]>([
  [0, '3750.00', 0.25],
  [0, '99999', 1],
  [0, null, 0],
  [1, '0.5', 0.5],
  [2, '0', 0],
])('on page %i, teams that bet %s are %d of the way', (page, bets, share) => {
  // A page is measured against the next level: 3750 / 15000 is 0.25. On page 1 the next
  // requirement is unreadable and the divisor becomes 1, so 0.5 stays 0.5.
  expect(agentProgress(levels, page, bets)).toBe(share)
})

test('an unknown level shows the first or the last page, and earns nothing', () => {
  expect([null, 0, 2, 9].map((level) => pageOfLevel(level, 3))).toEqual([0, 0, 1, 2])
  expect(pageOfLevel(4, 0)).toBe(0)
  // Commission is cut, not rounded: "31.9" gives "31".
  expect([agentProgress([], 0, '5'), commissionAt(levels, 2), commissionAt(levels, 9)]).toEqual([
    0,
    '31',
    '0',
  ])
})

test('rates are read and written as the server writes them', () => {
  const configs = ['5', '2.5', 'x'].map((ratio, i) => BonusConfigModel.fromJson({ level: i + 1, ratio }))
  expect(JSON.parse(JSON.stringify(configs)).map(({ ratio }: { ratio: string }) => ratio)).toEqual([
    '5.0',
    '2.5',
    null,
  ])
  expect([1, 2, 3, 4].map((level) => depositRatioAt(configs, level))).toEqual([5, 2.5, 0, 0])
  const rates = new RebateList({
    subRatio: '12.5',
    otherRatio: '30.00',
    threeRatio: '0.125',
    fourRatio: 'abc',
  })
  expect([
    rates.getSubRatioString(),
    rates.getOtherRatioString(),
    rates.getThreeRatioString(),
    rates.getFourRatioString(),
  ]).toEqual(['12.50', '30', '0.13', '0'])
})
