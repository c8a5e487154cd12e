import { type Amount, DecimalText, groupThousands, withoutExponent } from './decimal_text'
import { Tools } from './tools'

/** Amounts as number texts. The rules differ on purpose: some cut, some round; some group, some do not. */
export class KxFormatUtil {
  /** Grouped: crypto wallets (kind 1) with 8 decimals, fiat wallets (kind 2) with 2, cut. */
  static formatAmount(kind: number, amount: Amount): string {
    const text = DecimalText.tolerant(amount).round(8)
    if (kind !== 1 && kind !== 2) return text
    return groupThousands(kind === 1 ? text : text.slice(0, -6))
  }

  /** One decimal, cut. */
  static formatAmount1(amount: Amount): string {
    return DecimalText.tolerant(amount).cut(1)
  }

  /** Two decimals, cut. */
  static formatAmount2(amount: Amount): string {
    return DecimalText.tolerant(amount).cut(2)
  }

  /** Two decimals, rounded; none when they are zeros. */
  static formatAmountZero(amount: Amount): string {
    return DecimalText.tolerant(amount).round(2).replace('.00', '')
  }

  /** As written, or rounded to 8 decimals when it has as many. */
  static formatAmountMax8(amount: Amount): string {
    const text = withoutExponent(amount)
    return (decimalsOf(text)?.length ?? 0) >= 8 ? DecimalText.strict(text).round(8) : text
  }

  /** As written, with 2 decimals at least and 8 at most, cut. */
  static formatAmountMax8least2(amount: Amount): string {
    const text = withoutExponent(amount) || '0'
    const decimals = decimalsOf(text) ?? ''
    const whole = text.split('.', 1)[0]!
    return `${whole}.${decimals.slice(0, 8).padEnd(2, '0')}`
  }

  /** As written, with commas between the thousands. */
  static formatWithCommas(amount: Amount): string {
    return groupThousands(withoutExponent(amount))
  }

  /** Grouped, with so many decimals, cut. */
  static formatNumText(amount: Amount, decimals: number): string {
    const text = withoutExponent(amount)
    const point = text.lastIndexOf('.')
    const own = point < 0 ? 0 : text.length - point - 1
    if (own < decimals) return KxFormatUtil.getFormatStepCount(DecimalText.tolerant(text).round(decimals))
    return KxFormatUtil.getFormatStepCount(point < 0 ? text : text.slice(0, point + 1 + decimals))
  }

  /** Grouped with its own decimals, or with 2 when it has no point; crypto amounts stay as written. */
  static getFormatStepCount(amount: Amount, { isCryptoCurrency = false } = {}): string {
    const text = withoutExponent(amount)
    return isCryptoCurrency ? text : Tools.joinCommaInAmount(text, { postion: decimalsOf(text)?.length ?? 2 })
  }
}

/** What stands behind the first point. */
const decimalsOf = (text: string) => /\.(.*)/s.exec(text)?.[1]
