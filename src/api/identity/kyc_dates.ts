import { padded } from '@/common/dates/date_texts'

/** Day, month and year, as they were written. */
type DateParts = [day: string, month: string, year: string]

const [ISO, DAY_FIRST, SHOWN] = [
  /^(\d{4})-(\d\d?)-(\d\d?)(?:[ T].*)?$/,
  /^(\d\d?)-(\d\d?)-(\d{4})$/,
  /^(\d\d?)\/(\d\d?)\/(\d{4})$/,
]

/**
 * Takes a date of an identity form apart. The newer forms send "1990-11-05", the older ones "05-11-1990", and both read
 * what the other has sent; drafts hold "11/05/1990".
 */
export function datePartsOf(text: string): DateParts | null {
  const [, year, month, day] = ISO.exec(text) ?? []
  if (year) return [day!, month!, year]
  const [, first, second, last] = DAY_FIRST.exec(text) ?? []
  if (last) return [first!, second!, last]
  const [, shownMonth, shownDay, shownYear] = SHOWN.exec(text) ?? []
  return shownYear ? [shownDay!, shownMonth!, shownYear] : null
}

function calendarDay(text: string): DateParts | null {
  const parts = datePartsOf(text)
  if (!parts) return null
  const [day, month, year] = parts.map(Number) as [number, number, number]
  const exists = month >= 1 && month <= 12 && day >= 1 && day <= new Date(year, month, 0).getDate()
  return exists ? [padded(day), padded(month), parts[2]] : null
}

/** The local midnight at which the day begins; nothing for what is no date. */
export function dayOf(text: string): Date | undefined {
  const [day, month, year] = calendarDay(text) ?? []
  return day ? new Date(Number(year), Number(month) - 1, Number(day)) : undefined
}

/** "11/05/1990", as the newer forms show it; the empty text for what is no date. */
export function shownDate(text: string | null): string {
  const [day, month, year] = calendarDay(text ?? '') ?? []
  return day ? `${month}/${day}/${year}` : ''
}

/** "1990-11-05", as the newer forms send it. */
export function convertDate(shown: string): string {
  const parts = calendarDay(shown)
  // Without the text, which would reach the log.
  if (!parts) throw new SyntaxError('This is no date')
  return [...parts].reverse().join('-')
}

/** "05-11-1990", as the older forms send it. */
export const dayFirst = (shown: string) => convertDate(shown).split('-').reverse().join('-')
