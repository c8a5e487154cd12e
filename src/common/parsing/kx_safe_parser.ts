import { DecimalText } from '@/common/amounts/decimal_text'
import { logger } from '@/kernel/logger'
import type { Reader } from '@/kernel/record'

/** Reads what servers send in one kind or another; never fails. */
export class KxSafeParser {
  /** Real numbers are cut; 0 for what is no number. */
  static parseInt(value: unknown): number {
    if (typeof value === 'string')
      return /^\s*[+-]?\d+\s*$/.test(value) ? Number(value) : failed('Int', value)
    if (typeof value !== 'number' && typeof value !== 'bigint') return 0
    const number = Number(value)
    return Number.isFinite(number) ? Math.trunc(number) : failed('Int', value)
  }

  /** 0 for what is no number. */
  static parseDouble(value: unknown): number {
    if (typeof value === 'string') {
      const number = DecimalText.read(value)
      return number ? Number(number) : failed('Double', value)
    }
    return typeof value === 'number' || typeof value === 'bigint' ? Number(value) : 0
  }

  /** A record's field that keeps its default when the server sends another kind: `sort: safe(integer, 0)`. */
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
