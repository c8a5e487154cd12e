import { Controller } from '@/kernel/controller'
import { storedCountries } from '@/page/country/stored_countries'
import { session } from '@/session/session'
import { CheckedField } from '../form/checked_field'
import { emailRules, phoneDigits, phoneRules, withoutBlanks } from '../form/input_rules'
import { bindableContacts } from './bindable_contacts'
import type { VerifyCodeDialogProps, VerifyCodeDialogType } from './verify_code_dialog'

declare module '@/kernel/locator' {
  interface Controllers {
    VerifyCodeController: VerifyCodeController
  }
}

/** Where a one-time code goes. An address or number that is not bound yet is typed and checked first. */
export class VerifyCodeController extends Controller {
  currentType: VerifyCodeDialogType
  readonly emailController = new CheckedField(
    emailRules(() => session.user.email),
    withoutBlanks,
  )
  readonly phoneController = new CheckedField(
    phoneRules(
      () => this.mobileArea,
      () => session.user.mobileArea + session.user.mobile,
    ),
    phoneDigits,
  )

  constructor(private readonly _about: VerifyCodeDialogProps) {
    super()
    this.currentType = _about.type
    this.emailController.text = session.user.email
    this.phoneController.text = session.user.mobile
  }

  get byEmail() {
    return this.currentType === 'email' || this.currentType === 'unBindEmail'
  }

  /** The input for a contact that is not bound yet. */
  get field() {
    if (this.currentType === 'unBindEmail') return this.emailController
    return this.currentType === 'unBindMobile' ? this.phoneController : null
  }

  get hasChoice() {
    const { email, phone } = bindableContacts()
    return this.field !== null && email && phone
  }

  get mobileArea() {
    const { mobileArea, areaCode } = session.user
    const known = this._about.mobileAreaCode || mobileArea
    const country = storedCountries().find((row) => row.areaCode === areaCode)
    return String(known || country?.mobileArea || '65').replaceAll('+', '')
  }

  choose(type: VerifyCodeDialogType) {
    if (type === this.currentType) return
    this.currentType = type
    this._about.code.clear()
  }

  async send() {
    if (await this._isReady()) this._about.onSend(this._contact())
  }

  async confirm(isComplete: boolean) {
    const isReady = await this._isReady()
    if (isReady && isComplete) this._about.onConfirm(this._contact())
  }

  private async _isReady() {
    return !this.field || this.field.check({ singUp: true })
  }

  private _contact() {
    const { currentType: type, field, mobileArea } = this
    return { type, account: field?.text ?? this._about.account ?? '', mobileArea }
  }
}
