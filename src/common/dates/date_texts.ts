export const padded = (part: number) => String(part).padStart(2, '0')

/** "03/31/25" */
export const monthDayYear = (date: Date) =>
  `${padded(date.getMonth() + 1)}/${padded(date.getDate())}/${padded(date.getFullYear() % 100)}`

/** "14:07" */
export const hourMinute = (date: Date) => `${padded(date.getHours())}:${padded(date.getMinutes())}`

/** "2025-03-31" */
export const yearMonthDay = (date: Date) =>
  `${date.getFullYear()}-${padded(date.getMonth() + 1)}-${padded(date.getDate())}`

/** Turns "2025-03-31", with or without a time, into "03.31". Other texts stay unchanged. */
export const monthDay = (text: string) => text.replace(/^\d{4}-(\d\d)-(\d\d).*$/, '$1.$2')

/** Returns the same time of day `days` calendar days later, even if summer time begins or ends in between. */
export function addDays(date: Date, days: number): Date {
  const moved = new Date(date)
  moved.setDate(moved.getDate() + days)
  return moved
}

/** Matches "2025-03-05", with or without a time, which may have fractions of a second and a time zone. */
export const ISO_DATE = /^(\d{4})-(\d\d)-(\d\d)(?:[ T]\d\d:\d\d(?::\d\d(?:\.\d+)?)?(?:Z|[+-]\d\d:?\d\d)?)?$/i

/** How the server writes times: "2025-03-05 14:07:09", always in UTC+8. */
export const RECORD_TIME = /^(\d{4})-(\d\d)-(\d\d) (\d\d):(\d\d):(\d\d)$/

/** Parses a date. If the text has no time zone, it is read as local time; `Date` would read "2025-03-31" as UTC. */
export const readIsoDate = (text: string) =>
  read(text, ISO_DATE, text.length === 10 ? `${text}T00:00` : text.replace(' ', 'T'))

export const readRecordTime = (text: string) => read(text, RECORD_TIME, `${text.replace(' ', 'T')}+08:00`)
/** Converts the time of a record to milliseconds. `null` becomes 0. */
export const recordMoment = (text: string | null) => (text === null ? 0 : readRecordTime(text).getTime())

/** Writes a time in milliseconds as the server does: "2025-03-05 14:07:09", in UTC+8. */
export const recordTime = (time: number) =>
  new Date(time + 8 * 3_600_000).toISOString().slice(0, 19).replace('T', ' ')

/** Converts a time from the server to local time. Other texts stay unchanged. */
export function inLocalTime(text: string) {
  const date = new Date(RECORD_TIME.test(text) ? `${text.replace(' ', 'T')}+08:00` : Number.NaN)
  if (Number.isNaN(date.getTime())) return text
  return `${yearMonthDay(date)} ${hourMinute(date)}:${padded(date.getSeconds())}`
}

function read(text: string, pattern: RegExp, iso: string): Date {
  const date = new Date(pattern.test(text) ? iso : Number.NaN)
  if (Number.isNaN(date.getTime())) throw new SyntaxError(`"${text}" is no date`)
  return date
}
