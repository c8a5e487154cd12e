import { type Amount, DecimalText, groupThousands } from './decimal_text'

export class Tools {
  /** Rounds to `count` + 1 decimals, then cuts off the last. For 2, 1.239 becomes 1.23, but 1.23999 becomes 1.24. */
  static formartNum(number: Amount, count: number): string {
    const value = DecimalText.strict(number)
    if (count === 0) return String(BigInt(value.cut(0)))
    return value.round(count + 1).slice(0, -1)
  }

  /** Returns the amount with commas between the thousands and `postion` decimals. */
  static joinCommaInAmount(amount: Amount, { postion = 2 } = {}): string {
    if (DecimalText.strict(amount).isZero) return '0.00'
    return groupThousands(Tools.formartNum(amount, postion))
  }

  static capitalize(text: string): string {
    return text.charAt(0).toUpperCase() + text.slice(1)
  }

  static capitalizeWords(text: string): string {
    return text.split(' ').map(Tools.capitalize).join(' ')
  }
}
