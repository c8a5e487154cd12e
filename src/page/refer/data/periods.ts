/*
 * Turns a given day into the first and last day of each period that the player can choose. Periods
 * are picked by their place in the list, so its order matters.
 */
import { addDays } from '@/common/dates/date_texts'
import { RecordUtil } from '@/common/dates/record_util'
import type { TextKey } from '@/translation/message'

interface Period {
  title: TextKey
  days: (today: Date) => [begin: Date, end: Date]
}

/**
 * Date carries over what is out of range, and day 0 is the last day of the month before. In
 * January 2027, last month runs from month(today, -1, 1), 1 December 2026, to month(today, 0, 0),
 * 31 December.
 */
const month = (today: Date, months: number, day: number) =>
  new Date(today.getFullYear(), today.getMonth() + months, day)

export const PERIODS: readonly Period[] = [
  { title: 'referEarn_Yesterday', days: (today) => [addDays(today, -1), addDays(today, -1)] },
  { title: 'referEarn_Today', days: (today) => [today, today] },
  {
    title: 'referEarn_ThisWeek',
    // The end may lie after today, unlike that of this month.
    days: (today) => [RecordUtil.getWeekFirstDay(today), RecordUtil.getWeekLastDay(today)],
  },
  {
    title: 'referEarn_LastWeek',
    days: (today) => [RecordUtil.getLastWeekFirstDay(today), RecordUtil.getLastWeekLastDay(today)],
  },
  { title: 'referEarn_ThisMonth', days: (today) => [month(today, 0, 1), today] },
  { title: 'referEarn_LastMonth', days: (today) => [month(today, -1, 1), month(today, 0, 0)] },
]
