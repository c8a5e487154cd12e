import { amountText, money } from '@/common/amounts/money'
import { WalletCurrency } from '@/common/amounts/wallet_currency'
import { plainText } from '@/common/parsing/plain_text'
import { locale } from '@/translation/message'

/** As the server reads it: "00012." is "12", ".50" is "0.5". What lies beyond `decimals` is cut. */
export const plainAmount = (text: string, decimals: number) => text && amountText(money(text), decimals)

// Typed

const ARABIC_POINT = '٫'

function ownPoint() {
  const numbers = new Intl.NumberFormat(locale.language.replace('_', '-') || 'en')
  return numbers.formatToParts(0.5).find(({ type }) => type === 'decimal')!.value
}

/** The digits and points of what was typed, in whatever script. A comma is a point where the language writes it so. */
export function typedSigns(text: string) {
  const points = ['.', ARABIC_POINT, ownPoint()]
  const signs = Array.from(plainText(text), (sign) => (points.includes(sign) ? '.' : sign))
  return signs.filter((sign) => /[\d.]/.test(sign)).join('')
}

// Pasted

/** What stands before the first digit, from there to the last one, and what stands behind. */
const PARTS = /^(?:\D*?[\p{L}/]\.|\D*?)([.,٫]?\d(?:.*\d)?)(\D*)$/su
const THOUSANDS = /^[\s'’٬.,]$/

const tidy = (currency: string) => currency.replace(/[\s.,-]/g, '').toLowerCase()
const currencies = new Set(
  [...WalletCurrency.currencyMap].flat().concat(WalletCurrency.cryptoCurrency, 'đ').map(tidy),
)
/** "5K" and "5 mil" are thousands. */
const isCurrency = (text: string) => !text || (currencies.has(text) && !/^[a-z]$/.test(text))

/** "1,234" is a thousand, "0,125" is less than one. "1.234" is a thousand where so many decimals can't be. */
const isGroup = (whole: string, fraction: string, sign: string, decimals: number) =>
  /^[1-9]\d{0,2}$/.test(whole) && fraction.length === 3 && (sign === ',' || decimals < 3)

/** Whether the last of the signs between the digits stands before decimals. */
function hasPoint(groups: string[], signs: string[], decimals: number) {
  const last = signs.at(-1)
  if (last === ARABIC_POINT) return true
  if (last !== '.' && last !== ',') return false
  if (signs.length > 1) return signs.indexOf(last) === signs.length - 1
  return !isGroup(groups[0]!, groups[1]!, last, decimals)
}

/** A copied amount, with its currency, blanks and separators: "₱ 1,234.50", "1.234,50 €". `null` for what is none. */
export function readAmount(text: string, decimals: number): string | null {
  // They would turn into digits: "½", "10²".
  if (/\p{No}/u.test(text)) return null
  const [, number, behind] = PARTS.exec(plainText(text)) ?? []
  if (!number || !isCurrency(tidy(behind!))) return null

  const groups = number.split(/\D/)
  const signs = number.replace(/\d/g, '').split('')
  const fraction = hasPoint(groups, signs, decimals) ? groups.pop()! : ''
  if (fraction) signs.pop()
  const isGrouped = signs.every((sign) => sign === signs[0] && THOUSANDS.test(sign))
  const areGroups = /^\d{1,3}(,\d{2,3})*,\d{3}$/.test(groups.join())
  if (groups.length > 1 && !(isGrouped && areGroups)) return null
  return plainAmount(`${groups.join('')}.${fraction}`, decimals)
}
