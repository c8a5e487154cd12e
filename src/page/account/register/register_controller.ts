import { PlatformEntity } from '@/api/account/platform_entity'
import { RegisterType } from '@/api/account/register_type'
import { type Captcha, type Country, UserRepository } from '@/api/account/user_repository'
import { siteFields } from '@/api/root/site_fields'
import { KxToastWidget } from '@/common/toasts/kx_toast_widget'
import { Controller } from '@/kernel/controller'
import { EventBusUtils } from '@/kernel/event_bus'
import { real, writeJson } from '@/kernel/json'
import { locator } from '@/kernel/locator'
import { reportError } from '@/kernel/logger'
import type { Layer } from '@/kernel/navigator'
import { KxSharedPrefsUtil } from '@/kernel/preferences'
import { oneAtATime, shared } from '@/kernel/requests'
import { hideKeyboard } from '@/kernel/screen'
import { TextField } from '@/kernel/text_field'
import { AnswerCode } from '@/network/answer_code'
import { handleRefusal } from '@/network/call_api'
import { kxErrorMessage, type ResponseModel } from '@/network/response'
import { showCountryPage } from '@/page/country/show_country_page'
import { watchPlace } from '@/session/session'
import { SliderCaptcha } from '../account_safe_verify/slider_captcha'
import { VerifyCodeDialog } from '../account_verify/verify_code_dialog'
import { CheckedField } from '../form/checked_field'
import { emailRules, nameRules, phoneDigits, phoneRules, withoutBlanks } from '../form/input_rules'
import { cacheInputVals, tempCacheInputData } from '../form/register_input_cache'
import { sixDigits } from '../form/six_digits'
import { checkFields } from '../form/checked_field'
import { untilCorrected } from '../form/until_corrected'
import { logIn, openSession } from '../session/log_in'
import { openAccount } from '../session/open_account'
import { RegisterForm, RegisterState } from './register_state'

declare module '@/kernel/locator' {
  interface Controllers {
    RegisterController: RegisterController
  }
}

const pause = (milliseconds: number) => new Promise((done) => setTimeout(done, milliseconds))

/** Registers a player by e-mail address, phone number or login id: whatever the operator offers in his country. */
export class RegisterController extends Controller {
  readonly state = new RegisterState()

  readonly emailController = new CheckedField(emailRules(), withoutBlanks)
  readonly phoneController = new CheckedField(
    phoneRules(() => this.phoneMobileArea),
    phoneDigits,
  )
  /** The input for the login id. */
  readonly accountController = new CheckedField(nameRules('auth_account_exist'), withoutBlanks)
  readonly forms = {
    [RegisterType.email]: new RegisterForm('email', this.emailController),
    [RegisterType.phone]: new RegisterForm('mobile', this.phoneController),
    [RegisterType.account]: new RegisterForm('accountName', this.accountController),
  }
  readonly codeController = new TextField('', sixDigits)

  private readonly _temp = locator.find('RootController').state.registerTemp
  private readonly _signUp = untilCorrected(() => this.form.fields.map(({ text }) => text).join('\n'))
  private readonly _request = oneAtATime()
  private _captcha: Captcha = {}
  private _codeDialog: Layer | undefined

  override onInit() {
    for (const field of Object.values(this.forms).flatMap((form) => form.fields))
      this.watch(
        () => field.focused,
        (hasFocus) => {
          if (!hasFocus) field.check().catch(reportError)
        },
      )
    this.watch(
      () => this.phoneMobileArea,
      () => this.phoneController.checkAgain().catch(reportError),
    )
    this.loadCache()
    tempCacheInputData(this, this._temp)
    this._askAnew()
    EventBusUtils.listen({ network: () => this._askAnew() })
  }

  /** Doesn't wait for requests that are pending: one from before the connection was lost may never be answered. */
  private _askAnew() {
    const { registerPlatform, getSysCountryList } = UserRepository
    for (const { drop } of [this.requestPlateFormDatas, registerPlatform, getSysCountryList]) drop()
    void this.requestPlateFormDatas()
  }

