import { type KycForm, UserRepository } from '@/api/account/user_repository'
import { KycAccountBean, KycLevelBean } from '@/api/identity/kyc_beans'
import { convertDate, shownDate } from '@/api/identity/kyc_dates'
import type { KycDraft } from '@/api/identity/kyc_draft'
import { KxToastWidget } from '@/common/toasts/kx_toast_widget'
import { Controller } from '@/kernel/controller'
import { EventBusUtils } from '@/kernel/event_bus'
import { single } from '@/kernel/requests'
import { kxErrorMessage } from '@/network/response'
import { FieldDataBean } from '../fields/field_data_bean'
import type { MaskedField } from '../fields/masked_field'

const NO_PHONE_NUMBER = 10010509

/** Level 1, the person and the document. Each form has its own rules for it and a draft of its own. */
export abstract class LevelOneForm extends Controller {
  accountBean = new KycAccountBean()
  levelOneBean = new KycLevelBean()

  readonly firstName = new FieldDataBean('auth_first_name')
  readonly lastName = new FieldDataBean('auth_last_name')
  readonly birthDate = new FieldDataBean('auth_date_of_birth')
  readonly city = new FieldDataBean('auth_city')
  readonly postalCode = new FieldDataBean('auth_postal_code')
  readonly residentialAddress = new FieldDataBean('auth_residential_address')
  readonly idValidTimeStart = new FieldDataBean('auth_id_valid_time')
  readonly idValidTimeEnd = new FieldDataBean('auth_id_valid_time')
  abstract readonly mobile: MaskedField
  abstract readonly email: MaskedField
  abstract readonly idNumber: FieldDataBean
  abstract readonly types: readonly string[]
  /** The chosen document's place among the types. */
  typeIndex = 0

  protected abstract readonly draft: KycDraft
  private readonly _submitting = single()
  /** The entries as they were loaded or taken; `null` until the form is filled. */
  private _settled: string | null = null

  override onInit() {
    // The camera, like any other app above this one, may end it.
    EventBusUtils.listen({ 'app-onInactive': () => this._keep() })
  }
  override onClose() {
    this._keep()
  }

  /** All that is typed or picked, by the names of the record and from top to bottom. */
  protected get fields() {
    const { firstName, lastName, birthDate, city, postalCode, residentialAddress } = this
    const { mobile, email, idNumber, idValidTimeStart, idValidTimeEnd } = this
    return {
      ...{ firstName, lastName, birthDate, city, postalCode, residentialAddress },
      ...{ mobile, email, idNumber, idValidTimeStart, idValidTimeEnd },
    }
  }
  private get _entries() {
    return JSON.stringify([this.typeIndex, ...Object.values(this.fields).map(({ text }) => text)])
  }
  /** Something is there that the operator does not have. */
  protected get isChanged() {
    return this._entries !== this._settled
  }

  abstract get canSubmit(): boolean
  get isSubmitting() {
    return this._submitting.busy
  }

  /** Shows the contacts and the document. */
  protected abstract showPapers(entered: KycLevelBean): void
  /** Marks what cannot be handed in as it is; tells whether all can. */
  protected abstract check(): boolean
  protected abstract readonly birthDateOf: (shown: string) => string

  /** Shows what the operator has or, when nothing was ever handed in, what the player left behind. */
  fill(account: KycAccountBean, level: KycLevelBean) {
    this.accountBean = account
    this.levelOneBean = level
    level.isExpand = level.isOpen
    const entered = level.auditStatus === null ? this.draft.read() : level

    for (const key of ['firstName', 'lastName', 'city', 'postalCode', 'residentialAddress'] as const)
      this[key].text = entered[key] ?? ''
    for (const key of ['birthDate', 'idValidTimeStart', 'idValidTimeEnd'] as const)
      this[key].text = shownDate(entered[key])
    this.showPapers(entered)
    this._settled = this._entries
  }

  private _keep() {
    if (this._settled === null || !this.isChanged || this.levelOneBean.auditStatus !== null) return
    const texts = Object.entries(this.fields).map(([key, { kept }]) => [key, kept])
    this.draft.write({ ...Object.fromEntries(texts), typeCode: this.typeIndex + 1 })
  }

  private _form(): KycForm | null {
    const { areaCode, mobileArea } = this.accountBean
    if (!areaCode || !mobileArea) {
      KxToastWidget.showError('auth_multiple_areaCode_not_empty')
      return null
    }
    const texts = Object.fromEntries(
      Object.entries(this.fields).map(([key, { whole }]) => [key, whole ?? '']),
    )
    const { birthDate } = this.levelOneBean
    return {
      ...(texts as Record<keyof typeof this.fields, string>),
      // Other forms write it in another order; a date that nobody has changed goes back as it came.
      birthDate:
        birthDate && shownDate(birthDate) === this.birthDate.text
          ? birthDate
          : this.birthDateOf(this.birthDate.text),
      country: areaCode,
      mobileArea,
      typeCode: this.typeIndex + 1,
      idValidTimeStart: convertDate(this.idValidTimeStart.text),
      idValidTimeEnd: convertDate(this.idValidTimeEnd.text),
    }
  }

  /** Tells whether the operator has taken it. */
  async submit(): Promise<boolean> {
    const form = this.check() ? this._form() : null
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
    Object.assign(this.levelOneBean, form, { auditStatus: 0, remark: null, isExpand: false })
    this.showPapers(this.levelOneBean)
    this._settled = this._entries
    this.draft.clear()
  }
}
