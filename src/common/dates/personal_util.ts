import { session } from '@/session/session'
import { locale, tr } from '@/translation/message'
import { addDays, hourMinute, monthDayYear, yearMonthDay } from './date_texts'
import { serverToday } from './server_days'
import { ageText, agoText, monthName } from './time_words'

const MONTH = 30 * 24 * 3_600_000

const today = () => yearMonthDay(serverToday())
const tomorrow = () => yearMonthDay(addDays(serverToday(), 1))
const dayOf = (text: string) => yearMonthDay(PersonalUtil.parseYYYYMMDDDateString(text))

/** Dates and texts for the player's profile. Timestamps become local time, but "today" is the server's day. */
export class PersonalUtil {
  /** "2025-03-31" */
  static formatDateToYYYYMMDD = yearMonthDay
  static formatTimestampToYYYYMMDD = (timestamp: number) => yearMonthDay(new Date(timestamp))

  /** "25/03/31" */
  static formatDateYYMMDD = (date: Date) => yearMonthDay(date).slice(2).replaceAll('-', '/')

  /** "03/31/25 14:07", or with `needAt` "03/31/25 at 14:07". */
  static formatDateYYMMDDatHHSS(timestamp: number, { needAt = false } = {}): string {
    const date = new Date(timestamp)
    return `${monthDayYear(date)}${needAt ? ` ${tr('user_at')} ` : ' '}${hourMinute(date)}`
  }

  static formatDateYYMMDDHHSS = (timestamp: number) => PersonalUtil.formatDateYYMMDDatHHSS(timestamp)

  /** "Mar 5, 2:07 PM" */
  static formatTimestamp(timestamp: number): string {
    const date = new Date(timestamp)
    if (locale.written === 'km')
      return `${date.getDate()} ${monthName(date.getMonth() + 1)} ${hourMinute(date)}`
    const parts = { month: 'short', day: 'numeric', hour: 'numeric', minute: '2-digit' } as const
    return date.toLocaleString(locale.written, parts).replace('\u202f', ' ')
  }

  /** Turns "2025-03-31" into "03 31 2025". Other texts become today's date. */
  static convertToMMDDYYYYFormat(text: string): string {
    const day = /^[^-]{4}-[^-]{2}-[^-]{2}$/.test(text) ? text : today()
    return `${day.slice(5, 7)} ${day.slice(8)} ${day.slice(0, 4)}`
  }

  /** Returns the midnight at which "2025-03-05" or "2025-3-5" begins. Other texts count as today. */
  static parseYYYYMMDDDateString(text: string): Date {
    const [, year, month, day] = (/^(\d{4})-(\d{1,2})-(\d{1,2})$/.exec(text) ?? []).map(Number)
    return month && month <= 12 && day && day <= 31 ? new Date(year!, month - 1, day) : serverToday()
  }

  static isDateTodayOrTomorrow = (text: string) => [today(), tomorrow()].includes(dayOf(text))
  static isDateAfterTomorrow = (text: string) => dayOf(text) > tomorrow()
  static isDateAfterOrEqualTomorrow = (text: string) => dayOf(text) >= tomorrow()

  /** The time between two timestamps, in either order, as "2 hours ago". */
  static getTimeDifference(one: number, other: number): string {
    const age = Math.abs(one - other)
    const months = Math.floor(age / MONTH)
    return months ? agoText(months, 'month') : ageText(age, 30)
  }

  /** The text for an empty list: the player's `own` list has no data yet, another player's list is private. */
  static noDataDes = (own: boolean) => tr(own ? 'common_empty_tips' : 'user_favorit_empty')

  /** The link with which others can open this bet. */
  static betShareLink(bet: { gameType: number | null; orderNo: string | null }): string {
    const kind = bet.gameType === 1 ? 'casino' : bet.gameType === 2 ? 'sport' : (bet.gameType ?? '')
    return `${session.site.showDomain ?? ''}?gameNo=${kind}:${bet.orderNo ?? ''}`
  }
}
