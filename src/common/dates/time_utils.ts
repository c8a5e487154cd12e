import { serverNow } from '@/kernel/server_time'
import { hourMinute, padded, readIsoDate } from './date_texts'

const SECOND = 1000
const MINUTE = 60 * SECOND
const HOUR = 60 * MINUTE
const DAY = 24 * HOUR

/** The length of each part, and how many of them make the next larger one. */
const PARTS = {
  days: [DAY, Infinity],
  hours: [HOUR, 24],
  minute: [MINUTE, 60],
  seconds: [SECOND, 60],
} as const

export type JackpotTimeDownType = keyof typeof PARTS

/** One part of what is left of a countdown, in two digits or more. */
export function formatDuration(milliseconds: number, type: JackpotTimeDownType) {
  const [length, count] = PARTS[type]
  return padded(Math.trunc(Math.max(0, milliseconds) / length) % count)
}

/** What is left of a countdown: "23:59:59", or "01d 23:59:59". */
export function remainingText(milliseconds: number) {
  const [days, ...clock] = (Object.keys(PARTS) as JackpotTimeDownType[]).map((part) =>
    formatDuration(milliseconds, part),
  )
  return (days === '00' ? '' : `${days}d `) + clock.join(':')
}

export const isShowBtn = (time: number) => serverNow() < time

export const isInLastHour = (time: number) => serverNow() > time - HOUR && serverNow() < time

export const isExpired = (first: number, second: number) => Math.max(first, second) < serverNow()

const monthDayFullYear = (date: Date) =>
  [date.getMonth() + 1, date.getDate(), date.getFullYear()].map(padded).join('/')

export class TimeFormatUtils {
  /** "2025-03-05T07:08:09" as "03/05/2025 07:08"; "" for what is no date. */
  static changeTimeStringMinute(text: string) {
    try {
      const date = readIsoDate(text)
      return `${monthDayFullYear(date)} ${hourMinute(date)}`
    } catch {
      return ''
    }
  }

  /** A moment in milliseconds as "03/05/2025 07:08:09". */
  static changeTimeString(time: number) {
    const date = new Date(time)
    return `${monthDayFullYear(date)} ${hourMinute(date)}:${padded(date.getSeconds())}`
  }
}
