import { LosslessNumber, parse, stringify } from 'lossless-json'

/** A number that goes out with a fraction part, as some calls of the server demand: 300 as 300.0. */
class Real {
  constructor(readonly value: number) {}
}
export const real = (value: number) => new Real(value) as unknown as number

/** A number that goes out digit by digit: an amount can have more of them than a number holds. */
export const exactNumber = (digits: string) => new LosslessNumber(digits) as unknown as number

/** Where a number can stand: trace ids and picture addresses are full of digits, too. */
const LONG_INTEGER = /(?:^|[:[,])\s*-?\d{16}/
export const mayHoldLongIntegers = (json: string) => LONG_INTEGER.test(json)

const readNumber = (text: string) => {
  const number = Number(text)
  return Number.isSafeInteger(number) || !/^-?\d+$/.test(text) ? number : BigInt(text)
}

/** Reads JSON; whole numbers beyond 2^53 (record and order ids) come as `bigint` instead of being rounded. */
export function readJson(text: string): unknown {
  // The exact reader is ten times slower, and few answers need it.
  return mayHoldLongIntegers(text) ? parse(text, undefined, readNumber) : JSON.parse(text)
}

const writers = [
  {
    test: (value: unknown) => value instanceof Real,
    stringify: (value: unknown) => {
      const { value: number } = value as Real
      return Number.isInteger(number) ? number.toFixed(1) : String(number)
    },
  },
]

export const writeJson = (value: unknown): string => stringify(value, null, undefined, writers) ?? 'null'
