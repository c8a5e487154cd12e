/*
 * Tests the calendar's state without a page: the grid of days, the choice of a range and the steps
 * between months. The clock stands at 20 May 2025 in Cairo, whose missing midnight in April would
 * expose code that compares days by a fixed hour. Small helpers tap through the state and turn its
 * cells into short texts.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { yearMonthDay } from '../dates/date_texts'
import { CalendarViewState } from './calendar_view_state'

const home = process.env.TZ

beforeEach(() => {
  // In Cairo, 25 April 2025 begins at 01:00, because summer time starts at midnight.
  process.env.TZ = 'Africa/Cairo'
  vi.useFakeTimers({ now: new Date(2025, 4, 20, 15) })
})
afterEach(() => {
  vi.useRealTimers()
  // Assigning `undefined` would store the text "undefined", so a variable that wasn't set is
  // deleted.
  if (home === undefined) delete process.env.TZ
  else process.env.TZ = home
})

/**
 * Goes through the lists as a player does: years first, then months, then the days.
 */
const show = (state: CalendarViewState, year: number, month: number) => {
  state.chooseMonth()
  state.yearTap(year)
  state.monthTap(month)
}
/**
 * The days must lie in the shown month; the empty cells are passed over.
 */
const tap = (state: CalendarViewState, ...days: number[]) => {
  for (const day of days) state.dayTap(state.dayList.find((model) => model?.dateTime.getDate() === day)!)
}
const rangeOf = ({ startDate, endDate }: CalendarViewState) =>
  [startDate, endDate].map((date) => date && yearMonthDay(date).slice(5))
/** Draws the cells as letters: "s" for the start, "m" for the days between, "e" for the end, "x" for a single day. */
const marks = (state: CalendarViewState) =>
  state.dayList
    .map((day) =>
      !day ? ' ' : day.isStart ? 's' : day.isMiddle ? 'm' : day.isEnd ? 'e' : day.isSelect ? 'x' : '.',
    )
    .join('')

// The numbers are the empty cells before the 1st, the days and all cells. August 2025 needs 5 + 31
// = 36 cells, more than five weeks, so it gets 42.
it.each([
  ['begins on a Sunday', 2026, 2, 0, 28, 35],
  ['ends on a Saturday', 2025, 5, 4, 31, 35],
  ['runs over six weeks', 2025, 8, 5, 31, 42],
])('lays out a month that %s', (_, year, month, before, days, cells) => {
  const state = new CalendarViewState()
  show(state, year, month)
  expect(marks(state)).toBe(`${' '.repeat(before)}${'.'.repeat(days)}`.padEnd(cells))
})

// An earlier day or a third tap starts a new range, and the same day twice makes a range of one
// day. The 21st is after today, so that tap is ignored.
it.each([
  [[9], ['05-09', null]],
  [
    [9, 5],
    ['05-05', null],
  ],
  [
    [9, 9],
    ['05-09', '05-09'],
  ],
  [
    [9, 12],
    ['05-09', '05-12'],
  ],
  [
    [9, 12, 10],
    ['05-10', null],
  ],
  [
    [9, 21],
    ['05-09', null],
  ],
])('taps on %j choose %j', (days, range) => {
  const state = new CalendarViewState()
  tap(state, ...days)
  expect(rangeOf(state)).toEqual(range)
})

it('marks a range in each month that it touches', () => {
  // The times of day must be dropped, or no cell would equal the start or the end.
  const state = new CalendarViewState(new Date(2025, 2, 30, 18), new Date(2025, 3, 25, 9))
  state.deleteMonth()
  // April 2025 begins on a Tuesday, hence two empty cells. The range fills it up to the 25th.
  expect(marks(state).trimEnd()).toBe(`  ${'m'.repeat(24)}e.....`)
  state.deleteMonth()
  expect(marks(state).trimEnd()).toBe(`${' '.repeat(6)}${'.'.repeat(29)}sm`)
})

it('ends the range today, over an open list too', () => {
  const state = new CalendarViewState()
  tap(state, 3)
  state.chooseMonth()
  state.todayTap()
  expect([state.body, ...rangeOf(state)]).toEqual(['days', '05-03', '05-20'])
  // Without a start, today becomes both ends.
  state.reset()
  state.todayTap()
  expect(rangeOf(state)).toEqual(['05-20', '05-20'])
})

it('steps over the turn of the year, and offers months since September 2023', () => {
  const state = new CalendarViewState()
  show(state, 2025, 1)
  state.deleteMonth()
  expect([state.currentYear, state.currentMonth]).toEqual([2024, 12])
  state.addOneMonth()
  expect([state.currentYear, state.currentMonth]).toEqual([2025, 1])
  // The lists begin in September 2023, so that year offers only four months.
  state.yearTap(2023)
  expect([state.years, state.months]).toEqual([
    [2023, 2024, 2025],
    [9, 10, 11, 12],
  ])
})
