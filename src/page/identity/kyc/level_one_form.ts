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
/** Numbers may come back without what was typed around them. */
const digits = (number: string | null) => (number ?? '').replace(/\D|^0+/g, '')
const DATES = ['birthDate', 'idValidTimeStart', 'idValidTimeEnd'] as const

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
  /** The documents, by the server's code. */
  abstract readonly types: readonly Option<number>[]
  /** The chosen one. */
  typeCode = ID_CARD

  protected abstract readonly draft: KycDraft
  private readonly _submitting = oneAtATime()
  /** The entries that the operator has. */
  private _settled = ''
  /** The entries that need no keeping; `null` until the form is filled. */
  private _kept: string | null = null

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
    return JSON.stringify([this.typeCode, ...Object.values(this.fields).map(({ text }) => text)])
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

  /** Shows what the operator has and, while there is something to hand in or to mend, what the player left behind. */
  fill(account: KycAccountBean, level: KycLevelBean) {
    this.accountBean = account
    this.levelOneBean = level
    level.isExpand = level.isOpen
    this._show(level)
    this._settled = this._entries
    if (level.isOpen) this._show(level, this.draft.read())
    this._kept = this._entries
  }

  /** What a draft does not hold stands as the operator has it. */
  private _show(level: KycLevelBean, draft = new KycLevelBean()) {
    const entered = new KycLevelBean()
    for (const key of [...TEXTS, 'mobile', 'email', 'idNumber'] as const)
      entered[key] = draft[key] || level[key]
    entered.typeCode = draft.typeCode || level.typeCode

    for (const key of TEXTS) this[key].text = entered[key] ?? ''
    for (const key of DATES) this[key].text = shownDate(draft[key]) || shownDate(level[key])
    this.showPapers(entered)
  }

  private _keep() {
    if (this._kept === null || this._kept === this._entries || !this.levelOneBean.isOpen) return
    const texts = Object.entries(this.fields).map(([key, { kept }]) => [key, kept])
    this.draft.write({ ...Object.fromEntries(texts), typeCode: this.typeCode })
    this._kept = this._entries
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
      typeCode: this.typeCode,
      idValidTimeStart: convertDate(this.idValidTimeStart.text),
      idValidTimeEnd: convertDate(this.idValidTimeEnd.text),
    }
  }

  /** Tells whether the operator has taken it; nothing of it concerns the next player. */
  async submit(): Promise<boolean> {
    const form = this.check() ? this._form() : null
    if (!form) return false
    const ending = await this._submitting(() =>
      attempt({
        key: 'identity, level 1',
        send: async () => void dataFrom(await UserRepository.updateKYCLevel1(form), true),
        isDone: () => this._isThere(form),
        onDone: (isLate) => {
          this._settle(form)
          if (isLate) KxToastWidget.showSuccess('auth_level1_updated')
        },
        onRefused: (error) => this._tell(error),
      }),
    )
    return ending === 'done'
  }

  /** Papers that were with the operator before have to be these. */
  private async _isThere(form: KycForm) {
    const level = await fetchKycLevel(1)
    const isSame = () =>
      [...TEXTS, 'email' as const, 'idNumber' as const].every((key) => (level[key] ?? '') === form[key]) &&
      DATES.every((key) => shownDate(level[key]) === shownDate(form[key])) &&
      digits(level.mobile) === digits(form.mobile) &&
      level.typeCode === form.typeCode
    return !level.isOpen && (this.levelOneBean.isOpen || isSame())
  }

  private _tell(error: unknown) {
    const isNumber = error instanceof NotSuccessException && error.code === AnswerCode.noPhoneNumber
    if (isNumber) this.mobile.fail(error.message)
    else KxToastWidget.showError(kxErrorMessage(error))
  }

  private _settle(form: KycForm) {
    assign(this.levelOneBean, { ...form, auditStatus: 0, remark: null, isExpand: false })
    this.showPapers(this.levelOneBean)
    this._settled = this._kept = this._entries
    this.draft.clear()
  }
}
