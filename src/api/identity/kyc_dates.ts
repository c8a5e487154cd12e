import { padded } from '@/common/dates/date_texts'

type DateParts = [day: string, month: string, year: string]

const [ISO, DAY_FIRST, SHOWN] = [
  /^(\d{4})-(\d\d?)-(\d\d?)(?:[ T].*)?$/,
  /^(\d\d?)-(\d\d?)-(\d{4})$/,
  /^(\d\d?)\/(\d\d?)\/(\d{4})$/,
]

/**
 * Splits a date of an identity form into its parts. Newer forms send "1990-12-31", older ones "31-12-1990", and
 * stored drafts may contain "12/31/1990".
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

/** The date's midnight in local time; `undefined` if the text is no valid date. */
export function dayOf(text: string): Date | undefined {
  const [day, month, year] = calendarDay(text) ?? []
  return day ? new Date(Number(year), Number(month) - 1, Number(day)) : undefined
}

/** The date as the forms show it, "12/31/1990"; empty if the text is no valid date. */
export function shownDate(text: string | null): string {
  const [day, month, year] = calendarDay(text ?? '') ?? []
  return day ? `${month}/${day}/${year}` : ''
}

/** Converts a date as the forms show it, "12/31/1990", to "1990-12-31", as the server expects it. */
export function convertDate(shown: string): string {
  const parts = calendarDay(shown)
  // Error messages are logged. So this one doesn't contain the date, which is personal data.
  if (!parts) throw new SyntaxError('This is no date')
  return [...parts].reverse().join('-')
}

/** Converts a date as the forms show it to "31-12-1990". Older forms send the date of birth this way. */
export const dayFirst = (shown: string) => convertDate(shown).split('-').reverse().join('-')
