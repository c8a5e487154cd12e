import { serverNow } from '@/kernel/server_time'
import { hourMinute, padded, RECORD_TIME } from './date_texts'
import { ageText } from './time_words'

/** Formats the times of notices and messages. */
export class KxTimeUtil {
  constructor(private readonly _date: Date) {}

  /** How long ago the date was: "5 minutes ago". */
  calculateDifference(): string {
    return ageText(serverNow() - this._date.getTime(), 60)
  }

  /** Turns "2025-03-31 14:07:09" into "03/31 14:07". */
  static formatDateString(text: string): string {
    if (!RECORD_TIME.test(text)) throw new SyntaxError(`"${text}" is no date`)
    return text.replace(RECORD_TIME, '$2/$3 $4:$5')
  }

  /** Returns "14:07:09 03/31/2025" in local time. */
  static convertUTCTimestampToLocalString(timestamp: number): string {
    const date = new Date(timestamp)
    const day = `${padded(date.getMonth() + 1)}/${padded(date.getDate())}/${date.getFullYear()}`
    return `${hourMinute(date)}:${padded(date.getSeconds())} ${day}`
  }
}
