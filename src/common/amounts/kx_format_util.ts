import { type Amount, DecimalText, groupThousands, withoutExponent } from './decimal_text'
import { Tools } from './tools'

/** Formats amounts. The methods differ on purpose in decimals, rounding and commas between thousands. */
export class KxFormatUtil {
  /** Adds commas. Crypto amounts (`kind` 1) are rounded to 8 decimals, fiat amounts (`kind` 2) are cut off after 2. */
  static formatAmount(kind: number, amount: Amount): string {
    const text = DecimalText.tolerant(amount).round(8)
    if (kind !== 1 && kind !== 2) return text
    return groupThousands(kind === 1 ? text : text.slice(0, -6))
  }

  /** Returns the amount with one decimal. It is cut off, not rounded. */
  static formatAmount1(amount: Amount): string {
    return DecimalText.tolerant(amount).cut(1)
  }

  /** Returns the amount with two decimals. It is cut off, not rounded. */
  static formatAmount2(amount: Amount): string {
    return DecimalText.tolerant(amount).cut(2)
  }

  /** Rounds the amount to two decimals, and omits them if both are 0: "3.00" becomes "3". */
  static formatAmountZero(amount: Amount): string {
    return DecimalText.tolerant(amount).round(2).replace('.00', '')
  }

  /** Rounds the amount to 8 decimals if it has more. */
  static formatAmountMax8(amount: Amount): string {
    const text = withoutExponent(amount)
    return (decimalsOf(text)?.length ?? 0) >= 8 ? DecimalText.strict(text).round(8) : text
  }

  /** Returns the amount with 2 to 8 decimals: adds missing zeros, and cuts off decimals after the eighth. */
  static formatAmountMax8least2(amount: Amount): string {
    const text = withoutExponent(amount) || '0'
    const decimals = decimalsOf(text) ?? ''
    const whole = text.split('.', 1)[0]!
    return `${whole}.${decimals.slice(0, 8).padEnd(2, '0')}`
  }

  /** Unchanged, but with commas between the thousands. */
  static formatWithCommas(amount: Amount): string {
    return groupThousands(withoutExponent(amount))
  }

  /** Returns the amount with commas and exactly this many decimals. It is cut off, not rounded. */
  static formatNumText(amount: Amount, decimals: number): string {
    const text = withoutExponent(amount)
    const point = text.lastIndexOf('.')
    const own = point < 0 ? 0 : text.length - point - 1
    if (own < decimals) return KxFormatUtil.getFormatStepCount(DecimalText.tolerant(text).round(decimals))
    return KxFormatUtil.getFormatStepCount(point < 0 ? text : text.slice(0, point + 1 + decimals))
  }

  /** Adds commas and keeps all decimals; whole numbers get two. Crypto amounts stay unchanged. */
  static getFormatStepCount(amount: Amount, { isCryptoCurrency = false } = {}): string {
    const text = withoutExponent(amount)
    return isCryptoCurrency ? text : Tools.joinCommaInAmount(text, { postion: decimalsOf(text)?.length ?? 2 })
  }
}

/** The digits after the decimal point. */
const decimalsOf = (text: string) => /\.(.*)/s.exec(text)?.[1]
