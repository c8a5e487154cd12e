import { Decimal as DecimalJs } from 'decimal.js'
import { type Amount, DecimalText } from './decimal_text'

/** Precise enough that no sum or product of amounts is ever rounded. */
export const Decimal = DecimalJs.clone({ precision: 100 })
export type Money = DecimalJs

/** An amount to calculate with; 0 for what is missing or no number. */
export const money = (amount?: Amount | null): Money => new Decimal(String(DecimalText.tolerant(amount ?? 0)))

/** The same, but a text that is no number throws: what it costs is not known to be nothing. */
export const strictMoney = (amount?: Amount | null): Money =>
  new Decimal(String(DecimalText.strict(amount ?? 0)))

/** Plain digits, never with an exponent; what lies beyond `decimals` is cut. */
export const amountText = (amount: Money, decimals = 18) =>
  amount.toDecimalPlaces(decimals, Decimal.ROUND_DOWN).toFixed()

/** Some texts write whole numbers with a point too: 15 is "15.0". */
export const realText = (number: Money) => number.toFixed() + (number.isInteger() ? '.0' : '')
