import { AccountKycDataCache } from '@/api/identity/account_kyc_data_cache'
import { accountIdTypeList, ID_CARD, idTypeOf } from '@/api/identity/document_types'
import type { KycLevelBean } from '@/api/identity/kyc_beans'
import { dayFirst, dayOf } from '@/api/identity/kyc_dates'
import { hideMostOfEmail, hideMostOfPhone } from '@/api/identity/masked_texts'
import { ungrouped, withoutBlanks } from '@/common/inputs/form_filters'
import { FieldDataBean } from '../fields/field_data_bean'
import { MaskedField } from '../fields/masked_field'
import { LevelOneForm } from '../kyc/level_one_form'

/** The older form for personal data, the first step of the identity check. Submitting it marks the missing inputs. */
export class AccountPerson extends LevelOneForm {
  readonly mobile = new MaskedField('wallet_phone', hideMostOfPhone, ungrouped)
  readonly email = new MaskedField('auth_email', hideMostOfEmail, withoutBlanks)
  readonly idNumber = new FieldDataBean('auth_id_number', withoutBlanks)
  readonly types = accountIdTypeList
  protected readonly draft = new AccountKycDataCache()

  /** Data that was submitted before can be submitted again only after a change, even if it was rejected. */
  get canSubmit() {
    return this.levelOneBean.auditStatus === null || this.isChanged
  }

  protected showPapers({ mobile, email, idNumber, typeCode }: KycLevelBean) {
    const account = this.accountBean
    this.typeCode = idTypeOf(typeCode, ID_CARD)
    this.idNumber.text = idNumber ?? ''
    showContact(this.mobile, account.mobile, account.registerType === 'mobile', mobile)
    showContact(this.email, account.email, account.registerType === 'email', email)
  }

  protected check() {
    const { idValidTimeStart, idValidTimeEnd } = this
    const missing = Object.values(this.fields).find(({ whole }) => !whole?.trim())
    missing?.fail()
    if (missing) return false
    if (dayOf(idValidTimeStart.text)! < dayOf(idValidTimeEnd.text)!) return true
    for (const field of [idValidTimeStart, idValidTimeEnd]) field.fail('user_date_valid')
    return false
  }

  protected readonly birthDateOf = dayFirst
}

/**
 * Fills in the e-mail address or phone number: `entered` if there is one, or else the account's `own`. If the player
 * has registered with it, he can't change it here.
 */
function showContact(field: MaskedField, own: string | null, isRegistered: boolean, entered: string | null) {
  field.isEnable = !(own && isRegistered)
  if (field.isEnable) field.text = entered || own || ''
  else field.show(own!)
}
