/*
 * Runs the date helpers in chosen time zones and at chosen moments. `standIn` sets the zone of the
 * process and a fake clock, and `afterEach` takes both back, so that a case does not affect the
 * next one. Local dates follow the zone of the phone, but records and "today" follow the server's
 * UTC+8; many cases therefore lie close to a midnight or a clock change. The last tests cover the
 * link to a bet and the clipboard.
 */
import { afterEach, describe, expect, it, vi } from 'vitest'
import { KxToastWidget } from '@/common/toasts/kx_toast_widget'
import { session } from '@/session/session'
import { setLocale } from '@/translation/message'
import { inLocalTime } from './date_texts'
import { KxTimeUtil } from './kx_time_util'
import { PersonalUtil } from './personal_util'
import { RecordUtil } from './record_util'
import { serverToday } from './server_days'
import { monthOfYear } from './time_words'

const MINUTE = 60_000
const HOUR = 60 * MINUTE
const DAY = 24 * HOUR

/**
 * Read while the module loads, before a test can change it.
 */
const home = process.env.TZ

afterEach(() => {
  vi.useRealTimers()
  // `process.env` stores texts only: assigning `undefined` would set the zone to "undefined", so
  // the variable has to be deleted.
  if (home === undefined) delete process.env.TZ
  else process.env.TZ = home
})

function standIn(zone: string, now = '2025-01-15T12:00') {
  // The zone must be set before `now` is parsed, because a `now` without a zone is read as local
  // time.
  process.env.TZ = zone
  vi.useFakeTimers({ now: new Date(now) })
}

it.each(['UTC', 'America/New_York', 'Asia/Kathmandu', 'Pacific/Kiritimati'])(
  'writes local dates in %s',
  (zone) => {
    standIn(zone)
    const date = new Date(2025, 2, 5, 14, 7, 9)
    const time = date.getTime()
    // The date is built from local parts, so it must read the same in each zone, although its
    // timestamp differs. `changeTimeString` converts a text with `Z` to local time, whereas
    // `StringDateTimeToShowDate` only rearranges it and stays on 5 March even in Kiritimati.
    expect([
      RecordUtil.timeToStartTimeStr(date),
      RecordUtil.timeToEndTimeStr(date),
      RecordUtil.timeToMMDDYY(date),
      RecordUtil.timeToMMDDYY(date, { needMinute: true }),
      RecordUtil.timeToMMDDYYYY(date),
      RecordUtil.timeStampToString(String(time)),
      RecordUtil.changeTimeString('2025-03-05'),
      RecordUtil.changeTimeString('2025-03-05 14:07:09.5'),
      RecordUtil.changeTimeString(date.toISOString()),
      RecordUtil.StringDateTimeToShowDate('2025-03-05T23:59:59Z'),
      PersonalUtil.formatDateToYYYYMMDD(date),
      PersonalUtil.formatTimestampToYYYYMMDD(time),
      PersonalUtil.formatDateYYMMDD(date),
      PersonalUtil.formatDateYYMMDDHHSS(time),
      PersonalUtil.formatDateYYMMDDatHHSS(time, { needAt: true }),
      PersonalUtil.formatTimestamp(time),
      PersonalUtil.formatTimestamp(new Date(2025, 11, 31, 0, 5).getTime()),
      KxTimeUtil.convertUTCTimestampToLocalString(time),
      KxTimeUtil.formatDateString('2025-03-05 14:07:09'),
    ]).toEqual([
      '2025-03-05 00:00:00',
      '2025-03-05 23:59:59',
      '03/05/25',
      '03/05/25 14:07',
      '03/05/2025',
      '03/05/25 14:07',
      '03/05/25 00:00',
      '03/05/25 14:07',
      '03/05/25 14:07',
      '03/05/2025',
      '2025-03-05',
      '2025-03-05',
      '25/03/05',
      '03/05/25 14:07',
      '03/05/25 at 14:07',
      'Mar 5, 2:07 PM',
      'Dec 31, 12:05 AM',
      '14:07:09 03/05/2025',
      '03/05 14:07',
    ])
  },
)

// 14:07 in UTC+8 is 06:07 in UTC, which makes 07:07 in Paris in winter and 08:07 in summer. In New
// York, the first hours of the server's year still belong to 31 December.
it.each([
  ['Asia/Manila', '2025-03-05 14:07:09', '03/05/25 14:07'],
  ['Europe/Paris', '2025-03-05 14:07:09', '03/05/25 07:07'],
  ['Europe/Paris', '2025-07-05 14:07:09', '07/05/25 08:07'],
  ['America/New_York', '2025-01-01 03:00:00', '12/31/24 14:00'],
  ['America/New_York', '2025-07-05 14:07:09', '07/05/25 02:07'],
  ['Asia/Kathmandu', '2025-03-05 14:07:09', '03/05/25 11:52'],
])('shows to a player in %s the record time %s as %s', (zone, recordTime, shown) => {
  standIn(zone)
  expect(RecordUtil.utcTimToLocal(recordTime)).toBe(shown)
  // The other route must lead to the same text: first convert the record to a local time, then
  // read that without a zone.
  expect(RecordUtil.changeTimeString(inLocalTime(recordTime))).toBe(shown)
})

