import { inLocalTime } from '@/common/dates/date_texts'
import { RecordUtil } from '@/common/dates/record_util'
import { totalText } from '../totals/total'

type Text = string | null | undefined

/** How many characters of a loss fit into a column. Longer ones are abbreviated. */
const LONGEST = 16

/** An amount with its sign, including the "+" of a gain. */
export function signedText(amount: Text, currency: Text) {
  const text = totalText(amount, currency)
  if (!text.includes('-')) return `+${text}`
  return text.length > LONGEST ? `-${totalText(amount!.replace('-', ''), currency)}` : text
}

export const signColor = (signed: string) => (signed.startsWith('+') ? 'var(--accent)' : 'var(--red)')

/** The time in the phone's time zone. A text that isn't a time is returned as it is. */
export function timeText(time: Text) {
  try {
    return RecordUtil.changeTimeString(inLocalTime(time ?? ''))
  } catch {
    return time!
  }
}
