import { amountText, money } from '@/common/amounts/money'
import type { Edit, Filter } from '@/kernel/text_field'
import { ARABIC_POINT, notationOf, readCopied, readNumber, type Reading, typedSigns } from './amount'
import { FormField } from './form_field'

/**
 * An amount. Whatever signs the player types, `text` says at once in plain digits how they are read: "20.000" reais turn
 * into "20000". `amount` is the same as it is sent.
 */
export class AmountField extends FormField {
  /** The sign that he types between thousands. It counts for as long as the field holds what he has `_typed`. */
  private _thousands = ''
  private _typed = ''

  constructor(
    /** What it is an amount of; empty for a number of something else. */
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
    // Some keyboards have a key for several zeros.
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
    // The point that stands here was typed as this sign. One that the app wrote stays a point, whatever follows.
    const thousands = before === this._typed ? this._thousands : ''
    const kept = (part: string) => typedSigns(part.replace('.', thousands || ARABIC_POINT))
    const typed = kept(next.slice(0, at)) + added + kept(next.slice(at + text.length))
    // "1.250" shows as "1250" by now. Should ".000" follow, the number can only be read with its first sign put back.
    const whole = typed.replace(/^\d+(?=\D)/, (digits) => digits.replace(/\B(?=(\d{3})+$)/g, thousands))
    const reading = readNumber(whole, notationOf(this._currency()))
    if (!reading) return null
    this._thousands = reading.thousands ?? (reading.fraction === undefined ? thousands : '')
    this._typed = this._within(this._shown(reading))
    return this._typed
  }

  private _shown({ whole, fraction, thousands }: Reading) {
    if (fraction === undefined) return whole
    // The "20.00" of a whole amount may still become 20.000: until then its two digits show.
    const decimals = Math.max(this._decimals(), thousands ? 2 : 0)
    return `${whole || '0'}.${fraction.slice(0, decimals)}`
  }

  /** Shows exactly what is sent. */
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
