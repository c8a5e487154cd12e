import { DecimalText } from '@/common/amounts/decimal_text'
import { logger } from '@/kernel/logger'
import type { Reader } from '@/kernel/record'

/** Reads values whose type varies between servers. Never throws. */
export class KxSafeParser {
  /** Returns a number without its decimals. Texts must be whole numbers, such as "12"; all other values become 0. */
  static parseInt(value: unknown): number {
    if (typeof value === 'string')
      return /^\s*[+-]?\d+\s*$/.test(value) ? Number(value) : failed('Int', value)
    if (typeof value !== 'number' && typeof value !== 'bigint') return 0
    const number = Number(value)
    return Number.isFinite(number) ? Math.trunc(number) : failed('Int', value)
  }

  /** Returns 0 if the value is no number. */
  static parseDouble(value: unknown): number {
    if (typeof value === 'string') {
      const number = DecimalText.read(value)
      return number ? Number(number) : failed('Double', value)
    }
    return typeof value === 'number' || typeof value === 'bigint' ? Number(value) : 0
  }

  /** Reads a field of a record: `sort: safe(integer, 0)`. A missing value or a wrong type becomes `initial`. */
  static safe<T>(read: Reader<T | null>, initial: T): Reader<T> {
    return (json, key) => {
      try {
        return read(json, key) ?? initial
      } catch {
        return initial
      }
    }
  }
}

function failed(kind: 'Int' | 'Double', value: unknown) {
  const error = new SyntaxError(`"${String(value)}" is no number`)
  logger.logd(`Error parsing ${kind} ${error}, ${error.stack}`)
  return 0
}
