import { Decimal as DecimalJs } from 'decimal.js'
import { type Amount, DecimalText } from './decimal_text'

/** Precise enough that no sum or product of amounts is ever rounded. */
export const Decimal = DecimalJs.clone({ precision: 100 })
export type Money = DecimalJs

/** Converts an amount for calculations. A missing or invalid amount becomes 0. */
export const money = (amount?: Amount | null): Money => new Decimal(String(DecimalText.tolerant(amount ?? 0)))

/** Like `money()`, but throws if the text is no number. Use it for prices: an invalid price must not count as 0. */
export const strictMoney = (amount?: Amount | null): Money =>
  new Decimal(String(DecimalText.strict(amount ?? 0)))

/** Writes an amount without an exponent. Digits beyond `decimals` are cut off. */
export const amountText = (amount: Money, decimals = 18) =>
  amount.toDecimalPlaces(decimals, Decimal.ROUND_DOWN).toFixed()

/** Writes a number with at least one decimal: 15 becomes "15.0". */
export const realText = (number: Money) => number.toFixed() + (number.isInteger() ? '.0' : '')
