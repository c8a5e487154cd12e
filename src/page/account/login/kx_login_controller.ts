import { type PhoneOfArea, UserRepository } from '@/api/account/user_repository'
import { ViewState } from '@/common/status/view_state'
import { KxToastWidget } from '@/common/toasts/kx_toast_widget'
import { isEmailAddress } from '@/common/validators/email_address'
import { callingCodeOf, isPhoneNumber } from '@/common/validators/phone_number'
import { Controller } from '@/kernel/controller'
import { locator } from '@/kernel/locator'
import { logger } from '@/kernel/logger'
import { navigator } from '@/kernel/navigator'
import { latest } from '@/kernel/requests'
import { AnswerCode } from '@/network/answer_code'
import { kxErrorMessage, type ResponseModel } from '@/network/response'
import { watchPlace } from '@/session/session'
import { StringTranslationArgs, type TextKey, tr } from '@/translation/message'
import { SliderCaptcha } from '../account_safe_verify/slider_captcha'
import { AccountVerifyDialog, type LoginVerifyModel } from '../account_verify/account_verify_dialog'
import { untilCorrected } from '../form/until_corrected'
import { KxBlacklistDialog } from '../session/kx_blacklist_dialog'
import { logIn, logInHere } from '../session/log_in'
import { LoginState } from './kx_login_state'

declare module '@/kernel/locator' {
  interface Controllers {
    LoginController: LoginController
  }
}

const KINDS: Record<string, TextKey> = { email: 'auth_email', mobile: 'auth_mobile', normal: 'auth_normal' }
const OUTSIDE_ACCOUNTS = ['google', 'telegram'] as const

/** The codes of login errors that concern the account. They are shown as a toast, all others below the password. */
const OF_THE_ACCOUNT = [AnswerCode.noAccount, AnswerCode.accountRefused, AnswerCode.loginRefused]

/**
 * Logs in with a single input for e-mail address, phone number or login id. A second instance, tagged
 * "forgetpassword", belongs to the page for a forgotten password.
 */
export class LoginController extends Controller {
  readonly state = new LoginState()
  readonly areacodeController = locator.find('AreacodeController')

  private readonly _rootController = locator.find('RootController')
  private readonly _request = untilCorrected(() => `${this.account}\n${this.state.password.text}`)
  private readonly _newestCheck = latest()

  constructor(
    readonly tag: 'login' | 'forgetpassword',
    private readonly _closePage: () => void,
  ) {
    super()
  }

  get isLoading() {
    return this._request.busy
  }

  override onInit() {
    // Doesn't watch `mobileArea`, which may load after a login was refused: that would hide the login's error.
    this.watch(
      () => this.displayAccount,
      () => this.accountChanged(),
    )
    this.watch(
      () => this.state.password.text,
      () => (this.state.passwordError = ''),
    )
    this.watch(
      () => this.state.account.focused,
      (hasFocus) => {
        if (!hasFocus) this.accountFocus().catch((error) => logger.logs(`error: ${String(error)}`))
      },
    )
  }

  override onReady() {
    void this.getLoginType()
  }

  /** Busy until the server has sent the login methods, such as phone number or e-mail address. */
  get viewState() {
    if (this._rootController.loginTypes.length) return ViewState.idle
    return this.state.loadFailed ? ViewState.error : ViewState.busy
  }
  get accountHint() {
    const kinds = Object.keys(KINDS).filter((kind) => this._offers(kind))
    return kinds.map((kind) => tr(KINDS[kind]!)).join(' / ')
  }
  get triLoginTypes() {
    return OUTSIDE_ACCOUNTS.filter((kind) => this._offers(kind))
  }
  private _offers(kind: string) {
    return this._rootController.loginTypes.some(({ type }) => type?.includes(kind))
  }

  async getLoginType() {
    this.state.loadFailed = false
    await this._rootController.getLoginType()
    this.state.loadFailed = !this._rootController.loginTypes.length
  }

  get account() {
    return this.state.account.text
  }
  get isPhone() {
    return /^\+?\d{6,}$/.test(this.account)
  }
  /** Whether the phone number was typed with its dialling code, as "+63…". */
  get isWholeNumber() {
    return this.isPhone && this.account.startsWith('+')
  }
  get isEmail() {
    return this.account.includes('@')
  }
  /** The kind of account, as the server wants it: 1 for a login id, 0 for an e-mail address or a phone number. */
  get normal() {
    return this.isPhone || this.isEmail ? 0 : 1
  }
  get mobileArea() {
    const own = this.isWholeNumber ? callingCodeOf(this.account) : undefined
    return own ?? this.areacodeController.mobileArea.replaceAll('+', '')
  }
  get displayAccount() {
    return this.isPhone && !this.isWholeNumber ? `${this.mobileArea} ${this.account}` : this.account
  }

  accountChanged() {
    this._newestCheck.drop()
    void this.checkAreacode()
    this.state.accountError = this._accountProblem()
    // Hides the error of the last login, which was about another account.
    this.state.passwordError = ''
  }

