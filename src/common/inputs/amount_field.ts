import { amountText, money } from '@/common/amounts/money'
import type { Edit, Filter } from '@/kernel/text_field'
import { ARABIC_POINT, notationOf, readCopied, readNumber, type Reading, typedSigns } from './amount'
import { FormField } from './form_field'

/**
 * A field for an amount. `text` shows how the app understands the typed amount: "20.000" Brazilian reais become
 * "20000". `amount` is the value to send to the server.
 */
export class AmountField extends FormField {
  /** The sign that the player types between thousands. Only valid while the field holds the text in `_typed`. */
  private _thousands = ''
  private _typed = ''

  constructor(
    /** Returns the currency; empty for numbers that are no money. */
    private readonly _currency: () => string,
    private readonly _decimals = (): number => (notationOf(_currency()).isCoin ? 8 : 2),
    private readonly _within = (amount: string) => amount,
  ) {
    super()
  }

  get amount() {
    return this._sent(this.text)
  }
  private _sent(text: string) {
    return text && amountText(money(text), this._decimals())
  }

  override readonly filter: Filter = (next, before, edit) => {
    // One key adds a single character, or several zeros: some keyboards have a key for "00" or "000".
    const isKey = edit.isTyped && /^(.|0+)$/su.test(edit.text)
    if (isKey || !edit.text) return this._type(next, before, edit)
    const copied = readCopied(edit.text, notationOf(this._currency()))
    this.error = !copied
    this._thousands = ''
    return copied ? this._within(this._sent(this._shown(copied))) : ''
  }

  private _type(next: string, before: string, { text, at }: Edit) {
    const added = typedSigns(text)
    if (text && !added) return null
    // A point that the player typed may turn out to separate thousands. A point that the app wrote never does.
    const thousands = before === this._typed ? this._thousands : ''
    const kept = (part: string) => typedSigns(part.replace('.', thousands || ARABIC_POINT))
    const typed = kept(next.slice(0, at)) + added + kept(next.slice(at + text.length))
    // The field shows "1.250" as "1250". If ".000" follows, the first sign has to be put back to read the number.
    const whole = typed.replace(/^\d+(?=\D)/, (digits) => digits.replace(/\B(?=(\d{3})+$)/g, thousands))
    const reading = readNumber(whole, notationOf(this._currency()))
    if (!reading) return null
    this._thousands = reading.thousands ?? (reading.fraction === undefined ? thousands : '')
    this._typed = this._within(this._shown(reading))
    return this._typed
  }

  private _shown({ whole, fraction, thousands }: Reading) {
    if (fraction === undefined) return whole
    // Keeps two decimals even where only whole amounts are allowed, because a typed "20.00" may still become 20.000.
    const decimals = Math.max(this._decimals(), thousands ? 2 : 0)
    return `${whole || '0'}.${fraction.slice(0, decimals)}`
  }

  /** Changes the text to exactly the amount that is sent. */
  settle() {
    this._thousands = ''
    this.text = this.amount
  }

  override shownAfter() {
    return this.text
  }
  override leave() {
    super.leave()
    this.settle()
  }
}
