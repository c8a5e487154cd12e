import { reportError } from '@/kernel/logger'
import { integer, text } from '@/kernel/record'
import { trArgs } from '@/translation/message'

/** The envelope that every answer comes in; code 0 is success. */
export class ResponseModel {
  readonly code: number
  readonly message: string | null
  readonly traceId: string | null
  /** The whole body. */
  readonly data: Record<string, unknown>

  constructor(
    /** The HTTP status; 0 when there is none. */
    readonly status: number,
    body: unknown,
    /** The session token that the request went out with. */
    readonly token = '',
  ) {
    if (body === null || typeof body !== 'object' || Array.isArray(body))
      throw new TypeError('The answer is no object')
    this.data = body as Record<string, unknown>
    const code = integer(this.data.code, 'code')
    if (code === null) throw new TypeError('The answer has no code')
    this.code = code
    this.message = text(this.data.message, 'message')
    this.traceId = text(this.data.traceId, 'traceId')
  }
}

/** A refused or failed request. */
export class NotSuccessException extends Error {
  override readonly name = 'NotSuccessException'

  constructor(
    readonly code: number,
    message: string,
    private readonly _hasFailed = false,
  ) {
    super(message)
  }

  /** The server may have done what it was asked: nothing is known but that no answer came, or none that can be read. */
  get isLost() {
    return this.code < 0
  }

  /** The server may still be at work, and end only after the player has been told that it failed. */
  get mayBeAtWork() {
    return this.isLost && !this._hasFailed
  }

  static fromRespData({ code, message }: ResponseModel) {
    return new NotSuccessException(code, message ?? 'error message')
  }

  override toString() {
    return `NotSuccessException{respData: ${this.message}, code: ${this.code}}`
  }
}

/** What to show of any error. A program's own words are for the log. */
export function kxErrorMessage(error: unknown): string {
  if (error instanceof NotSuccessException) return error.message
  reportError(error)
  const { networkError, dataError } = NetworkErrorType
  return (globalThis.navigator?.onLine === false ? networkError : dataError).translatedMessage
}

/** Failures that the client itself finds. */
export class NetworkErrorType {
  static readonly dataError = new NetworkErrorType(-9000, 'common_multiple_data_error')
  static readonly networkError = new NetworkErrorType(-9001, 'common_multiple_network_error')
  /** The answer is none that this API gives. */
  static readonly answerError = new NetworkErrorType(-9500, 'common_multiple_data_error')

  private constructor(
    readonly code: number,
    private readonly _key: 'common_multiple_data_error' | 'common_multiple_network_error',
  ) {}

  get translatedMessage() {
    return trArgs(this._key, [String(this.code)])
  }

  /** `hasFailed`: by the server's own word, which means that it has ended its work. */
  toException(hasFailed = false) {
    return new NotSuccessException(this.code, this.translatedMessage, hasFailed)
  }
}