  cacheInputVals() {
    cacheInputVals(this, this._temp)
  }

  /** Shows the registration methods of the last visit until the server has answered. */
  loadCache() {
    this.state.countries = KxSharedPrefsUtil.getJson('country_list') ?? []
    const platform = KxSharedPrefsUtil.getJson('register_plateForm', (json) => PlatformEntity.fromJson(json))
    if (platform) this._usePlatform(platform)
  }

  requestPlateFormDatas = shared(async () => {
    this.state.loadFailed = false
    try {
      await Promise.all([
        UserRepository.registerPlatform().then((platform) => this._usePlatform(platform)),
        UserRepository.getSysCountryList().then((countries) => (this.state.countries = countries)),
      ])
    } catch (error) {
      reportError(error)
      this.state.loadFailed = true
    }
  })

  /** Waits until the country of the visitor has loaded. If that fails, shows an error and returns `false`. */
  async waitForCountry(form = this.form) {
    if (this.countryOf(form)) return true
    await this.requestPlateFormDatas()
    if (this.state.loadFailed) KxToastWidget.showError('popup_newWork_toast')
    return !this.state.loadFailed
  }

  private _usePlatform({ ipAreaCode, areaCode, defaultAreaCode, registerMap }: PlatformEntity) {
    const { state } = this
    state.ipAreaCode = ipAreaCode ?? areaCode ?? defaultAreaCode ?? ''
    state.registerMap = (registerMap ?? {}) as RegisterState['registerMap']
    const { registerTypes: offered } = state
    // The methods stored on an earlier visit may be outdated. A form that the player has begun to fill in stays.
    const isBegun = this.form.fields.some(({ isTouched }) => isTouched)
    if (!isBegun && !offered.includes(state.registerType))
      state.registerType = offered[0] ?? RegisterType.noon
  }

  titleChanged(index: number) {
    hideKeyboard()
    this.state.registerType = this.state.registerTypes[index]!
  }

  get form() {
    return this.forms[this.state.registerType || RegisterType.account]
  }
  countryOf({ chosenCountry }: RegisterForm): Country | null {
    const { countries, ipAreaCode } = this.state
    return chosenCountry ?? countries.find(({ areaCode }) => areaCode === ipAreaCode) ?? null
  }
  get phoneMobileArea(): string {
    return this.countryOf(this.forms[RegisterType.phone])?.mobileArea ?? ''
  }

  /** Lets the player choose a country for `form`, or else for the form that is shown when he has chosen. */
  async regionSelect(form?: RegisterForm) {
    const rows = this.state.countryList.map((country) => ({
      ...country,
      name: country.localeName,
      code: country.areaCode,
    }))
    const country = await showCountryPage(this.countryOf(form ?? this.form)?.localeName ?? '', {
      regitserFlags: rows.length ? rows : undefined,
      registerType: this.state.registerType,
    })
    if (country) (form ?? this.form).chosenCountry = country
  }

  async signUpTap() {
    const isStillHere = watchPlace()
    await this._signUp(async () => {
      if (!this.state.isAgree) return KxToastWidget.showWarning('auth_agree_error')
      const { form } = this
      if (!(await this.waitForCountry()) || !(await checkFields(form.fields))) return
      if (form !== this.form || !isStillHere()) return
      // Stays busy for a second, so that a double tap doesn't register twice after a quick refusal.
      await Promise.all([this.requestRegister(), pause(1000)])
    })
  }

  get isRegistering() {
    return this._signUp.busy || this._request.busy
  }

  requestRegister(more: Captcha & { code?: string } = {}) {
    return this._request(async () => {
      try {
        await this._open(more, (answer) => {
          if (answer.code === 0) this._registered(answer)
          else void this._refused(answer, more)
        })
      } catch (error) {
        KxToastWidget.showError(kxErrorMessage(error))
      }
    })
  }

