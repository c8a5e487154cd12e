import { serverNow } from '@/kernel/server_time'
import { hourMinute, padded, readIsoDate } from './date_texts'

const SECOND = 1000
const MINUTE = 60 * SECOND
const HOUR = 60 * MINUTE
const DAY = 24 * HOUR

/** For each part, its length in milliseconds, and how many of it make one of the next larger part. */
const PARTS = {
  days: [DAY, Infinity],
  hours: [HOUR, 24],
  minute: [MINUTE, 60],
  seconds: [SECOND, 60],
} as const

export type JackpotTimeDownType = keyof typeof PARTS

/** One part of a remaining time, such as its minutes, with at least two digits. */
export function formatDuration(milliseconds: number, type: JackpotTimeDownType) {
  const [length, count] = PARTS[type]
  return padded(Math.trunc(Math.max(0, milliseconds) / length) % count)
}

/** The remaining time of a countdown: "23:59:59", or "01d 23:59:59". */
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
  /** Turns "2025-03-31T07:08:09" into "03/31/2025 07:08". A text that is no date becomes "". */
  static changeTimeStringMinute(text: string) {
    try {
      const date = readIsoDate(text)
      return `${monthDayFullYear(date)} ${hourMinute(date)}`
    } catch {
      return ''
    }
  }

  /** Turns a time in milliseconds into "03/31/2025 07:08:09". */
  static changeTimeString(time: number) {
    const date = new Date(time)
    return `${monthDayFullYear(date)} ${hourMinute(date)}:${padded(date.getSeconds())}`
  }
}
