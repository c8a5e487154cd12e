/** An amount. The server sends texts; calculated amounts may be numbers. */
export type Amount = string | number

const NUMBER = /^\s*([+-]?)(?=\.?\d)(\d*)\.?(\d*)(?:e([+-]?\d{1,3}))?\s*$/i

/**
 * A decimal number stored as its digits, so that cutting and rounding are exact. It replaces a decimal library,
 * which is ten times larger, wherever amounts are only shown.
 */
export class DecimalText {
  private constructor(
    readonly sign: '' | '-',
    /** The digits before the point, without leading zeros. */
    readonly whole: string,
    readonly fraction: string,
  ) {}

  /** Returns `null` if the text is no number. */
  static read(amount: Amount): DecimalText | null {
    const [, sign, whole, fraction, exponent] = NUMBER.exec(String(amount)) ?? []
    if (whole === undefined || fraction === undefined) return null
    const negative = sign === '-' && /[1-9]/.test(whole + fraction)
    return new DecimalText(negative ? '-' : '', whole, fraction).shift(Number(exponent ?? 0))
  }

  /** Like `read()`, but returns 0 for a text that is no number. */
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

  /** Multiplies the number by 10 ** `places`. */
  shift(places: number): DecimalText {
    const digits =
      '0'.repeat(Math.max(-places, 0)) + this.whole + this.fraction + '0'.repeat(Math.max(places, 0))
    const point = this.whole.length + Math.max(places, 0)
    return new DecimalText(this.sign, digits.slice(0, point).replace(/^0+/, '') || '0', digits.slice(point))
  }

  /** Returns the number with exactly this many decimals. It is cut off, not rounded. */
  cut(decimals: number): string {
    return this._write(this.whole, this.fraction.slice(0, decimals).padEnd(decimals, '0'))
  }

  /** Returns the number rounded to exactly this many decimals. A half is rounded away from zero. */
  round(decimals: number): string {
    const kept = BigInt(this.whole + this.fraction.slice(0, decimals).padEnd(decimals, '0'))
    const up = (this.fraction[decimals] ?? '0') >= '5'
    const digits = String(up ? kept + 1n : kept).padStart(decimals + 1, '0')
    const point = digits.length - decimals
    return this._write(digits.slice(0, point), digits.slice(point))
  }

  /** Returns all digits, never an exponent. */
  toString(): string {
    return this._write(this.whole, this.fraction)
  }

  private _write(whole: string, fraction: string) {
    return this.sign + whole + (fraction && `.${fraction}`)
  }
}

/** Returns the amount unchanged, except that "1e-7" becomes "0.0000001". */
export function withoutExponent(amount: Amount): string {
  const text = String(amount)
  return /\de/i.test(text) ? String(DecimalText.read(text) ?? text) : text
}

/** Adds commas between the thousands. Amounts look the same in all languages. */
export function groupThousands(text: string): string {
  const [whole, decimals] = text.split('.')
  return whole!.replace(/(\d)(?=(\d{3})+(?!\d))/g, '$1,') + (decimals === undefined ? '' : `.${decimals}`)
}
