/*
 * Sets a new password with the help of a one-time code, by e-mail or by SMS. While the player
 * types, each input is watched and its error text is worked out again. `confirmReset()` checks
 * both inputs and hands them to `_requestReset()`, which sends the reset through `attempt` and can
 * use a login to find out whether the new password is in force. The arguments of the constructor
 * decide throughout which variant of a request is sent.
 */
import { type PhoneOfArea, UserRepository } from '@/api/account/user_repository'
import { KxToastWidget } from '@/common/toasts/kx_toast_widget'
import { Controller } from '@/kernel/controller'
import { locator } from '@/kernel/locator'
import { navigator } from '@/kernel/navigator'
import { oneAtATime } from '@/kernel/requests'
import { TextField } from '@/kernel/text_field'
import { AnswerCode } from '@/network/answer_code'
import { attempt } from '@/network/attempt'
import { NotSuccessException } from '@/network/response'
import { watchPlace } from '@/session/session'
import type { TextKey } from '@/translation/message'
import { hideBeforeAt } from '../form/hide_before_at'
import { passwordRequirements } from '../form/input_rules'
import { isCodeSent } from '../form/sent_code'
import { sixDigits } from '../form/six_digits'
import { openSession } from '../session/log_in'

declare module '@/kernel/locator' {
  interface Controllers {
    ResetPasswordController: ResetPasswordController
  }
}

/** The account whose password was forgotten. A one-time code has been sent to it. */
export interface ResetPasswordArguments {
  account: string
  /** The account as the login page shows it, with its dialling code. */
  display: string
  isEmail: boolean
  /**
   * The SMS code is requested with `area` alone, so the number in it has to belong to `account`.
   */
  area: PhoneOfArea
}

/**
 * The server's answers to a login with the right password. It asks for a one-time code only if the password is right.
 */
const RIGHT_PASSWORD = [0, AnswerCode.emailCodeWanted, AnswerCode.smsCodeWanted]

/**
 * The order in `passwordRequirements` matters: the first entry keeps its other properties below
 * but gets a different `isMet`.
 */
const [letter, ...otherRequirements] = passwordRequirements

/** The requirements that the page ticks off. Unlike at registration, a lower-case letter is needed. */
export const newPasswordRequirements = [
  { ...letter, isMet: (password: string) => /[a-z]/.test(password) },
  ...otherRequirements,
]

/** Sets a new password, for which the player needs a one-time code. */
export class ResetPasswordController extends Controller {
  readonly code = new TextField('', sixDigits)
  readonly newPassword = new TextField()
  otpError: TextKey | '' = ''
  newPasswordError: TextKey | '' = ''

  /**
   * Its `busy` is what `isLoading` returns. `sendCode()` doesn't go through it, so asking for
   * another code leaves `isLoading` unchanged.
   */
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
    // '9171234567' becomes '91***67'. A text of up to 4 characters stays whole, since its first
    // and last two would reveal it anyway.
    const number = account.length > 4 ? `${account.slice(0, 2)}***${account.slice(-2)}` : account
    return isEmail ? number : `+${area.mobileArea} ${number}`
  }

  /**
   * Returns the text key of the first failed check, or '' if there is none. An empty password is
   * no problem here, so clearing the input removes its error; `confirmReset()` deals with that
   * case itself.
   */
  private _passwordProblem() {
    const password = this.newPassword.text
    if (!password) return ''
    // Refuses blanks, because the login page doesn't accept them in passwords.
    if (/\s/.test(password)) return 'auth_password_error1'
    return newPasswordRequirements.find(({ isMet }) => !isMet(password))?.text ?? ''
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
    const [code, password] = [this.code.text, this.newPassword.text]
    if (!code) this.otpError = 'auth_required'
    if (!password) this.newPasswordError = 'auth_required'
    // Returns only after both checks, so that two empty inputs are both marked.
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
        // Tries the new password. A code in `RIGHT_PASSWORD` gives `true` and `wrongPassword`
        // gives `false`; other codes say nothing about the password and give `null`. Nobody is
        // logged in by this: `openSession()` ends the unused session.
        async isDone() {
          const { code } = await openSession(UserRepository.userLogin(login))
          const isRight = RIGHT_PASSWORD.includes(code)
          return isRight || code === AnswerCode.wrongPassword ? isRight : null
        },
        onDone: (isLate) => {
          const isHere = isStillHere()
          // Silent if the result comes in time and the page is still open, because the player then
          // sees the return to the login page.
          if (isLate || !isHere) KxToastWidget.showSuccess('auth_password_updated')
          if (isHere) navigator.backUntil('/login')
          // The login page may be gone by now, and its controller with it.
          if (locator.isRegistered('LoginController', 'login'))
            locator.find('LoginController', 'login').clearPassword()
        },
      }),
    )
  }
}
