/*
 * Checks the first and last day of all six periods: in midweek, at New Year, and just after a
 * change to summer time.
 */
import { afterEach, expect, test } from 'vitest'
import { yearMonthDay } from '@/common/dates/date_texts'
import { PERIODS } from './periods'

const home = process.env.TZ
afterEach(() => {
  if (home === undefined) delete process.env.TZ
  else process.env.TZ = home
})

// Going back 24 hours from 00:30 on 1 April 2024 would lead to 23:30 on 30 March, so yesterday has
// to be found by the calendar.
test.each([
  [
    '2026-12-23T12:00',
    ['12-22 12-22', '12-23 12-23', '12-21 12-27', '12-14 12-20', '12-01 12-23', '11-01 11-30'],
  ],
  [
    '2027-01-01T00:30',
    ['12-31 12-31', '01-01 01-01', '12-28 01-03', '12-21 12-27', '01-01 01-01', '12-01 12-31'],
  ],
  // Summer time began on the day before, which had only 23 hours.
  [
    '2024-04-01T00:30',
    ['03-31 03-31', '04-01 04-01', '04-01 04-07', '03-25 03-31', '04-01 04-01', '03-01 03-31'],
  ],
])('the periods at %s', (now, expected) => {
  // The times above name no zone, so they are read as Madrid's.
  process.env.TZ = 'Europe/Madrid'
  const days = PERIODS.map((period) => period.days(new Date(now)).map((day) => yearMonthDay(day).slice(5)))
  expect(days.map((period) => period.join(' '))).toEqual(expected)
})
