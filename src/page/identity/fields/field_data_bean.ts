import { FormField } from '@/common/inputs/form_field'
import type { Filter } from '@/kernel/text_field'
import type { Checked, TextKey } from '@/translation/message'

/** A field of a form for the identity check. */
export class FieldDataBean extends FormField {
  /** The error message: a translation key or a translated text. If it is empty, "This field is required" is shown. */
  warning = ''
  isEnable = true

  constructor(
    readonly title: TextKey,
    filter?: Filter,
  ) {
    super(filter)
  }

  /** The text to check and to send; `null` if it can't be used. */
  get whole(): string | null {
    return this.text
  }
  /** The text to store in a draft. */
  get kept(): string {
    return this.text
  }

  fail<T extends string>(warning?: Checked<T>) {
    this.warning = warning ?? ''
    this.error = true
  }
}
