export const padded = (part: number) => String(part).padStart(2, '0')

/** "03/05/25" */
export const monthDayYear = (date: Date) =>
  `${padded(date.getMonth() + 1)}/${padded(date.getDate())}/${padded(date.getFullYear() % 100)}`

/** "14:07" */
export const hourMinute = (date: Date) => `${padded(date.getHours())}:${padded(date.getMinutes())}`

/** "2025-03-05" */
export const yearMonthDay = (date: Date) =>
  `${date.getFullYear()}-${padded(date.getMonth() + 1)}-${padded(date.getDate())}`

/** "2025-03-05", perhaps with a time, as "03.05"; any other text stays as it is. */
export const monthDay = (text: string) => text.replace(/^\d{4}-(\d\d)-(\d\d).*$/, '$1.$2')

/** The same time of day so many calendar days later, also when the clocks change in between. */
export function addDays(date: Date, days: number): Date {
  const moved = new Date(date)
  moved.setDate(moved.getDate() + days)
  return moved
}

/** A date, alone or with its time, which may carry a fraction and a zone. */
export const ISO_DATE = /^(\d{4})-(\d\d)-(\d\d)(?:[ T]\d\d:\d\d(?::\d\d(?:\.\d+)?)?(?:Z|[+-]\d\d:?\d\d)?)?$/i

/** The server's records: "2025-03-05 14:07:09", as the clock stood at UTC+8. */
export const RECORD_TIME = /^(\d{4})-(\d\d)-(\d\d) (\d\d):(\d\d):(\d\d)$/

/** Without a zone it is local time. So is a date alone, which `Date` by itself takes for UTC. */
export const readIsoDate = (text: string) =>
  read(text, ISO_DATE, text.length === 10 ? `${text}T00:00` : text.replace(' ', 'T'))

export const readRecordTime = (text: string) => read(text, RECORD_TIME, `${text.replace(' ', 'T')}+08:00`)
/** In milliseconds, for comparing; 0 for a record without a time. */
export const recordMoment = (text: string | null) => (text === null ? 0 : readRecordTime(text).getTime())

/** How the server writes a moment. */
export const recordTime = (time: number) =>
  new Date(time + 8 * 3_600_000).toISOString().slice(0, 19).replace('T', ' ')

/** A record time as this phone's clock stood then; any other text stays as it is. */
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
