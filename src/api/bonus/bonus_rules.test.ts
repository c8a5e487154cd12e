/*
 * Feeds small server records to the bonus rules and compares the results with values worked out by
 * hand. Most records go through `fromJson`, so reading and calculating are tested together;
 * cashback rows are built directly. The countdown test also controls the clock, because the time
 * left depends on when a task arrived.
 */
import { expect, test, vi } from 'vitest'
import { BonusCashbackDetail, BonusTaskBean } from './bonus_beans'
import { BonusDetailBean } from './bonus_detail_bean'
import { cashbackTable } from './cashback_table'
import { BonusDepositDataBean } from './deposit_bonus_beans'
import { amountOf, hasCard, secondsLeft, statusOf, turnoverDone } from './task_rules'

const task = (values: object, config: object = {}) =>
  BonusTaskBean.fromJson({ rewardConfig: JSON.stringify(config), ...values })
/**
 * 20.9 is cut to 20 before the elapsed time is subtracted, and -30 ends up as 0.
 */
const times = { startExpireTime: 10, endExpireTime: 20.9, rewardEndExpireTime: -30 }

test.each<[ReturnType<typeof task>, status: number, seconds: number]>([
  [task(times), 1, 10],
  [task({ ...times, status: 2 }), 2, 20],
  [task({ ...times, status: 3 }), 3, 0],
  [task({ status: 2 }), 2, 0],
  [task({ ...times, taskType: 9, status: 3 }, { asOfExpireTime: 40 }), 1, 0],
  [task({ ...times, taskType: 9 }, { asOfExpireTime: 40, status: 2 }), 2, 40],
])('a task counts down to its next change %#', (one, status, seconds) => {
  // The tasks are built before the test runs, so the clock starts at the task's own arrival.
  // Otherwise the time in between would shorten the countdown.
  vi.useFakeTimers({ now: one.arrived })
  // 100 ms after loading, the countdown still shows the full number of seconds, because it is rounded up.
  vi.advanceTimersByTime(100)
  expect([statusOf(one), Math.ceil(secondsLeft(one))]).toEqual([status, seconds])
  vi.advanceTimersByTime(4900)
  expect(secondsLeft(one)).toBe(Math.max(0, seconds - 5))
  vi.useRealTimers()
})

test.each<[taskType: number, config: object, amount: unknown]>([
  [1, { bonus: 150 }, 150],
  [7, {}, 0],
  [8, { maxBonus: 30, maxRatio: '10' }, 30],
  [10, { bonusAmount: 50 }, '50'],
  [11, { freeBonus: 120 }, 120],
  [12, { bonusAmount: '' }, 0],
])('a claim of kind %i with %o pays %s', (taskType, config, amount) => {
  // `toBe` compares types too: `bonusAmount` is read as text, so 50 becomes '50', but an empty
  // text falls back to the number 0.
  expect(amountOf(task({ taskType }, config))).toBe(amount)
})

test('kinds without a card, unreadable rules and impossible shares do no harm', () => {
  expect([1, 2, 5, 6, 93, 99, null].filter((taskType) => hasCard({ taskType }))).toEqual([1, 93])
  for (const rewardConfig of ['no JSON', '[]', '{"bonus":"5"}'])
    expect(BonusTaskBean.fromJson({ rewardConfig }).config).toBeNull()
  // Without required bets the share is 0, even if 5 were made. 1000 of 5000 gives 0.2, and 9 of 5
  // is capped at 1.
  const shares = [
    [0, 0],
    [5, 0],
    [1000, 5000],
    [9, 5],
  ].map(([codingAmount, waterAmount]) =>
    turnoverDone({ codingAmount: codingAmount!, waterAmount: waterAmount! }),
  )
  expect(shares).toEqual([0, 0, 0.2, 1])
})

test('an offer that cannot be read is left out, not the whole list', () => {
  vi.spyOn(console, 'error').mockImplementation(() => {})
  const tiers = [{ bonusRatio: 50, minRechargeAmount: 100 }]
  const config = JSON.stringify({ rewardType: 2, firstChargeRebateConfigList: tiers })
  // The second offer fails because its `rewardType` is a text, the third because 'x' is no id. The
  // empty one stays: its fields may be missing, so its `taskId` is null.
  const offers = [
    { taskId: 1, rewardConfig: config },
    { rewardConfig: '{"rewardType":"2"}' },
    { taskId: 'x' },
    {},
  ]
  const { detailList } = BonusDepositDataBean.fromJson({ detailList: offers })
  expect(detailList.map(({ taskId }) => taskId)).toEqual([1, null])
  expect(detailList[0]!.rules.firstChargeRebateConfigList).toMatchObject(tiers)
})

test('a cashback table has seven rows at least, cuts amounts and adds them up exactly', () => {
  const row = (cashBack: string | null, currency = 'php') =>
    new BonusCashbackDetail({ gameTypeName: 'Slots', turnover: '1234.567', ratio: '0.5', cashBack, currency })
  const { rows, totalText } = cashbackTable([row('0.1'), row('0.2'), row('x'), row(null)])
  // 'x' and null count as zero and show a dash. Three empty rows then fill the four up to seven.
  expect(rows.map(([, , , cashback]) => cashback)).toEqual(['₱0.10', '₱0.20', '-', '-', '', '', ''])
  expect([rows[0], totalText]).toEqual([['Slots', '₱1,234.56', '0.5%', '₱0.10'], '₱0.30'])
  expect(cashbackTable([row('0')]).totalText).toBe('-')
  expect(cashbackTable([])).toEqual({ rows: [], totalText: '' })
})

test.each<[record: object, name: string]>([
  [{ taskType: 1, vipLevel: 3, taskName: 'Gift' }, 'VIP 3 Bonus'],
  [{ taskType: 1, taskName: 'Gift' }, 'Gift'],
  [
    { taskType: 7, createTime: '2026-03-06 00:10:00', rebateCashDate: '2026-03-05 12:00:00' },
    '03.05 Cashback',
  ],
  [{ taskType: 98 }, ' Bonus'],
  [{ taskType: 12 }, ''],
])('the record %o is called "%s"', (record, name) => {
  // A VIP level takes precedence over the task's name, and cashback is named after
  // `rebateCashDate`, not after the day the record was created.
  expect(BonusDetailBean.fromJson(record).getShowTaskName()).toBe(name)
})
