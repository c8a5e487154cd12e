import { UserRepository } from '@/api/account/user_repository'
import { ungrouped, withoutBlanks } from '@/common/inputs/form_filters'
import { maskMobile } from '@/common/parsing/masks'
import { KxToastWidget } from '@/common/toasts/kx_toast_widget'
import { isEmailAddress } from '@/common/validators/email_address'
import { isPhoneNumber, nationalNumber } from '@/common/validators/phone_number'
import { Controller } from '@/kernel/controller'
import { oneAtATime } from '@/kernel/requests'
import { TextField } from '@/kernel/text_field'
import { AnswerCode } from '@/network/answer_code'
import { kxErrorMessage, type ResponseModel } from '@/network/response'
import { session } from '@/session/session'
import type { TextKey } from '@/translation/message'

/** The player's e-mail address or phone number. Its input shows the saved one masked until it is edited. */
export abstract class Contact extends Controller {
  abstract readonly type: 'email' | 'phone'
  /** The name of this contact in the player's record. */
  protected abstract readonly key: 'email' | 'mobile'
  abstract readonly title: TextKey
  abstract readonly description: TextKey
  readonly field: TextField = new TextField('', withoutBlanks)
  /** The error message: a translation key or the server's text. Empty if there is no error. */
  error = ''
  private readonly _saving = oneAtATime()

  abstract get isVerified(): boolean
  abstract get masked(): string
  protected abstract problem(text: string, toSave?: boolean): TextKey | ''
  protected abstract send(text: string): Promise<ResponseModel>
  protected abstract refused(answer: ResponseModel): void
  /** Converts a typed contact to the form in which the server stores it. */
  protected toStored = (text: string) => text

  override onInit() {
    // Shows the saved contact, unless the player is typing. Once the contact is verified, it is always shown.
    this.watch(
      () => [this.masked, this.isVerified] as const,
      ([now, isVerified], before) => {
        if (isVerified || this.field.text === (before?.[0] ?? '')) this.field.text = now
      },
      { immediate: true },
    )
    this.watch(
      () => this.field.focused,
      () => this._maskSaved(),
    )
    this.watch(
      () => this.field.text,
      (text) => (this.error = this.isUnsaved && text ? this.problem(text) : ''),
    )
  }

  get saved() {
    return session.user[this.key]
  }
  private get _isSaved() {
    const { text } = this.field
    return !!text && (text === this.masked || this.toStored(text) === this.saved)
  }
  get isUnsaved() {
    return !this.isVerified && !this._isSaved
  }

  /** Masks the saved contact, unless the player is in the field: he may be correcting a typo that he has just seen. */
  private _maskSaved() {
    if (this._isSaved && !this.field.focused) this.field.text = this.masked
  }
  get isSaving() {
    return this._saving.busy
  }

  /** Saves the contact. Resolves with `true` if the account had none before, or with nothing if saving has failed. */
  async save(): Promise<boolean | undefined> {
    const { text } = this.field
    this.error = text ? this.problem(text, true) : 'auth_required'
    if (this.error) return
    // Remembers the player, because another one may be logged in when the answer comes.
    const player = session.user
    return this._saving(async () => {
      try {
        const answer = await this.send(text)
        if (answer.code !== 0) {
          // The refusal is no longer true if the player has corrected the field in the meantime.
          if (this.field.text === text) this.refused(answer)
          return
        }
        const { firstSaveFlag, ...about } = answer.data.data as Record<string, unknown>
        player.updateFromJson({ ...about, [this.key]: this.toStored(text) })
        this._maskSaved()
        return firstSaveFlag === 1
      } catch (error) {
        KxToastWidget.showError(kxErrorMessage(error))
      }
    })
  }
}

export class EmailContact extends Contact {
  readonly type = 'email'
  protected readonly key = 'email'
  readonly title = 'auth_email'
  readonly description = 'email_desc'

  get isVerified() {
    return session.user.verifyEmail > 0
  }
  get masked() {
    return this.saved.replace(/^([^@]{0,4})[^@]*(?=@)/, '$1***')
  }

  protected problem(text: string) {
    // A masked address that was edited is invalid.
    return isEmailAddress(text) && !text.includes('***') ? '' : 'auth_email_error_tips'
  }
  protected send(text: string) {
    return UserRepository.accountSaveEmail(text)
  }
  protected refused({ code, message }: ResponseModel) {
    if (code !== AnswerCode.serverError) KxToastWidget.showWarning(message ?? '')
    else if (message === 'account 不是一个合法的电子邮件地址') this.error = 'auth_email_error_tips'
    else this.error = message ?? ''
  }
}

export class PhoneContact extends Contact {
  readonly type = 'phone'
  override readonly field = new TextField('', ungrouped)
  protected readonly key = 'mobile'
  readonly title = 'auth_mobile'
  readonly description = 'mobile_desc'

  get isVerified() {
    return session.user.verifyMobile > 0
  }
  get masked() {
    return maskMobile(this.saved)
  }

  protected problem(text: string, toSave = false) {
    const { mobileArea, areaCode } = session.user
    const hasArea = mobileArea !== '' && areaCode !== ''
    if (toSave && !hasArea) return 'auth_multiple_areaCode_not_empty'
    return hasArea && isPhoneNumber(mobileArea, text) ? '' : 'auth_phone_error_tips'
  }
  protected override toStored = (text: string) => nationalNumber(session.user.mobileArea, text)
  protected send(mobile: string) {
    const { mobileArea, areaCode } = session.user
    return UserRepository.accountSavePhone({ areaCode, mobileArea, mobile })
  }
  protected refused({ code, message }: ResponseModel) {
    if (code === AnswerCode.noPhoneNumber) this.error = 'auth_phone_error_tips'
    else KxToastWidget.showError(message ?? '')
  }
}
