import { plainText } from '@/common/parsing/plain_text'
import type { Filter } from '@/kernel/text_field'

/** Copied numbers come with blanks between their groups, and keyboards end a suggested word with one. */
export const withoutBlanks: Filter = (next) => plainText(next).replace(/\s/g, '')

const separators = (text: string) => text.replace(/[^.,]/g, '').length
const isTypedPoint = (next: string, before: string) =>
  next.length === before.length + 1 && separators(next) > separators(before)

/** What was copied comes with blanks, signs and separators: "₱ 1,234.50", "1.234,50". */
function parts(text: string) {
  const plain = plainText(text).replace(/[^\d.,]/g, '')
  const at = Math.max(plain.lastIndexOf('.'), plain.lastIndexOf(','))
  if (at < 0) return { whole: plain, fraction: null, separator: '' }
  return {
    whole: plain.slice(0, at).replace(/[.,]/g, ''),
    fraction: plain.slice(at + 1),
    separator: plain[at]!,
  }
}
/** "1,234" is a thousand, "0,125" is less than one. */
const isGroup = (whole: string, fraction: string | null) => fraction?.length === 3 && !/^0?$/.test(whole)

/** Fiat amounts are whole: a typed point is refused, and copied decimals are cut. */
export const wholeAmount: Filter = (next, before) => {
  if (isTypedPoint(next, before)) return before
  const { whole, fraction } = parts(next)
  return isGroup(whole, fraction) ? whole + fraction : whole
}

/** Crypto amounts have a point, which some keyboards write as a comma, and 8 decimals at most. */
export const cryptoAmount: Filter = (next, before) => {
  if (isTypedPoint(next, before) && (!before || before.includes('.'))) return before
  const { whole, fraction, separator } = parts(next)
  if (fraction === null) return whole
  if (separator === ',' && isGroup(whole, fraction)) return whole + fraction
  return `${whole || '0'}.${fraction.slice(0, 8)}`
}
