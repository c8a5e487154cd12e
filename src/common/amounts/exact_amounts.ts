import { type Amount, DecimalText } from './decimal_text'

const POINT = 18

// Counts an amount in units of 10^-18, so that calculations are exact without a decimal library.
const units = (amount: Amount) => BigInt(DecimalText.tolerant(amount).shift(POINT).cut(0))
const plain = (count: bigint) =>
  String(DecimalText.tolerant(String(count)).shift(-POINT)).replace(/\.?0+$/, '')

export const exactSum = (a: Amount, b: Amount) => plain(units(a) + units(b))

/**
 * Converts an amount to another currency. `fromRate` and `toRate` are the values of one unit of each, for example in
 * dollars. Returns `null` if one of them is 0 or invalid.
 */
export function exactExchange(amount: Amount, fromRate: Amount, toRate: Amount): string | null {
  const [rate, divisor] = [units(fromRate), units(toRate)]
  return rate && divisor ? plain((units(amount) * rate) / divisor) : null
}