describe('weeks from Monday to Sunday', () => {
  // Monday and Sunday of last week, then of this week. The time stays in the text, to show that
  // the hour is kept.
  const week = (date: Date) =>
    [
      RecordUtil.getLastWeekFirstDay(date),
      RecordUtil.getLastWeekLastDay(date),
      RecordUtil.getWeekFirstDay(date),
      RecordUtil.getWeekLastDay(date),
    ].map((day) => RecordUtil.timeToMMDDYY(day, { needMinute: true }).replaceAll('/25', ''))

  // `getDay()` is 0 on a Sunday, which counts as 7 here, so 9 March closes the week that began on
  // 3 March. In New York, going back 9 × 24 hours from 12 March 00:30 would end at 23:30 on 2
  // March; calendar days lead to 3 March 00:30.
  it.each([
    [
      'on a Wednesday',
      'UTC',
      '2025-03-05T14:07',
      ['02/24 14:07', '03/02 14:07', '03/03 14:07', '03/09 14:07'],
    ],
    ['on a Monday', 'UTC', '2025-03-03T00:00', ['02/24 00:00', '03/02 00:00', '03/03 00:00', '03/09 00:00']],
    ['on a Sunday', 'UTC', '2025-03-09T23:59', ['02/24 23:59', '03/02 23:59', '03/03 23:59', '03/09 23:59']],
    [
      'after the clocks went forward',
      'America/New_York',
      '2025-03-12T00:30',
      ['03/03 00:30', '03/09 00:30', '03/10 00:30', '03/16 00:30'],
    ],
    [
      'after the clocks went back',
      'America/New_York',
      '2025-11-05T23:30',
      ['10/27 23:30', '11/02 23:30', '11/03 23:30', '11/09 23:30'],
    ],
  ])('%s', (_, zone, now, days) => {
    standIn(zone, now)
    expect(week(new Date())).toEqual(days)
  })
})

// At 15:59Z it is 23:59 for the server, and at 16:00Z its next day has begun, although Honolulu is
// still at 06:00 on 28 February. "2025-3-1" must count as the same day as "2025-03-01".
it.each([
  ['UTC', '2025-02-28T15:59Z', ['2025-02-28', '2025-3-1', '2025-03-02']],
  ['Pacific/Honolulu', '2025-02-28T16:00Z', ['2025-03-01', '2025-03-02', '2025-03-03']],
  ['Pacific/Auckland', '2025-03-08T12:00Z', ['2025-03-08', '2025-03-09', '2025-03-10']],
  // In Chile, 7 September begins at 01:00, because summer time starts at midnight.
  ['America/Santiago', '2025-09-06T12:00Z', ['2025-09-06', '2025-09-07', '2025-09-08']],
  ['America/Santiago', '2025-09-07T12:00Z', ['2025-09-07', '2025-09-08', '2025-09-09']],
])('tells the server’s today, tomorrow and later apart in %s at %s', (zone, now, days) => {
  standIn(zone, now)
  expect(RecordUtil.timeToStartTimeStr(serverToday())).toBe(`${days[0]} 00:00:00`)
  // The days are compared as padded texts, whose alphabetical order is that of time. A day that
  // begins at 01:00 therefore compares like any other.
  expect(days.map(PersonalUtil.isDateTodayOrTomorrow)).toEqual([true, true, false])
  expect(days.map(PersonalUtil.isDateAfterOrEqualTomorrow)).toEqual([false, true, true])
  expect(days.map(PersonalUtil.isDateAfterTomorrow)).toEqual([false, false, true])
})

