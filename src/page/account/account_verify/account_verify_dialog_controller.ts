import { bindContact } from '@/api/account/bind_contact'
import { UserRepository } from '@/api/account/user_repository'
import { KxToastWidget } from '@/common/toasts/kx_toast_widget'
import { Controller } from '@/kernel/controller'
import { navigator } from '@/kernel/navigator'
import { oneAtATime } from '@/kernel/requests'
import { TextField } from '@/kernel/text_field'
import { kxErrorMessage, NotSuccessException } from '@/network/response'
import { storedCountries } from '@/api/account/stored_countries'
import { isCodeSent } from '../form/sent_code'
import { sixDigits } from '../form/six_digits'
import { logIn, logInHere } from '../session/log_in'
import type { AccountVerifyDialogProps, LoginVerifyModel } from './account_verify_dialog'

declare module '@/kernel/locator' {
  interface Controllers {
    AccountVerifyDialogController: AccountVerifyDialogController
  }
}

export class AccountVerifyDialogController extends Controller {
  readonly code = new TextField('', sixDigits)
  private readonly _submission = oneAtATime()

  constructor(private readonly _about: AccountVerifyDialogProps) {
    super()
  }

  get submitting() {
    return this._submission.busy
  }

  async sendCode() {
    const request = this._send()
    return !!request && isCodeSent(request)
  }

  private _send() {
    const { scene, type, account } = this._about
    if (type === 'phone') return this._sendSms()
    return scene === 'login'
      ? UserRepository.loginVerifyResentEmailCode(account)
      : UserRepository.verifyEmailSendCode(account)
  }

  private _sendSms() {
    const { account: mobile, loginInfo } = this._about
    let { mobileArea, areaCode } = this._about
    if (loginInfo?.mobileArea) {
      mobileArea = loginInfo.mobileArea
      areaCode = storedCountries().find((row) => String(row.mobileArea) === mobileArea)?.areaCode
    }
    if (mobileArea && areaCode) return UserRepository.sendSmsCodeFromAllCase({ mobile, mobileArea, areaCode })
    KxToastWidget.showWarning('auth_multiple_areaCode_not_empty')
  }

  async submitVerify() {
    const { account, loginInfo, mobileArea, areaCode, type } = this._about
    const code = this.code.text
    await this._submission(async () => {
      if (loginInfo) return this._login(loginInfo, code)
      try {
        await bindContact(account, code, { mobileArea, areaCode })
        if (!this.isClosed) navigator.backUntil('/accountverify')
        KxToastWidget.showSuccess(type === 'email' ? 'auth_email_success' : 'auth_phone_success')
      } catch (error) {
        KxToastWidget.showError(kxErrorMessage(error))
      }
    })
  }

  private _login({ account, mobileArea, normal, password }: LoginVerifyModel, code: string) {
    const form = { account, mobileArea, normal, password, code }
    return logInHere(
      () => UserRepository.loginFromVerifyCode(form),
      (answer) => {
        if (answer.code !== 0) throw NotSuccessException.fromRespData(answer)
        logIn(answer.data.data, 'loginShowSnackbar')
        navigator.back()
      },
    )
  }
}
