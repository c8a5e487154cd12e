/*
 * Tests which days a list of records covers, and which times it requests for them. Time zone and
 * clock are set by hand, so a day can end in the middle of a test.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { computed } from 'vue'
import { ShownDays } from './shown_days'

const home = process.env.TZ
afterEach(() => {
  vi.useRealTimers()
  if (home === undefined) delete process.env.TZ
  else process.env.TZ = home
})

// At the set time it is still 20:00 on 4 March in Mexico City. That day begins at 06:00 UTC, which
// the rows show as 14:00, eight hours ahead of UTC.
test.each([
  ['America/Mexico_City', '03/04/2026', ['2026-03-04 14:00:00', '2026-03-05 13:59:59']],
  ['Asia/Manila', '03/05/2026', ['2026-03-05 00:00:00', '2026-03-05 23:59:59']],
  ['Pacific/Auckland', '03/05/2026', ['2026-03-04 19:00:00', '2026-03-05 18:59:59']],
])('a day in %s is the one of its clock, which the rows show', (zone, day, times) => {
  process.env.TZ = zone
  vi.useFakeTimers({ now: new Date('2026-03-05T02:00Z') })
  const today = new ShownDays()
  expect([today.text, today.timesOf(1)]).toEqual([`${day} - ${day}`, times])
})

test('a list that stays open over night shows the new day; chosen days stay', () => {
  // This is 23:30 by the server's days, half an hour before the new year.
  vi.useFakeTimers({ now: new Date('2026-12-31T15:30Z') })
  const last = new ShownDays(14, 'server')
  const chosen = new ShownDays({ startDate: last.startDate, endDate: last.endDate }, 'server')
  expect([last.text, last.timesOf(1)]).toEqual([
    '12/17/2026 - 12/31/2026',
    ['2026-12-17 00:00:00', '2026-12-31 23:59:59'],
  ])

  vi.setSystemTime(new Date('2026-12-31T16:00Z'))
  // After midnight, page 2 still covers the same days as before. Only a reload of page 1 adds the new day.
  expect(last.timesOf(2)[1]).toBe('2026-12-31 23:59:59')
  expect(last.timesOf(1)[1]).toBe('2027-01-01 23:59:59')
  expect([last, chosen].map(({ text }) => text)).toEqual([
    '12/18/2026 - 01/01/2027',
    '12/17/2026 - 12/31/2026',
  ])
})

test('asking again on the same day makes no new list', () => {
  const days = new ShownDays(14)
  // Each new computation makes a new object, so the same object proves that `timesOf(1)` triggered
  // none.
  const list = computed(() => ({ of: days.text }))
  const first = list.value
  days.timesOf(1)
  expect(list.value).toBe(first)
})
