import { bindableContacts } from '@/api/account/bindable_contacts'
import { KxToastWidget } from '@/common/toasts/kx_toast_widget'
import { Controller } from '@/kernel/controller'
import { locator } from '@/kernel/locator'
import { oneAtATime } from '@/kernel/requests'
import { kxErrorMessage } from '@/network/response'
import { storedCountries } from '@/api/account/stored_countries'
import { session } from '@/session/session'
import { CheckedField } from '../form/checked_field'
import { emailRules, phoneDigits, phoneRules, withoutBlanks } from '../form/input_rules'
import type { CodeContact, OpenCodeDialog, VerifyCodeDialogType } from './verify_code_dialog'

declare module '@/kernel/locator' {
  interface Controllers {
    VerifyCodeController: VerifyCodeController
  }
}

/**
 * Has the server send a one-time code, and submits the code that the player types. A new e-mail address or phone
 * number has to be typed and checked first.
 */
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

  private readonly _sending = oneAtATime()
  private readonly _confirming = oneAtATime()

  constructor(private readonly _about: OpenCodeDialog) {
    super()
    this.currentType = _about.type
  }

  override onInit() {
    if (!this.field) return
    this._prefill(this.emailController, () => session.user.email)
    this._prefill(this.phoneController, () => session.user.mobile)
    // Reloads the account: the player may have bound an e-mail address or phone number on another device.
    void locator.find('UserService').fetchAccountInfo()
  }

  /** Fills in the player's own e-mail address or phone number, unless he has typed into the field. */
  private _prefill(field: CheckedField, own: () => string) {
    this.watch(
      own,
      (now) => {
        if (!field.isTouched) field.text = now
      },
      { immediate: true },
    )
  }

  get isBusy() {
    return this._confirming.busy || this._about.isBusy?.() === true
  }

  get byEmail() {
    return this.currentType === 'email' || this.currentType === 'unBindEmail'
  }

  /** The input for a new e-mail address or phone number; `null` if the code is sent to the account's current one. */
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
    return !!(await this._sending(() => this._passContact((contact) => this._about.onSend(contact))))
  }

  async confirm(isComplete: boolean) {
    const { code, onConfirm } = this._about
    if (this.isBusy) return
    await this._confirming(() => this._passContact((contact) => isComplete && onConfirm(contact, code.text)))
  }

  /** Checks the typed e-mail address or phone number, then calls `use` with it. Shows an error if either fails. */
  private async _passContact(use: (contact: CodeContact) => unknown) {
    try {
      // Stops if the typed text is invalid, or if the player has closed the dialog during the check.
      if (!(await this._isReady()) || this.isClosed) return false
      await use(this._contact())
      return true
    } catch (error) {
      KxToastWidget.showError(kxErrorMessage(error))
      return false
    }
  }

  private async _isReady() {
    return !this.field || this.field.check({ singUp: true })
  }

  private _contact(): CodeContact {
    const { currentType: type, field, mobileArea } = this
    return { type, account: field?.text ?? this._about.account ?? '', mobileArea }
  }
}
