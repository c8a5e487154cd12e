import { KxToastWidget } from '@/common/toasts/kx_toast_widget'
import { reportError } from '@/kernel/logger'
import { writeClipboard } from '@/platform/clipboard'
import {
  addDays,
  hourMinute,
  ISO_DATE,
  monthDayYear,
  readIsoDate,
  readRecordTime,
  yearMonthDay,
} from './date_texts'

const monthDayYearTime = (date: Date) => `${monthDayYear(date)} ${hourMinute(date)}`

/** Monday is 1 and Sunday 7. */
const weekday = (date: Date) => date.getDay() || 7

/** Formats dates for requests and for rows of records. Weeks begin on Monday. */
export class RecordUtil {
  static timeToStartTimeStr = (date: Date) => `${yearMonthDay(date)} 00:00:00`
  static timeToEndTimeStr = (date: Date) => `${yearMonthDay(date)} 23:59:59`

  static getWeekFirstDay = (date: Date) => addDays(date, 1 - weekday(date))
  static getWeekLastDay = (date: Date) => addDays(date, 7 - weekday(date))
  static getLastWeekFirstDay = (date: Date) => addDays(date, -6 - weekday(date))
  static getLastWeekLastDay = (date: Date) => addDays(date, -weekday(date))

  /** "03/31/25", or with `needMinute` "03/31/25 14:07". */
  static timeToMMDDYY(date: Date, { needMinute = false } = {}): string {
    return needMinute ? monthDayYearTime(date) : monthDayYear(date)
  }

  /** "03/31/2025" */
  static timeToMMDDYYYY(date: Date): string {
    return RecordUtil.StringDateTimeToShowDate(yearMonthDay(date))
  }

  /** Turns "2025-03-31 14:07:09" into "03/31/2025". A text that is no date stays unchanged. */
  static StringDateTimeToShowDate(text: string): string {
    return text.replace(ISO_DATE, '$2/$3/$1')
  }

  // The next three methods return "03/31/25 14:07" in local time. An empty text stays empty.

  static changeTimeString(text: string): string {
    return text && monthDayYearTime(readIsoDate(text))
  }

  static timeStampToString(milliseconds: string): string {
    if (milliseconds && !/^-?\d+$/.test(milliseconds)) throw new SyntaxError(`"${milliseconds}" is no time`)
    return milliseconds && monthDayYearTime(new Date(Number(milliseconds)))
  }

  static utcTimToLocal(recordTime: string): string {
    return recordTime && monthDayYearTime(readRecordTime(recordTime))
  }

  /** Copies a text, and shows the player whether that worked. */
  static async copyTap(text: string): Promise<void> {
    if (await copyText(text)) KxToastWidget.showSuccess('common_copied')
  }
}

/** Copies a text. Returns whether that worked; only a failure is shown to the player. */
export async function copyText(text: string): Promise<boolean> {
  try {
    await writeClipboard(text)
    return true
  } catch (error) {
    reportError(error)
    KxToastWidget.showError('common_failed')
    return false
  }
}
