import { LosslessNumber, parse, stringify } from 'lossless-json'

/** A number that is sent with a decimal point, as some API calls require: 300 as 300.0. */
class Real {
  constructor(readonly value: number) {}
}
export const real = (value: number) => new Real(value) as unknown as number

/** A number that is sent with exactly these digits. An amount can have more digits than a JavaScript number. */
export const exactNumber = (digits: string) => new LosslessNumber(digits) as unknown as number

/** Finds numbers of 16 or more digits. Digits in texts, such as trace ids and web addresses, usually don't match. */
const LONG_INTEGER = /(?:^|[:[,])\s*-?\d{16}/
export const mayHoldLongIntegers = (json: string) => LONG_INTEGER.test(json)

const readNumber = (text: string) => {
  const number = Number(text)
  return Number.isSafeInteger(number) || !/^-?\d+$/.test(text) ? number : BigInt(text)
}

/** Parses JSON. Whole numbers beyond 2^53 (record and order ids) become `bigint` instead of being rounded. */
export function readJson(text: string): unknown {
  // The exact parser is ten times slower, and few answers need it.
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
