import { TextField } from '@/kernel/text_field'

const segments = new Intl.Segmenter()

/** A text field that code can change while the player types. */
export class TextFieldController extends TextField {
  /** Replaces the text, even while the keyboard is still composing a word. */
  write(text: string, cursor = text.length) {
    const { element } = this
    if (element) {
      element.value = text
      element.setSelectionRange(cursor, cursor)
    }
    this.text = text
  }

  /** Inserts text at the cursor, unless the field is full. */
  insert(piece: string) {
    const [before, after] = this._halves()
    const edit = { text: piece, isTyped: true, at: before.length }
    const next = this.filter(before + piece + after, this.text, edit) ?? this.text
    this.write(next, next === this.text ? before.length : before.length + piece.length)
  }

  /** Deletes the selected text, or else the character before the cursor. */
  erase() {
    const [before, after] = this._halves()
    const last = before.length + after.length < this.text.length ? null : [...segments.segment(before)].at(-1)
    const rest = before.slice(0, last?.index)
    this.write(rest + after, rest.length)
  }

  private _halves() {
    const { text, element } = this
    return [
      text.slice(0, element?.selectionStart ?? undefined),
      text.slice(element?.selectionEnd ?? text.length),
    ] as const
  }
}
