import { wholeText } from '@/api/identity/masked_texts'
import type { Filter } from '@/kernel/text_field'
import { FieldDataBean } from './field_data_bean'

/** Shows what is on record with its middle hidden, and stands for the whole of it until the player types another. */
export class MaskedField extends FieldDataBean {
  private _original = ''
  private _masked = ''

  constructor(
    title: string,
    private readonly _hide: (text: string) => string,
    filter?: Filter,
  ) {
    super(title, filter)
  }

  /** Takes over a text that is whole, and hides it. */
  show(original: string) {
    this._original = original.trim()
    this.text = this._masked = this._hide(this._original)
  }

  /** What to check, keep and send; `null` when the player has changed the mask itself, which stands for nothing. */
  get whole(): string | null {
    return wholeText(this.text.trim(), this._original, this._masked)
  }
  /** What a draft holds of it. */
  get kept() {
    return this.whole ?? this._original
  }
}
