import { inLocalTime } from '@/common/dates/date_texts'
import { RecordUtil } from '@/common/dates/record_util'
import { totalText } from '../totals/total'

type Text = string | null | undefined

/** Losses are written out, up to what can be read in a column. */
const LONGEST = 16

/** With its sign, also when it is a gain. */
export function signedText(amount: Text, currency: Text) {
  const text = totalText(amount, currency)
  if (!text.includes('-')) return `+${text}`
  return text.length > LONGEST ? `-${totalText(amount!.replace('-', ''), currency)}` : text
}

export const signColor = (signed: string) => (signed.startsWith('+') ? 'var(--accent)' : 'var(--red)')

/** A text that is no time stays as it came. */
export function timeText(time: Text) {
  try {
    return RecordUtil.changeTimeString(inLocalTime(time ?? ''))
  } catch {
    return time!
  }
}
