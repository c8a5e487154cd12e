import { type Amount, DecimalText } from './decimal_text'

const POINT = 18

// Amounts as whole numbers of 10^-18: exact, and without a decimal library in the first load.
const units = (amount: Amount) => BigInt(DecimalText.tolerant(amount).shift(POINT).cut(0))
const plain = (count: bigint) =>
  String(DecimalText.tolerant(String(count)).shift(-POINT)).replace(/\.?0+$/, '')

export const exactSum = (a: Amount, b: Amount) => plain(units(a) + units(b))

/** The amount in another currency. A rate tells what one unit of its currency is worth; `null` without one. */
export function exactExchange(amount: Amount, fromRate: Amount, toRate: Amount): string | null {
  const [rate, divisor] = [units(fromRate), units(toRate)]
  return rate && divisor ? plain((units(amount) * rate) / divisor) : null
}
