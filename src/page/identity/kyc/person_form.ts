import { type KycForm, UserRepository } from '@/api/account/user_repository'
import { idTypeIndexOf } from '@/api/identity/document_types'
import { emailWarning } from '@/api/identity/email_warning'
import { KycAccountBean, KycLevelBean } from '@/api/identity/kyc_beans'
import { convertDate, shownDate } from '@/api/identity/kyc_dates'
import { KycDraft } from '@/api/identity/kyc_draft'
import { obfuscateEmail, obfuscatePhoneNumber, obfuscateString } from '@/api/identity/masked_texts'
import { withoutBlanks } from '@/common/inputs/form_filters'
import { KxToastWidget } from '@/common/toasts/kx_toast_widget'
import { isPhoneNumber } from '@/common/validators/phone_number'
import { Controller } from '@/kernel/controller'
import { EventBusUtils } from '@/kernel/event_bus'
import { single } from '@/kernel/requests'
import { kxErrorMessage } from '@/network/response'
import { FieldDataBean } from '../fields/field_data_bean'
import { MaskedField } from '../fields/masked_field'

const NO_PHONE_NUMBER = 10010509

/** Level 1, the person and the document. A part of every controller whose page asks for it. */
export class PersonForm extends Controller {
  accountBean = new KycAccountBean()
  levelOneBean = new KycLevelBean()

  readonly firstName = new FieldDataBean('auth_first_name')
  readonly lastName = new FieldDataBean('auth_last_name')
  readonly birthDate = new FieldDataBean('auth_date_of_birth')
  readonly city = new FieldDataBean('auth_city')
  readonly postalCode = new FieldDataBean('auth_postal_code')
  readonly residentialAddress = new FieldDataBean('auth_residential_address')
  readonly mobile = new MaskedField('wallet_phone', obfuscatePhoneNumber, withoutBlanks)
  readonly email = new MaskedField('auth_email', obfuscateEmail, withoutBlanks)
  readonly idNumber = new MaskedField('auth_id_number', obfuscateString)
  readonly idValidTimeStart = new FieldDataBean('auth_id_valid_time')
  readonly idValidTimeEnd = new FieldDataBean('auth_id_valid_time')
  /** The chosen document's place in `idTypeList`. */
  typeIndex = 1

  private readonly _draft = new KycDraft()
  private readonly _submitting = single()
  /** The entries as they were loaded or taken; `null` until the form is filled. */
  private _settled: string | null = null

  override onInit() {
    this.watch(
      () => this.mobile.focused,
      (isFocused) => !isFocused && this._checkMobile(),
    )
    this.watch(
      () => this.email.focused,
      (isFocused) => !isFocused && this._checkEmail(),
    )
    // The camera, like any other app above this one, may end it.
    EventBusUtils.listen({ 'app-onInactive': () => this._keep() })
  }
  override onClose() {
    this._keep()
  }

  /** All that is typed or picked, by the names of the record. */
  private get _fields() {
    const { firstName, lastName, birthDate, city, postalCode, residentialAddress } = this
    const { mobile, email, idNumber, idValidTimeStart, idValidTimeEnd } = this
    return {
      ...{ firstName, lastName, birthDate, city, postalCode, residentialAddress },
      ...{ mobile, email, idNumber, idValidTimeStart, idValidTimeEnd },
    }
  }
  private get _entries() {
    return JSON.stringify([this.typeIndex, ...Object.values(this._fields).map(({ text }) => text)])
  }

  get isAllFieldsFilled() {
    const isComplete = Object.values(this._fields).every(({ text }) => text.trim())
    return isComplete && !this.mobile.error && !this.email.error
  }
  /** Papers that were accepted need no second look until something in them changes. */
  get canSubmit() {
    return this.isAllFieldsFilled && (this.levelOneBean.isOpen || this._entries !== this._settled)
  }
  get isSubmitting() {
    return this._submitting.busy
  }

