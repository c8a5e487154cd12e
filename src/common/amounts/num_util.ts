/*
 * Adds and multiplies two numbers or two numeric texts through `Decimal`. `add` and `multiply`
 * turn the result back into a number, so it has a double's precision again.
 */
import { Decimal } from './money'

/** Exact decimal arithmetic: 0.1 plus 0.2 is 0.3. */
export class NumUtil {
  static add = (a: number, b: number) => NumUtil.addDec(a, b).toNumber()
  static addDec = (a: number, b: number) => new Decimal(a).plus(b)
  static addDecStr = (a: string, b: string) => new Decimal(a).plus(b)

  static multiply = (a: number, b: number) => NumUtil.multiplyDec(a, b).toNumber()
  static multiplyDec = (a: number, b: number) => new Decimal(a).times(b)
  static multiplyDecStr = (a: string, b: string) => new Decimal(a).times(b)
}