  private _accountProblem() {
    const { account, isPhone } = this
    // Refuses characters that e-mail addresses can't have. After the "@", fewer are allowed than before it.
    if (/[^\w@.!#$%&'*+/=?^`{|}~-]|@.*[^a-z\d@.-]/i.test(account)) return 'auth_user_name_error'
    if (account.startsWith('@')) return StringTranslationArgs.trCurlyArg('auth_account_error1', '@')
    if (account.startsWith('.')) return 'auth_account_error2'
    if (isPhone) return !this.mobileArea || isPhoneNumber(this.mobileArea, account) ? '' : 'auth_phone_error'
    if (this.tag === 'forgetpassword' && account && !isEmailAddress(account))
      return 'auth_multiple_emailError1_2'
    return ''
  }

  /** Loads the countries if the account is a phone number whose dialling code isn't known yet. */
  async checkAreacode() {
    if (!this.isPhone || this.mobileArea) return
    await this.areacodeController.featchCountryList().catch((error) => logger.logs(String(error)))
  }

  /** On the page for a forgotten password, shows an error if the account doesn't exist. */
  async accountFocus() {
    if (this.tag !== 'forgetpassword' || !(this.isPhone || this.isEmail)) return
    await this._newestCheck(this._exists(), (exists) => {
      this.state.accountError = exists ? '' : 'auth_not_exist'
    })
  }

  private async _exists() {
    await this.checkAreacode()
    const { account, mobileArea } = this
    return UserRepository.userAccountExist(
      this.isEmail ? { email: account } : { mobile: account, mobileArea },
    )
  }

  login() {
    const isComplete = [this._checkAccount(), this._checkPassword()]
    if (!isComplete.includes(false)) void this._login()
  }

  private _checkAccount() {
    if (!this.account) this.state.accountError = 'auth_required'
    return this.account !== ''
  }
  private _checkPassword() {
    const password = this.state.password.text
    if (!password) this.state.passwordError = 'auth_required'
    return password !== ''
  }

  private async _login() {
    const { account, normal, isPhone, state } = this
    const loginInfo: LoginVerifyModel = { account, password: state.password.text, normal }
    const ask = async () => {
      await this.checkAreacode()
      if (isPhone) loginInfo.mobileArea = this.mobileArea
      return UserRepository.userLogin({ ...loginInfo, ...state.captcha })
    }
    await this._request(() => logInHere(ask, (answer) => this._answered(answer, loginInfo)))
  }

  private _answered({ code, message, data }: ResponseModel, loginInfo: LoginVerifyModel) {
    const text = message ?? ''
    if (code === 0) {
      logIn(data.data, 'loginShowSnackbar', { type: 1 })
    } else if (loginInfo.account !== this.account || loginInfo.password !== this.state.password.text) {
      // Shows nothing, because the player has corrected his entries in the meantime.
    } else if (code === AnswerCode.emailCodeWanted) {
      AccountVerifyDialog.show({ scene: 'login', type: 'email', account: text, loginInfo })
    } else if (code === AnswerCode.smsCodeWanted) {
      // The server's message is the phone number that the code was sent to: "+63 9171234567".
      const words = text.split(' ')
      const mobileArea = words[0]!.replaceAll('+', '')
      AccountVerifyDialog.show({
        scene: 'login',
        type: 'phone',
        account: words.at(-1)!,
        loginInfo: { ...loginInfo, mobileArea },
      })
    } else if (code === AnswerCode.captchaWanted) {
      void this.imageCode()
    } else if (code === AnswerCode.banned) {
      KxBlacklistDialog.showLiveSupport()
    } else if (OF_THE_ACCOUNT.includes(code)) {
      KxToastWidget.showError(text || 'error message')
    } else {
      this.state.passwordError = text || 'error message'
    }
  }

  /** Shows a captcha, and retries the login once it is solved. */
  async imageCode() {
    const captcha = await SliderCaptcha.show({
      account: this.account,
      mobileArea: this.isPhone ? this.mobileArea : undefined,
      type: '1',
      normal: String(this.normal),
    })
    if (!captcha) return
    this.state.captcha = captcha
    void this._login()
  }

  /** For a forgotten password: has the server send a one-time code, then opens the page that asks for it. */
  async sendCode() {
    if (!this._checkAccount()) return
    if (!this.isPhone && !this.isEmail) this.state.accountError = 'auth_multiple_emailError1_2'
    if (this.state.accountError) return
    const isStillHere = watchPlace()
    await this._request(async () => {
      await this.checkAreacode()
      const { account, displayAccount: display, isEmail, mobileArea } = this
      const area = { mobile: account, mobileArea, areaCode: this.areacodeController.areaCode }
      try {
        const { code, message } = await this._sendCodeTo(area)
        // Ignores the answer if the player has typed another account or left the page in the meantime.
        if (account !== this.account || !isStillHere()) return
        if (code === 0) navigator.toNamed('/resetpassword', { account, display, isEmail, area })
        else this.state.accountError = code === AnswerCode.noAccount ? 'auth_not_exist' : (message ?? '')
      } catch (error) {
        KxToastWidget.showError(kxErrorMessage(error))
      }
    })
  }

  private async _sendCodeTo(phone: PhoneOfArea): Promise<{ code: number; message?: string | null }> {
    if (this.isEmail) return UserRepository.resetPasswordSendEmailCode(this.account)
    return (await this._exists())
      ? UserRepository.sendSmsCodeFromAllCase(phone)
      : { code: AnswerCode.noAccount }
  }

  /** Called after a new password was set, because the typed one is out of date. */
  clearPassword() {
    this.state.password.clear()
    this.state.passwordError = ''
  }

  async toCreateAccount() {
    if (await navigator.toNamed('/register')) this._closePage()
  }
  toForgetPassword() {
    navigator.toNamed('/forgetpassword')
  }
}