  /** Shows what the operator has or, when nothing was ever handed in, what the player left behind. */
  fill(account: KycAccountBean, level: KycLevelBean) {
    this.accountBean = account
    this.levelOneBean = level
    level.isExpand = level.isOpen
    const entered = level.auditStatus === null ? this._draft.read() : level

    for (const key of ['firstName', 'lastName', 'city', 'postalCode', 'residentialAddress'] as const)
      this[key].text = entered[key] ?? ''
    for (const key of ['birthDate', 'idValidTimeStart', 'idValidTimeEnd'] as const)
      this[key].text = shownDate(entered[key])
    this.typeIndex = idTypeIndexOf(entered.typeCode)
    this.idNumber.show(entered.idNumber ?? '')
    showContact(this.mobile, account.mobile, account.verifyMobile === 1, entered.mobile)
    showContact(this.email, account.email, account.verifyEmail === 1, entered.email)
    this._settled = this._entries
  }

  private _keep() {
    const isUntouched = this._settled === null || this._settled === this._entries
    if (isUntouched || this.levelOneBean.auditStatus !== null) return
    const { mobile, email, idNumber, ...others } = this._fields
    this._draft.write({
      ...Object.fromEntries(Object.entries(others).map(([key, { text }]) => [key, text])),
      mobile: mobile.error ? '' : mobile.kept,
      email: email.error ? '' : email.kept,
      idNumber: idNumber.kept,
      typeCode: this.typeIndex + 1,
    })
  }

  private _checkMobile() {
    const { whole } = this.mobile
    this.mobile.error = false
    if (whole === null || !isPhoneNumber(this.accountBean.mobileArea ?? '', whole))
      this.mobile.fail('auth_phone_error_tips')
  }

  private _checkEmail() {
    const { whole } = this.email
    const warning = whole === null ? 'auth_email_error_tips' : emailWarning(whole)
    if (warning) this.email.fail(warning)
    else if (whole) this.email.error = false
  }

  /** The texts to hand in; nothing when one of them cannot be. */
  private _form(): KycForm | null {
    const [mobile, email, idNumber] = [this.mobile.whole, this.email.whole, this.idNumber.whole]
    if (!mobile) this.mobile.fail('auth_phone_error_tips')
    if (!email) this.email.fail('auth_email_error_tips')
    if (!idNumber) this.idNumber.fail()
    if (!mobile || !email || !idNumber) return null

    const { areaCode, mobileArea } = this.accountBean
    if (!areaCode || !mobileArea) {
      KxToastWidget.showError('auth_multiple_areaCode_not_empty')
      return null
    }
    const { birthDate } = this.levelOneBean
    return {
      firstName: this.firstName.text,
      lastName: this.lastName.text,
      // Other forms write the day first; a date that nobody has changed goes back as it came.
      birthDate:
        birthDate && shownDate(birthDate) === this.birthDate.text
          ? birthDate
          : convertDate(this.birthDate.text),
      country: areaCode,
      residentialAddress: this.residentialAddress.text,
      city: this.city.text,
      postalCode: this.postalCode.text,
      ...{ email, mobile, mobileArea, idNumber },
      typeCode: this.typeIndex + 1,
      idValidTimeStart: convertDate(this.idValidTimeStart.text),
      idValidTimeEnd: convertDate(this.idValidTimeEnd.text),
    }
  }

  /** Tells whether the operator has taken it. */
  async submit(): Promise<boolean> {
    const form = this._form()
    if (!form) return false
    const isTaken = await this._submitting(async () => {
      try {
        const { code, message } = await UserRepository.updateKYCLevel1(form)
        if (code === 0) return true
        if (code === NO_PHONE_NUMBER) this.mobile.fail(message ?? '')
        else KxToastWidget.showError(message ?? '')
      } catch (error) {
        KxToastWidget.showError(kxErrorMessage(error))
      }
      return false
    })
    if (isTaken) this._settle(form)
    return isTaken === true
  }

  private _settle(form: KycForm) {
    Object.assign(this.levelOneBean, form, { auditStatus: 1, remark: null, isExpand: false })
    for (const key of ['mobile', 'email', 'idNumber'] as const) this[key].show(form[key])
    this._settled = this._entries
    this._draft.clear()
  }
}

/** A verified contact cannot be changed here. */
function showContact(field: MaskedField, own: string | null, isVerified: boolean, entered: string | null) {
  field.isEnable = !(own && isVerified)
  field.show((field.isEnable && entered) || own || '')
}
