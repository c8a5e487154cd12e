import { reportError } from '@/kernel/logger'
import { integer, text } from '@/kernel/record'
import { trArgs } from '@/translation/message'

/** The JSON object that every response consists of. Code 0 means success. */
export class ResponseModel {
  readonly code: number
  readonly message: string | null
  readonly traceId: string | null
  /** The whole body. */
  readonly data: Record<string, unknown>

  constructor(
    /** The HTTP status. */
    readonly status: number,
    body: unknown,
    /** The session token that the request was sent with. */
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
    /**
     * The error status came from the server itself, not from a gateway in front of it, so the server is no longer
     * working on the request.
     */
    readonly hasServerFailed = false,
  ) {
    super(message)
  }

  /** No usable answer: no connection, an unreadable body, or an HTTP error status. The server may still have done it. */
  get isOutcomeUnknown() {
    return this.code < 0
  }

  static fromRespData({ code, message }: ResponseModel) {
    return new NotSuccessException(code, message ?? 'error message')
  }

  override toString() {
    return `NotSuccessException{respData: ${this.message}, code: ${this.code}}`
  }
}

/** Whether the server has refused the request. After any other error, it may have carried it out. */
export const isRefusal = (error: unknown): error is NotSuccessException =>
  error instanceof NotSuccessException && error.code > 0

/** Whether the connection broke before there was a response. */
export const isDisconnected = (error: unknown) =>
  error instanceof NotSuccessException && error.code === NetworkErrorType.networkError.code

/** The text to show for an error. Messages of program errors are only logged. */
export function kxErrorMessage(error: unknown): string {
  if (error instanceof NotSuccessException) return error.message
  reportError(error)
  const { networkError, dataError } = NetworkErrorType
  return (globalThis.navigator?.onLine === false ? networkError : dataError).translatedMessage
}

/** Errors that the app detects by itself. */
export class NetworkErrorType {
  static readonly dataError = new NetworkErrorType(-9000, 'common_multiple_data_error')
  static readonly networkError = new NetworkErrorType(-9001, 'common_multiple_network_error')
  /** The response is not in the format of this API. */
  static readonly answerError = new NetworkErrorType(-9500, 'common_multiple_data_error')

  private constructor(
    readonly code: number,
    private readonly _key: 'common_multiple_data_error' | 'common_multiple_network_error',
  ) {}

  get translatedMessage() {
    return trArgs(this._key, [String(this.code)])
  }

  toException(hasServerFailed = false) {
    return new NotSuccessException(this.code, this.translatedMessage, hasServerFailed)
  }
}
