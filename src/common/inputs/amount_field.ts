import type { Edit, Filter } from '@/kernel/text_field'
import { plainAmount, readAmount, typedSigns } from './amount'
import { FormField } from './form_field'

/** An amount: `text` is what the player sees, `amount` the same as it is sent. */
export class AmountField extends FormField {
  /** Where a point was refused: what is typed behind it was meant as decimals. */
  private _refusedAt = -1

  constructor(
    private readonly _decimals = () => 8,
    private readonly _within = (amount: string) => amount,
  ) {
    super()
  }

  get amount() {
    return plainAmount(this.text, this._decimals())
  }

  override readonly filter: Filter = (next, _, edit) => {
    // Some keyboards have a key for several zeros.
    const isKey = edit.isTyped && /^(.|0+)$/su.test(edit.text)
    const amount = isKey || !edit.text ? this._typed(next, edit) : this._read(edit.text)
    return amount && this._within(amount)
  }

  private _typed(next: string, { text, at }: Edit) {
    const decimals = this._decimals()
    const sign = typedSigns(text)
    const amount = typedSigns(next)
    const [whole = '', fraction = '', ...more] = amount.split('.')
    if (text && (!sign || more.length || at === this._refusedAt)) return null
    const start = whole || (sign === '.' ? '0' : '')
    // Behind a nought that has just come, too.
    this._refusedAt = sign === '.' && !decimals ? Math.max(at, start.length - whole.length) : -1
    if (!decimals || !amount.includes('.')) return start
    return `${start}.${fraction.slice(0, decimals)}`
  }

  private _read(text: string) {
    const amount = readAmount(text, this._decimals())
    this.error = amount === null
    this._refusedAt = -1
    return amount ?? ''
  }

  override shownAfter() {
    return this.text
  }
  override leave() {
    super.leave()
    this._refusedAt = -1
    this.text = this.amount
  }
}
