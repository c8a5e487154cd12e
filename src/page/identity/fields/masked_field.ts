import { wholeText } from '@/api/identity/masked_texts'
import type { Filter } from '@/kernel/text_field'
import type { TextKey } from '@/translation/message'
import { FieldDataBean } from './field_data_bean'

/** Shows a stored text with its middle masked. The full text is sent, unless the player types a new one. */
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

  show(original: string) {
    this._original = original.trim()
    this.text = this._masked = this._hide(this._original)
  }

  /** The full text to send; `null` if the player has edited the masked text, so that its hidden part is unknown. */
  override get whole(): string | null {
    return wholeText(this.text.trim(), this._original, this._masked)
  }
  /** A text with an error isn't stored: the form would show it masked next time, and nobody could correct it. */
  override get kept() {
    return this.whole === null ? this._original : this.error ? '' : this.whole
  }
}
