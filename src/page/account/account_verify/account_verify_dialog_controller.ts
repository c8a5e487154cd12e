import { UserRepository } from '@/api/account/user_repository'
import { KxToastWidget } from '@/common/toasts/kx_toast_widget'
import { Controller } from '@/kernel/controller'
import { logger } from '@/kernel/logger'
import { navigator } from '@/kernel/navigator'
import { single } from '@/kernel/requests'
import { TextField } from '@/kernel/text_field'
import type { ResponseModel } from '@/network/response'
import { storedCountries } from '@/page/country/stored_countries'
import { sixDigits } from '../form/six_digits'
import { logIn } from '../session/log_in'
import type { AccountVerifyDialogProps, LoginVerifyModel } from './account_verify_dialog'

declare module '@/kernel/locator' {
  interface Controllers {
    AccountVerifyDialogController: AccountVerifyDialogController
  }
}

export class AccountVerifyDialogController extends Controller {
  readonly code = new TextField('', sixDigits)
  private readonly _submission = single()

  constructor(private readonly _about: AccountVerifyDialogProps) {
    super()
  }

  get submitting() {
    return this._submission.busy
  }

  async sendCode() {
    const { scene, type, account } = this._about
    if (type === 'phone') return this._sendSms()
    await ask(
      scene === 'login'
        ? UserRepository.loginVerifyResentEmailCode(account)
        : UserRepository.verifyEmailSendCode(account),
    )
  }

  private async _sendSms() {
    const { account: mobile, loginInfo } = this._about
    let { mobileArea, areaCode } = this._about
    if (loginInfo?.mobileArea) {
      mobileArea = loginInfo.mobileArea
      areaCode = storedCountries().find((row) => String(row.mobileArea) === mobileArea)?.areaCode
      if (areaCode === undefined) return
    }
    if (mobileArea && areaCode)
      await ask(UserRepository.sendSmsCodeFromAllCase({ mobile, mobileArea, areaCode }))
    else KxToastWidget.showWarning('auth_multiple_areaCode_not_empty')
  }

  async submitVerify() {
    const { type, account, loginInfo, mobileArea = '', areaCode = '' } = this._about
    const code = this.code.text
    await this._submission(async () => {
      if (loginInfo) return this._login(loginInfo, code)
      const isBound = await ask(
        type === 'email'
          ? UserRepository.verifyEmailFromCode({ email: account, code })
          : UserRepository.verifyPhoneFromCode({ mobile: account, mobileArea, areaCode, code }),
      )
      if (!isBound) return
      navigator.backUntil('/accountverify')
      KxToastWidget.showSuccess(type === 'email' ? 'auth_email_success' : 'auth_phone_success')
    })
  }

  private async _login({ account, mobileArea, normal, password }: LoginVerifyModel, code: string) {
    const answer = await ask(
      UserRepository.loginFromVerifyCode({ account, mobileArea, normal, password, code }),
    )
    if (!answer) return
    logIn(answer.data.data, 'loginShowSnackbar')
    navigator.backUntil('/login')
    if (navigator.top?.name === '/login') navigator.back()
  }
}

/** Shows the player why the server refused; a lost connection is only logged. */
async function ask(request: Promise<ResponseModel>) {
  try {
    const answer = await request
    if (answer.code === 0) return answer
    KxToastWidget.showError(answer.message ?? '')
  } catch (error) {
    logger.logs(`error: ${String(error)}`)
  }
  return null
}
