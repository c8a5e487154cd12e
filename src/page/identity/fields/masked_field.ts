import { wholeText } from '@/api/identity/masked_texts'
import type { Filter } from '@/kernel/text_field'
import type { TextKey } from '@/translation/message'
import { FieldDataBean } from './field_data_bean'

/** Shows what is on record with its middle hidden, and stands for the whole of it until the player types another. */
export class MaskedField extends FieldDataBean {
  private _original = ''
  private _masked = ''

  constructor(
    title: TextKey,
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

  /** A mask that the player has changed himself stands for nothing. */
  override get whole(): string | null {
    return wholeText(this.text.trim(), this._original, this._masked)
  }
  /** Hidden again, a wrong text could not be mended. */
  override get kept() {
    return this.whole === null ? this._original : this.error ? '' : this.whole
  }
}
