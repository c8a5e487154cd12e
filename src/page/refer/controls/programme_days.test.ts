/*
 * Checks that the programme's day is the server's, whatever the time zone of the device.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { RecordUtil } from '@/common/dates/record_util'
import { programmeToday, timesOf } from './programme_days'

const home = process.env.TZ
// The zone applies to the whole process. A variable that was missing is deleted, because assigning
// undefined would store the text "undefined".
afterEach(() => {
  vi.useRealTimers()
  if (home === undefined) delete process.env.TZ
  else process.env.TZ = home
})

// At 15:30Z it is already 00:30 on 1 January in Tokyo, but the programme still counts 31 December.
test.each([
  ['UTC', '2026-12-31T17:40Z', '2027-01-01'],
  ['America/New_York', '2026-12-31T15:59Z', '2026-12-31'],
  ['Asia/Tokyo', '2026-12-31T15:30Z', '2026-12-31'],
  // It has no midnight there.
  ['America/Santiago', '2025-09-07T00:30Z', '2025-09-07'],
])('in %s at %s the programme has one day, %s', (zone, now, day) => {
  process.env.TZ = zone
  vi.useFakeTimers({ now: new Date(now) })
  const today = programmeToday()
  expect(timesOf(today, today)).toEqual([`${day} 00:00:00`, `${day} 23:59:59`])
  expect(RecordUtil.timeToMMDDYYYY(today)).toBe(day.replace(/(\d+)-(\d+)-(\d+)/, '$2/$3/$1'))
})
