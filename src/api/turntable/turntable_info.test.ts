import { expect, test, vi } from 'vitest'
import { logger } from '@/kernel/logger'
import { TurntableInfo } from './turntable_info'
import { LotteryRecordsBean } from './turntable_records'

const info = (bonusAmount: string, freeRewardAmount: string) =>
  TurntableInfo.fromJson({ rewardCurrency: 'USD', bonusAmount, freeSpinRewardConfigVO: { freeRewardAmount } })

test.each([
  // Each row: the amount won and the target, then the expected shown amount, missing amount, progress, percentage and
  // remaining amount
  ['30', '100', '30', '70.00', 0.3, '30', '70.00'],
  ['33.333', '100', '33.333', '66.67', 0.3333, '33.33', '66.67'],
  ['99.99', '100.00', '99.99', '0.01', 0.9999, '99.99', '0.01'],
  ['0.7', '0.8', '0.7', '0.10', 0.875, '87.50', '0.10'],
  ['100', '100', '100', '0.00', 1, '100', '0.00'],
  ['100.00', '100', '100.00', '0.00', 1, '100', '0.00'],
  ['120', '100', '120', '0.00', 1, '120', '-20.00'],
  ['5', '0', '5', '0.00', 1, '0', '-5.00'],
  ['', '100', '0.00', '100.00', 0, '0', '100.00'],
  ['soon', '100', 'soon', '100.00', 0, '0', '100.00'],
])('won %j of %j', (won, target, ...shown) => {
  const wheel = info(won, target)
  const { myAmount, shortAmount, progress, bonusAmountRate, remainingAmount } = wheel
  expect([myAmount, shortAmount, progress, bonusAmountRate, remainingAmount]).toEqual(shown)
})

test('a new win changes only the shown amount at first', () => {
  const wheel = info('90.10', '100')
  wheel.getDiyData({ newAmount: '100' })
  expect([wheel.shortAmount, wheel.progress, wheel.showBonusAmount]).toEqual(['0.00', 1, '90.10'])
  wheel.getDiyData()
  expect(wheel.shortAmount).toBe('9.90')
})

test('a value of a wrong type is replaced by its default, but a wrong list fails', () => {
  const wheel = TurntableInfo.fromJson({
    rewardCurrency: 'USD',
    bonusAmount: 30,
    taskPushId: 9_007_199_254_740_993n,
    count: 2.5,
    remainingActivityTime: 90_500,
    freeSpinRewardConfigVO: {
      rewardConfigList: [
        { type: 1, amount: '1.00', maxAmount: '2.50' },
        { type: 2, amount: '5.50' },
        { type: 5, count: '3' },
        { type: 6, amount: 7 },
        { type: 7, amount: '1' },
      ],
    },
  })
  expect(wheel).toMatchObject({
    bonusAmount: '0.00',
    taskPushId: 9_007_199_254_740_993n,
    spinCount: 0,
    remainingSeconds: 90,
  })
  const labels = wheel.freeSpinRewardConfigVO.rewardConfigList.map(({ displayText }) => displayText)
  expect(labels).toEqual(['$1-2.5', '$5.5', 'Spin×3', '$0', ''])
  expect(() => TurntableInfo.fromJson({ freeSpinRewardConfigVO: { rewardConfigList: {} } })).toThrow('list')
})

test('the invented wins stay the same, and are slightly below the target', () => {
  vi.spyOn(logger, 'logd').mockImplementation(() => {})
  const wins = LotteryRecordsBean.getFakerDataList('100', 'php')
  expect(wins).toHaveLength(16)
  for (const { receiveAmount, createTime } of wins) {
    expect(receiveAmount).toMatch(/^[789]\d\.\d\d$/)
    const age = Date.now() - new Date(createTime!).getTime()
    expect(age).toBeLessThan(17 * 60_000)
  }
  expect(LotteryRecordsBean.getFakerDataList('5', 'usd')).toBe(wins)
})
