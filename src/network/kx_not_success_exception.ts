import { logger } from '@/kernel/logger'
import { navigator } from '@/kernel/navigator'
import { session } from '@/session/session'
import { AnswerCode } from './answer_code'
import { NetworkErrorType, type ResponseModel } from './response'

interface Reactions {
  fail?: (code: number, message: string) => void
  /** The server wants to see the slider captcha solved. */
  imageCodeAction?: () => void
  /** Whether a session that has ended leads to the login page. */
  needLogin?: boolean
}

const WANTED: Record<number, string> = {
  [AnswerCode.emailCodeWanted]: '需要邮箱验证码',
  [AnswerCode.smsCodeWanted]: '需要手机验证码',
  [AnswerCode.captchaWanted]: '需要图形验证码',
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
    if (code === AnswerCode.sessionEnded && needLogin && !session.isLoggedIn) navigator.toNamed('/login')
    if (code === AnswerCode.captchaWanted) imageCodeAction?.()
    fail?.(code, message)
    return new KxNotSuccessException(code, message)
  }

  toString() {
    return `NotSuccessException{respData: ${this.message}, code: ${this.code}}`
  }
}
