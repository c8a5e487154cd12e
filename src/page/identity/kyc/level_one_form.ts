import { assign } from '@/kernel/assign'
import { type KycForm, UserRepository } from '@/api/account/user_repository'
import { ID_CARD } from '@/api/identity/document_types'
import { KycAccountBean, KycLevelBean } from '@/api/identity/kyc_beans'
import { convertDate, shownDate } from '@/api/identity/kyc_dates'
import type { KycDraft } from '@/api/identity/kyc_draft'
import { fetchKycLevel } from '@/api/identity/kyc_records'
import type { Option } from '@/common/form/option'
import { KxToastWidget } from '@/common/toasts/kx_toast_widget'
import { Controller } from '@/kernel/controller'
import { EventBusUtils } from '@/kernel/event_bus'
import { oneAtATime } from '@/kernel/requests'
import { AnswerCode } from '@/network/answer_code'
import { dataFrom } from '@/network/call_api'
import { attempt } from '@/network/attempt'
import { kxErrorMessage, NotSuccessException } from '@/network/response'
import { FieldDataBean } from '../fields/field_data_bean'
import type { MaskedField } from '../fields/masked_field'

const TEXTS = ['firstName', 'lastName', 'city', 'postalCode', 'residentialAddress'] as const
/** Returns only the digits of a phone number, because the server may return the number in another format. */
const digits = (number: string | null) => (number ?? '').replace(/\D|^0+/g, '')
const DATES = ['birthDate', 'idValidTimeStart', 'idValidTimeEnd'] as const

/**
 * The first step of the identity check (level 1): personal data and a document's number. Each form has its own rules
 * and draft.
 */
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
  /** The types of documents, by the server's code. */
  abstract readonly types: readonly Option<number>[]
  typeCode = ID_CARD

  protected abstract readonly draft: KycDraft
  private readonly _submitting = oneAtATime()
  /** The content of the form as the server has it. */
  private _submitted = ''
  /** The content of the form as the draft has it; `null` until the form is filled in. */
  private _stored: string | null = null

  override onInit() {
    // Stores the draft, because Android may close the app while the camera or another app is open.
    EventBusUtils.listen({ 'app-onInactive': () => this._storeDraft() })
  }
  override onClose() {
    this._storeDraft()
  }

  /** All inputs from top to bottom, by their names in the server's record. */
  protected get fields() {
    const { firstName, lastName, birthDate, city, postalCode, residentialAddress } = this
    const { mobile, email, idNumber, idValidTimeStart, idValidTimeEnd } = this
    return {
      ...{ firstName, lastName, birthDate, city, postalCode, residentialAddress },
      ...{ mobile, email, idNumber, idValidTimeStart, idValidTimeEnd },
    }
  }
  private get _entries() {
    return JSON.stringify([this.typeCode, ...Object.values(this.fields).map(({ text }) => text)])
  }
  /** Whether the content of the form differs from what the server has. */
  protected get isChanged() {
    return this._entries !== this._submitted
  }

  abstract get canSubmit(): boolean
  get isSubmitting() {
    return this._submitting.busy
  }

  /** Fills in the phone number, the e-mail address, and the document's type and number. */
  protected abstract showPapers(entered: KycLevelBean): void
  /** Marks the inputs that have errors. Returns `true` if there are none. */
  protected abstract check(): boolean
  protected abstract readonly birthDateOf: (shown: string) => string

  /** Fills in the server's data and, if the form still has to be submitted or corrected, the player's draft. */
  fill(account: KycAccountBean, level: KycLevelBean) {
    this.accountBean = account
    this.levelOneBean = level
    level.isExpand = level.isOpen
    this._show(level)
    this._submitted = this._entries
    if (level.isOpen) this._show(level, this.draft.read())
    this._stored = this._entries
  }

  /** Fills in a draft. What it lacks is taken from the server's data. */
  private _show(level: KycLevelBean, draft = new KycLevelBean()) {
    const entered = new KycLevelBean()
    for (const key of [...TEXTS, 'mobile', 'email', 'idNumber'] as const)
      entered[key] = draft[key] || level[key]
    entered.typeCode = draft.typeCode || level.typeCode

    for (const key of TEXTS) this[key].text = entered[key] ?? ''
    for (const key of DATES) this[key].text = shownDate(draft[key]) || shownDate(level[key])
    this.showPapers(entered)
  }

  private _storeDraft() {
    if (this._stored === null || this._stored === this._entries || !this.levelOneBean.isOpen) return
    const texts = Object.entries(this.fields).map(([key, { kept }]) => [key, kept])
    this.draft.write({ ...Object.fromEntries(texts), typeCode: this.typeCode })
    this._stored = this._entries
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
      // The server may have the date in the format of another form. An unchanged date is sent back in that format.
      birthDate:
        birthDate && shownDate(birthDate) === this.birthDate.text
          ? birthDate
          : this.birthDateOf(this.birthDate.text),
      country: areaCode,
      mobileArea,
      typeCode: this.typeCode,
      idValidTimeStart: convertDate(this.idValidTimeStart.text),
      idValidTimeEnd: convertDate(this.idValidTimeEnd.text),
    }
  }

  /** Submits the form. Resolves with `true` if that has worked. */
  async submit(): Promise<boolean> {
    const form = this.check() ? this._form() : null
    if (!form) return false
    const ending = await this._submitting(() =>
      attempt({
        key: 'identity, level 1',
        send: async () => void dataFrom(await UserRepository.updateKYCLevel1(form), true),
        isDone: () => this._isSubmitted(form),
        onDone: (isLate) => {
          this._markSubmitted(form)
          if (isLate) KxToastWidget.showSuccess('auth_level1_updated')
        },
        onRefused: (error) => this._showRefusal(error),
      }),
    )
    return ending === 'done'
  }

  /**
   * Returns whether the server has received `form`. If the player had submitted one before, compares the contents.
   */
  private async _isSubmitted(form: KycForm) {
    const level = await fetchKycLevel(1)
    const isSame = () =>
      [...TEXTS, 'email' as const, 'idNumber' as const].every((key) => (level[key] ?? '') === form[key]) &&
      DATES.every((key) => shownDate(level[key]) === shownDate(form[key])) &&
      digits(level.mobile) === digits(form.mobile) &&
      level.typeCode === form.typeCode
    return !level.isOpen && (this.levelOneBean.isOpen || isSame())
  }

  private _showRefusal(error: unknown) {
    const isNumber = error instanceof NotSuccessException && error.code === AnswerCode.noPhoneNumber
    if (isNumber) this.mobile.fail(error.message)
    else KxToastWidget.showError(kxErrorMessage(error))
  }

  private _markSubmitted(form: KycForm) {
    assign(this.levelOneBean, { ...form, auditStatus: 0, remark: null, isExpand: false })
    this.showPapers(this.levelOneBean)
    this._submitted = this._stored = this._entries
    this.draft.clear()
  }
}
