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
  ) {
    super(message)
  }

  static fromRespData({ code, message }: ResponseModel) {
    return new NotSuccessException(code, message ?? 'error message')
  }

  override toString() {
    return `NotSuccessException{respData: ${this.message}, code: ${this.code}}`
  }
}

/** What to show of any error. */
export const kxErrorMessage = (error: unknown) =>
  error instanceof NotSuccessException ? error.message : String(error)

/** Failures that the client itself finds. */
export class NetworkErrorType {
  static readonly dataError = new NetworkErrorType(-9000, 'common_multiple_data_error')
  static readonly networkError = new NetworkErrorType(-9001, 'common_multiple_network_error')

  private constructor(
    readonly code: number,
    private readonly key: 'common_multiple_data_error' | 'common_multiple_network_error',
  ) {}

  get translatedMessage() {
    return trArgs(this.key, [String(this.code)])
  }

  toException() {
    return new NotSuccessException(this.code, this.translatedMessage)
  }
}
