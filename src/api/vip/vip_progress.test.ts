/*
 * Checks the figures and texts on the VIP level cards for players below, at and above a card's
 * level. Each row passes one standing through the functions for the bar, the points and the hint,
 * which have to agree.
 */
import { expect, test } from 'vitest'
import { VipProgressLevelDetailVOList } from './vip_beans'
import {
  curretnLevelProgress,
  foramtValue,
  progressLevelCurrentExp,
  progressLevelNextExp,
  redeemableAt,
  toNextLevelExpirences,
} from './vip_progress'

const levels = ['0', '100', '1000', '50000'].map(
  (needWaterValue) => new VipProgressLevelDetailVOList({ needWaterValue }),
)

// At level 1 with 250.5 points, the bar is 250.5 / 1000 = 0.2505, and the missing 749.5 are
// written as 749. With 999.99 points only 0.01 is missing, which is raised to 1 so that the hint
// never asks for 0.
test.each<[level: number, experience: string, card: number, fill: number, figures: string, text: string]>([
  [1, '250.5', 0, 1, 'EXP 0 / 0', ''],
  [1, '250.5', 1, 0.2505, 'EXP 250 / 1000', 'Need 749 EXP more to V2'],
  [1, '250.5', 2, 0, '', 'Need 749 EXP more to V2'],
  [1, '999.99', 1, 0.99999, 'EXP 999 / 1000', 'Need 1 EXP more to V2'],
  [1, '1200', 1, 1, 'EXP 1200 / 1000', ''],
  [0, '0', 0, 0, 'EXP 0 / 100', 'Need 100 EXP more to V1'],
  [3, '99999', 3, 1, 'EXP 50.0K / 50.0K', 'Highest level achieved'],
  [3, '99999', 1, 1, 'EXP 100 / 100', ''],
])(
  'at level %i with %s points, card %i is filled to %d: "%s", "%s"',
  (level, experience, card, fill, figures, text) => {
    const standing = { levels, level, experience }
    expect(curretnLevelProgress(standing, card)).toBe(fill)
    expect(progressLevelCurrentExp(standing, card) + progressLevelNextExp(standing, card)).toBe(figures)
    expect(toNextLevelExpirences(standing, card)).toBe(text)
  },
)

test.each([
  ['9999.9', '9999'],
  ['10000', '10.0K'],
  ['12345', '12.3K'],
  ['1234567.89', '1.2M'],
])('%s is written "%s"', (value, text) => expect(foramtValue(value)).toBe(text))

test('awards count in whole points', () => {
  // Each award is cut before adding: 30 + 0 + 0 = 30, whereas cutting the sum 31.6 would give 31.
  const awards = ['30.9', '0.7', null].map((redeemExperience) => ({ redeemExperience }))
  const level = VipProgressLevelDetailVOList.fromJson({ vipProgressExperienceRewardVOList: awards })
  expect([redeemableAt(level), redeemableAt(undefined)]).toEqual([30, 0])
})
