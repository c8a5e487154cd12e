/** Amounts travel as texts; a value that was computed may come as a number. */
export type Amount = string | number

const NUMBER = /^\s*([+-]?)(?=\.?\d)(\d*)\.?(\d*)(?:e([+-]?\d{1,3}))?\s*$/i

/**
 * A decimal number held digit by digit, so that cutting and rounding are exact: 1.005 is not 1.00499999999999989.
 * Enough for every text that shows an amount, and a tenth of a decimal library's weight in the first load.
 */
export class DecimalText {
  private constructor(
    readonly sign: '' | '-',
    /** Without leading zeros. */
    readonly whole: string,
    readonly fraction: string,
  ) {}

  /** `null` when the text is no number. */
  static read(amount: Amount): DecimalText | null {
    const [, sign, whole, fraction, exponent] = NUMBER.exec(String(amount)) ?? []
    if (whole === undefined || fraction === undefined) return null
    const negative = sign === '-' && /[1-9]/.test(whole + fraction)
    return new DecimalText(negative ? '-' : '', whole, fraction).shift(Number(exponent ?? 0))
  }

  /** A text that is no number counts as 0. */
  static tolerant(amount: Amount): DecimalText {
    return DecimalText.read(amount) ?? new DecimalText('', '0', '')
  }

  static strict(amount: Amount): DecimalText {
    const number = DecimalText.read(amount)
    if (!number) throw new SyntaxError(`"${amount}" is no number`)
    return number
  }

  get isZero() {
    return !/[1-9]/.test(this.whole + this.fraction)
  }

  /** Moves the point to the right, or to the left for negative `places`: times 10 ** places. */
  shift(places: number): DecimalText {
    const digits =
      '0'.repeat(Math.max(-places, 0)) + this.whole + this.fraction + '0'.repeat(Math.max(places, 0))
    const point = this.whole.length + Math.max(places, 0)
    return new DecimalText(this.sign, digits.slice(0, point).replace(/^0+/, '') || '0', digits.slice(point))
  }

  /** Exactly so many decimals, the others dropped. */
  cut(decimals: number): string {
    return this._write(this.whole, this.fraction.slice(0, decimals).padEnd(decimals, '0'))
  }

  /** Exactly so many decimals; a half rounds away from zero. */
  round(decimals: number): string {
    const kept = BigInt(this.whole + this.fraction.slice(0, decimals).padEnd(decimals, '0'))
    const up = (this.fraction[decimals] ?? '0') >= '5'
    const digits = String(up ? kept + 1n : kept).padStart(decimals + 1, '0')
    const point = digits.length - decimals
    return this._write(digits.slice(0, point), digits.slice(point))
  }

  /** All its digits, never with an exponent. */
  toString(): string {
    return this._write(this.whole, this.fraction)
  }

  private _write(whole: string, fraction: string) {
    return this.sign + whole + (fraction && `.${fraction}`)
  }
}

/** The amount as it was written, save that tiny numbers, which write themselves as "1e-7", come in plain digits. */
export function withoutExponent(amount: Amount): string {
  const text = String(amount)
  return /\de/i.test(text) ? String(DecimalText.read(text) ?? text) : text
}

/** Commas between the thousands and a point before the decimals, whatever the language. */
export function groupThousands(text: string): string {
  const [whole, decimals] = text.split('.')
  return whole!.replace(/(\d)(?=(\d{3})+(?!\d))/g, '$1,') + (decimals === undefined ? '' : `.${decimals}`)
}
