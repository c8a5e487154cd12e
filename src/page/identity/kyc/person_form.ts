import { idTypeList, idTypeOf } from '@/api/identity/document_types'
import { emailWarning } from '@/api/identity/email_warning'
import type { KycLevelBean } from '@/api/identity/kyc_beans'
import { convertDate } from '@/api/identity/kyc_dates'
import { KycDraft } from '@/api/identity/kyc_draft'
import { obfuscateEmail, obfuscatePhoneNumber, obfuscateString } from '@/api/identity/masked_texts'
import { ungrouped, withoutBlanks } from '@/common/inputs/form_filters'
import { isPhoneNumber } from '@/common/validators/phone_number'
import { MaskedField } from '../fields/masked_field'
import { LevelOneForm } from './level_one_form'

/** The newer form for personal data, the first step of the identity check. Only a complete form can be submitted. */
export class PersonForm extends LevelOneForm {
  readonly mobile = new MaskedField('wallet_phone', obfuscatePhoneNumber, ungrouped)
  readonly email = new MaskedField('auth_email', obfuscateEmail, withoutBlanks)
  readonly idNumber = new MaskedField('auth_id_number', obfuscateString)
  readonly types = idTypeList
  protected readonly draft = new KycDraft()

  override onInit() {
    super.onInit()
    this.watch(
      () => this.mobile.focused,
      (isFocused) => !isFocused && this._checkMobile(),
    )
    this.watch(
      () => this.email.focused,
      (isFocused) => !isFocused && this._checkEmail(),
    )
  }

  get isAllFieldsFilled() {
    const isComplete = Object.values(this.fields).every(({ text }) => text.trim())
    return isComplete && !this.mobile.error && !this.email.error
  }
  /** Data that is approved or under review can be submitted again only after a change. */
  get canSubmit() {
    return this.isAllFieldsFilled && (this.levelOneBean.isOpen || this.isChanged)
  }

  protected showPapers({ mobile, email, idNumber, typeCode }: KycLevelBean) {
    const account = this.accountBean
    this.typeCode = idTypeOf(typeCode)
    this.idNumber.show(idNumber ?? '')
    showContact(this.mobile, account.mobile, account.verifyMobile === 1, mobile)
    showContact(this.email, account.email, account.verifyEmail === 1, email)
  }

  private _checkMobile() {
    const { whole } = this.mobile
    this.mobile.error = false
    if (whole === null) this.mobile.fail('auth_whole_number')
    else if (!isPhoneNumber(this.accountBean.mobileArea ?? '', whole))
      this.mobile.fail('auth_phone_error_tips')
  }

  private _checkEmail() {
    const { whole } = this.email
    const warning = whole === null ? 'auth_email_error_tips' : emailWarning(whole)
    if (warning) this.email.fail(warning)
    else if (whole) this.email.error = false
  }

  protected check() {
    const { mobile, email, idNumber } = this
    if (!mobile.whole) mobile.fail(mobile.whole === null ? 'auth_whole_number' : 'auth_phone_error_tips')
    if (!email.whole) email.fail('auth_email_error_tips')
    if (!idNumber.whole) idNumber.fail('auth_whole_number')
    return !!(mobile.whole && email.whole && idNumber.whole)
  }

  protected readonly birthDateOf = convertDate
}

/**
 * Fills in the e-mail address or phone number: `entered` if there is one, or else the account's `own`. If the
 * account's is verified, the player can't change it here.
 */
function showContact(field: MaskedField, own: string | null, isVerified: boolean, entered: string | null) {
  field.isEnable = !(own && isVerified)
  field.show((field.isEnable && entered) || own || '')
}
