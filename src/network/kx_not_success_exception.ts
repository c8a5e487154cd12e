import { logger } from '@/kernel/logger'
import { navigator } from '@/kernel/navigator'
import { session } from '@/session/session'
import { NetworkErrorType, type ResponseModel } from './response'

interface Reactions {
  fail?: (code: number, message: string) => void
  /** The server wants to see the slider captcha solved. */
  imageCodeAction?: () => void
  /** Whether a session that has ended leads to the login page. */
  needLogin?: boolean
}

const WANTED: Record<number, string> = {
  10010009: '需要邮箱验证码',
  10010011: '需要手机验证码',
  10010536: '需要图形验证码',
}

/** A refusal that brings the usual reactions with it. It is made for them, and not thrown. */
export class KxNotSuccessException {
  private constructor(
    readonly code: number,
    readonly message: string,
  ) {}

  static fromRespData(answer: ResponseModel, { fail, imageCodeAction, needLogin = false }: Reactions = {}) {
    const { code } = answer
    const message =
      code === NetworkErrorType.dataError.code
        ? NetworkErrorType.dataError.translatedMessage
        : (answer.message ?? 'error message')
    if (WANTED[code]) logger.logs(WANTED[code])
    // A player whose session has ended is told so wherever it shows.
    if (code === 401 && needLogin && !session.isLoggedIn) navigator.toNamed('/login')
    if (code === 10010536) imageCodeAction?.()
    fail?.(code, message)
    return new KxNotSuccessException(code, message)
  }

  toString() {
    return `NotSuccessException{respData: ${this.message}, code: ${this.code}}`
  }
}