it('reads days leniently and times strictly', () => {
  standIn('UTC')
  const today = '2025-01-15'
  // Days up to 31 are accepted in each month, and `Date` carries the surplus over: 31 February
  // becomes 3 March. Month 13, day 0 and a year of two digits count as today.
  const days = ['2025-3-5', '2025-02-31', '25-03-05', '2025-13-01', '2025-03-00', '2025-03-05-1', '']
  expect(
    days.map((text) => PersonalUtil.formatDateToYYYYMMDD(PersonalUtil.parseYYYYMMDDDateString(text))),
  ).toEqual(['2025-03-05', '2025-03-03', today, today, today, today, today])
  // This method cuts the text at fixed places, so a month with one digit does not fit, and today's
  // date is written instead.
  expect(['2025-03-05', '2025-3-05'].map(PersonalUtil.convertToMMDDYYYYFormat)).toEqual([
    '03 05 2025',
    '01 15 2025',
  ])

  expect(RecordUtil.StringDateTimeToShowDate('soon')).toBe('soon')
  // These three leave an empty text empty and throw on one they cannot read. `formatDateString`
  // throws on both.
  for (const read of [RecordUtil.changeTimeString, RecordUtil.timeStampToString, RecordUtil.utcTimToLocal]) {
    expect(read('')).toBe('')
    expect(() => read('soon')).toThrow(SyntaxError)
  }
  expect(() => KxTimeUtil.formatDateString('')).toThrow(SyntaxError)
})

it('tells how long ago something was', () => {
  standIn('UTC')
  const sessions = [
    29_999,
    30_000,
    MINUTE,
    2 * MINUTE,
    HOUR,
    23 * HOUR,
    DAY,
    30 * DAY - 1,
    30 * DAY,
    60 * DAY,
  ]
  // A month is 30 days here, so one millisecond less still reads "29 days ago". The smaller
  // timestamp comes first, which is fine because only the distance counts.
  expect(sessions.map((age) => PersonalUtil.getTimeDifference(0, age))).toEqual([
    'a few seconds ago',
    '30 seconds ago',
    '1 minute ago',
    '2 minutes ago',
    '1 hour ago',
    '23 hours ago',
    '1 day ago',
    '29 days ago',
    '1 month ago',
    '2 months ago',
  ])
  // The first notice lies an hour in the future and reads like one that has just arrived. Unlike
  // above, seconds are not counted between 30 and 60.
  const notices = [-HOUR, MINUTE - 1, 5 * MINUTE, HOUR, DAY - 1, DAY]
  expect(notices.map((age) => new KxTimeUtil(new Date(Date.now() - age)).calculateDifference())).toEqual([
    'a few seconds ago',
    'a few seconds ago',
    '5 minutes ago',
    '1 hour ago',
    '23 hours ago',
    '1 day ago',
  ])
})

// Arabic has forms of its own for one and two, without digits. For Khmer, `formatTimestamp` joins
// the parts itself, so there is no comma.
it.each([
  ['es', ['hace 1 minuto', 'hace 2 horas'], 'Enero 2027', '15 ene, 12:00'],
  ['ar', ['قبل دقيقة واحدة', 'قبل ساعتين'], 'يناير 2027', '15 يناير، 12:00 م'],
  ['km', ['1 នាទីមុន', '2 ម៉ោងមុន'], 'មករា 2027', '15 មករា 12:00'],
])('speaks of times in %s', async (language, ages, month, moment) => {
  standIn('UTC')
  await setLocale(language, '')
  expect([MINUTE, 2 * HOUR].map((age) => PersonalUtil.getTimeDifference(0, age))).toEqual(ages)
  expect(monthOfYear(1, 2027)).toBe(month)
  expect(PersonalUtil.formatTimestamp(Date.now())).toBe(moment)
  await setLocale('en', '')
})

it('links to a bet', () => {
  session.site.showDomain = 'https://kelvo.test'
  // Types 1 and 2 are written as words; another number goes into the link as it is.
  expect([1, 2, 3].map((gameType) => PersonalUtil.betShareLink({ gameType, orderNo: 'A123' }))).toEqual([
    'https://kelvo.test?gameNo=casino:A123',
    'https://kelvo.test?gameNo=sport:A123',
    'https://kelvo.test?gameNo=3:A123',
  ])
})

it('says "copied" only when the text is on the clipboard', async () => {
  const writeText = vi.fn<(text: string) => Promise<void>>()
  vi.stubGlobal('navigator', { clipboard: { writeText } })
  const success = vi.spyOn(KxToastWidget, 'showSuccess').mockImplementation(() => {})
  const error = vi.spyOn(KxToastWidget, 'showError').mockImplementation(() => {})
  vi.spyOn(console, 'error').mockImplementation(() => {})

  // Only the first call is rejected. The second returns `undefined`, and since nothing is thrown,
  // it counts as copied.
  writeText.mockRejectedValueOnce(new Error('denied'))
  await RecordUtil.copyTap('KV-1')
  expect([success, error].map((toast) => toast.mock.calls.length)).toEqual([0, 1])

  await RecordUtil.copyTap('KV-1')
  expect(writeText).toHaveBeenLastCalledWith('KV-1')
  expect(success).toHaveBeenCalledWith('common_copied')
})
