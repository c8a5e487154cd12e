import { type PhoneOfArea, UserRepository } from '@/api/account/user_repository'
import { KxToastWidget } from '@/common/toasts/kx_toast_widget'
import { Controller } from '@/kernel/controller'
import { navigator } from '@/kernel/navigator'
import { oneAtATime } from '@/kernel/requests'
import { hideKeyboard } from '@/kernel/screen'
import { TextField } from '@/kernel/text_field'
import { AnswerCode } from '@/network/answer_code'
import { attempt } from '@/network/attempt'
import { NotSuccessException } from '@/network/response'
import { watchPlace } from '@/session/session'
import type { TextKey } from '@/translation/message'
import { hideBeforeAt } from '../form/hide_before_at'
import { passwordWishes } from '../form/input_rules'
import { isCodeSent } from '../form/sent_code'
import { sixDigits } from '../form/six_digits'
import { openSession } from '../session/log_in'

declare module '@/kernel/locator' {
  interface Controllers {
    ResetPasswordController: ResetPasswordController
  }
}

/** Whose password was forgotten; the code is on its way there. */
export interface ResetPasswordArguments {
  account: string
  /** The same, as the page shows it. */
  display: string
  isEmail: boolean
  area: PhoneOfArea
}

/** How a login with it is answered. Only who has told it is asked for a code. */
const RIGHT_PASSWORD = [0, AnswerCode.emailCodeWanted, AnswerCode.smsCodeWanted]

const [letter, ...otherWishes] = passwordWishes

/** What the page ticks off while the new password is typed. Here a capital letter is not enough. */
export const newPasswordWishes = [
  { ...letter, isMet: (password: string) => /[a-z]/.test(password) },
  ...otherWishes,
]

/** Sets a new password for whoever can tell the code. */
export class ResetPasswordController extends Controller {
  readonly code = new TextField('', sixDigits)
  readonly newPassword = new TextField()
  otpError: TextKey | '' = ''
  newPasswordError: TextKey | '' = ''

  private readonly _request = oneAtATime()

  constructor(private readonly _about: ResetPasswordArguments) {
    super()
  }

  override onInit() {
    this.watch(
      () => this.code.text,
      (code) => (this.otpError = code.length === 6 ? '' : 'auth_opt_error'),
    )
    this.watch(
      () => this.newPassword.text,
      () => (this.newPasswordError = this._passwordProblem()),
    )
  }

  get isLoading() {
    return this._request.busy
  }

  get displayAccount() {
    const { account, isEmail, area } = this._about
    if (account.includes('@')) return hideBeforeAt(account)
    const number = account.length > 4 ? `${account.slice(0, 2)}***${account.slice(-2)}` : account
    return isEmail ? number : `+${area.mobileArea} ${number}`
  }

  private _passwordProblem() {
    const password = this.newPassword.text
    if (!password) return ''
    // The login page takes no blanks.
    if (/\s/.test(password)) return 'auth_password_error1'
    return newPasswordWishes.find(({ isMet }) => !isMet(password))?.text ?? ''
  }

  sendCode() {
    const { account, isEmail, area } = this._about
    return isCodeSent(
      isEmail
        ? UserRepository.resetPasswordSendEmailCode(account)
        : UserRepository.sendSmsCodeFromAllCase(area),
    )
  }

  confirmReset() {
    hideKeyboard()
    const [code, password] = [this.code.text, this.newPassword.text]
    if (!code) this.otpError = 'auth_required'
    if (!password) this.newPasswordError = 'auth_required'
    if (!code || !password) return
    if (this._passwordProblem()) this.newPasswordError = 'auth_multiple_password_compliant'
    else void this._requestReset(code, password)
  }

  private _requestReset(code: string, password: string) {
    const { account, isEmail, area } = this._about
    const { mobileArea } = area
    const login = { account, password, mobileArea: isEmail ? undefined : mobileArea, normal: 0 }
    const isStillHere = watchPlace()
    return this._request(() =>
      attempt({
        key: `reset password of ${account}`,
        async send() {
          const answer = await (isEmail
            ? UserRepository.resetPasswordFromEmailCode({ email: account, password, code })
            : UserRepository.resetPasswordFromSmsCode({ mobile: account, mobileArea, code, password }))
          if (answer.code !== 0) throw new NotSuccessException(answer.code, answer.message ?? '')
        },
        async isDone() {
          const { code } = await openSession(UserRepository.userLogin(login))
          const isRight = RIGHT_PASSWORD.includes(code)
          return isRight || code === AnswerCode.wrongPassword ? isRight : null
        },
        onDone: (isLate) => {
          const isHere = isStillHere()
          if (isLate || !isHere) KxToastWidget.showSuccess('auth_password_updated')
          if (isHere) navigator.backUntil('/login')
        },
      }),
    )
  }
}
