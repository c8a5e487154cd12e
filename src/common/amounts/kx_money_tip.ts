import { currencySymbols } from './currency_symbols'
import { type Amount, DecimalText } from './decimal_text'
import { KxFormatUtil } from './kx_format_util'

const UNITS = { '': 0, K: 3, M: 6, B: 9 }

/** Currency symbols, icons, and short amounts like "150.5K". Short amounts are cut off, not rounded. */
export class KxMoneyTip {
  static readonly currencyMap = currencySymbols

  /** The symbol of a currency; empty if it has none. */
  static currency(code: string): string {
    return currencySymbols.get(code.toUpperCase()) ?? ''
  }

  static currencySvg(code: string): string {
    return `assets/images/personal_center/money/${code.toLowerCase()}.svg`
  }

  /** Shortens 150500 to "150.5K". Amounts below 100,000 stay long; 0 and invalid texts become an empty text. */
  static formatNumber(amount: Amount): string {
    const value = DecimalText.read(amount)
    if (!value || String(amount) === '0') return ''
    const { length } = value.sign ? '' : value.whole
    const letter = length > 9 ? 'B' : length > 6 ? 'M' : length > 5 ? 'K' : ''
    return value.shift(-UNITS[letter]).cut(1).replace('.0', '') + letter
  }

  /** Reads "1.5K" as 1500, rounded to a whole number. Returns 0 for texts of another form. */
  static parseAbbreviatedNumber(text: string): number {
    const [, digits, letter] = /^([\d.]+)([KMB]?)$/.exec(text) ?? []
    const value = digits && DecimalText.read(digits)
    return value ? Number(value.shift(UNITS[letter as keyof typeof UNITS]).round(0)) : 0
  }

  static countDecimalPlaces(text: string): number {
    return /\.(\d*)$/.exec(text.replace(/[^\d.]/g, ''))?.[1]!.length ?? 0
  }

  /**
   * Writes tiny amounts as a power of ten: for 0.000002, `text` is "2 * 10" and `exponent` is "-6". Other amounts get
   * 6 decimals at most.
   */
  static formatScientificNotationWithCommaAndSuperscript(amount: Amount): {
    text: string
    exponent?: string
  } {
    const text = String(amount)
    const value = DecimalText.read(text)
    if (value && !value.isZero && Math.abs(Number(value)) <= 0.000009) {
      const [mantissa, exponent] = Number(value).toExponential().split('e')
      return { text: `${mantissa} * 10`, exponent }
    }
    return {
      text: value && KxMoneyTip.countDecimalPlaces(text) > 5 ? KxFormatUtil.formatNumText(text, 6) : text,
    }
  }
}