  private _open(more: Captcha & { code?: string }, answered: (answer: ResponseModel) => void) {
    const { contact, contactName, userNameController: userName, passwordController: password } = this.form
    const normal = contact === this.accountController ? 1 : 0
    const mobileArea = contact === this.phoneController ? this.phoneMobileArea : undefined
    const login = { account: contact.text, password: password.text, mobileArea, normal }
    const about = { [contactName]: contact.text, mobileArea }
    return openAccount({
      account: `${mobileArea ?? ''}${contact.text}`,
      userName: userName.text,
      register: async () => UserRepository.userRegister(await this._registration(more)),
      async logIn() {
        // Tries to log in only if the account exists: after a few failed logins, the server wants a captcha solved.
        if (!(await UserRepository.userAccountExist(about))) return false
        const answer = await openSession(UserRepository.userLogin(login))
        return answer.code === 0 ? answer : null
      },
      answered,
    })
  }

  private async _registration({ captchaId, width = 0, x = 0, code }: Captcha & { code?: string }) {
    const { form } = this
    const { mobileArea = '', areaCode = this.state.ipAreaCode } = this.countryOf(form) ?? {}
    const { taskConfigId, taskId, ...invitation } = this.state.invitation
    return {
      ...(captchaId && { width: real(width), x: real(x), captchaId }),
      username: form.userNameController.text,
      password: form.passwordController.text,
      mobileArea,
      areaCode: areaCode.toUpperCase(),
      [form.contactName]: form.contact.text,
      code,
      ...invitation,
      otherParam: taskConfigId && taskId ? writeJson({ taskConfigId, taskId }) : undefined,
      channelId: (await siteFields()).channelId,
    }
  }

  private _registered({ data }: ResponseModel) {
    this._codeDialog?.close()
    logIn(data.data, 'registerShowSnackbar', { type: 2 })
    void locator.find('UserService').postAddRecent()
  }

  private async _refused({ code, message }: ResponseModel, sent: { code?: string }) {
    if (code === AnswerCode.captchaWanted) {
      const captcha = await this.imageCode()
      if (captcha) await this.requestRegister({ ...captcha, code: sent.code })
    } else if (code === AnswerCode.emailCodeWanted) {
      this._askCode('email')
    } else if (code === AnswerCode.smsCodeWanted) {
      this._askCode('mobile')
    } else {
      KxToastWidget.showError(message ?? 'error message')
      // The player may have typed another code in the meantime.
      if (code === AnswerCode.wrongCode && this.codeController.text === sent.code) this.codeController.clear()
    }
  }

  /** Shows a captcha; resolves with nothing if the player gives up. */
  async imageCode() {
    const { contact } = this.form
    const captcha = await SliderCaptcha.show({
      account: contact === this.accountController ? '' : contact.text,
      mobileArea: contact === this.phoneController ? this.phoneMobileArea : undefined,
    })
    this._captcha = captcha ?? this._captcha
    return captcha
  }

  /** Opens a dialog for the one-time code that the server has sent, then repeats the registration with that code. */
  private _askCode(type: 'email' | 'mobile') {
    this._codeDialog?.close()
    this._codeDialog = VerifyCodeDialog.show({
      type,
      account: this.form.contact.text,
      mobileAreaCode: this.phoneMobileArea,
      isSent: true,
      code: this.codeController,
      isBusy: () => this._request.busy,
      onSend: () => this.requestVerify(type, this._captcha),
      onConfirm: (_, code) => this.requestRegister({ code }),
    }).layer
  }

  /** Has the server send another code, after a captcha if it wants one. Throws if no code is sent. */
  async requestVerify(type: 'email' | 'mobile', captcha: Captcha): Promise<void> {
    const { text } = this.form.contact
    const { mobileArea = '', areaCode = '' } = this.countryOf(this.form) ?? {}
    const answer = await (type === 'email'
      ? UserRepository.registerEmailCode({ account: text, ...captcha })
      : UserRepository.registerPhoneCode({ mobile: text, mobileArea, areaCode, ...captcha }))
    if (answer.code === 0) return
    const solved = answer.code === AnswerCode.captchaWanted && (await this.imageCode())
    if (!solved) throw handleRefusal(answer)
    await this.requestVerify(type, solved)
  }
}
