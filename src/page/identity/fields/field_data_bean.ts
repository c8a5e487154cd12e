import { FormField } from '@/common/inputs/form_field'
import type { Filter } from '@/kernel/text_field'
import type { Checked, TextKey } from '@/translation/message'

/** A field of an identity form. Texts are catalogue keys or finished ones. */
export class FieldDataBean extends FormField {
  /** What is wrong while `error` is set; without it, that the field is required. */
  warning = ''
  isEnable = true

  constructor(
    readonly title: TextKey,
    filter?: Filter,
  ) {
    super(filter)
  }

  /** What to check and send; `null` when the text stands for nothing. */
  get whole(): string | null {
    return this.text
  }
  /** What a draft holds of it. */
  get kept(): string {
    return this.text
  }

  fail<T extends string>(warning?: Checked<T>) {
    this.warning = warning ?? ''
    this.error = true
  }
}
