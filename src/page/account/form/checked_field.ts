import { KxToastWidget } from '@/common/toasts/kx_toast_widget'
import { type Filter, TextField } from '@/kernel/text_field'
import { kxErrorMessage } from '@/network/response'
import { StringTranslationArgs, type TextKey } from '@/translation/message'

/** What is wrong with a text, as the key of its message. */
type Problem = TextKey | null

export interface Rules {
  /** Asked at every letter. */
  typing?: (text: string) => Problem
  /** Asked when the field is left and before it is sent: whatever there is to check. */
  done: (text: string) => Problem | Promise<Problem>
}

/** An input that knows what is wrong with its text. */
export class CheckedField extends TextField {
  /** Holds for this very text only. */
  private _outcome: { text: string; problem: Problem } = { text: '', problem: null }
  private _meaning = 0

  constructor(
    private readonly _rules: Rules,
    filter?: Filter,
  ) {
    super('', filter)
  }

  /** Nothing is left to check. */
  get isValid() {
    return this.text !== '' && this.text === this._outcome.text && !this._outcome.problem
  }

  /** The empty text when there is nothing to say. */
  get errorMessage() {
    const { text, problem } = this._outcome
    const current = text === this.text ? problem : this.text ? this._rules.typing?.(this.text) : null
    // Only "The first character cannot be …" has something to fill in.
    return current ? StringTranslationArgs.trCurlyArg(current, '@') : ''
  }

  /** Tells whether the text may be sent. With `singUp` it is about to be, and must not be missing. */
  async check({ singUp = false } = {}) {
    const { text, _meaning: meaning } = this
    if (!text) {
      if (singUp) this._outcome = { text, problem: 'auth_required' }
    } else if (!this.isValid) {
      const problem = await this._rules.done(text)
      if (text === this.text && meaning === this._meaning) this._outcome = { text, problem }
    }
    return this.isValid
  }

  /** For when the same text means something else. */
  async checkAgain() {
    this._meaning++
    this._outcome = { text: '', problem: null }
    await this.check()
  }
}

/** Checks all that is about to be sent; tells the player when the server can't be asked. */
export async function mayBeSent(fields: CheckedField[]) {
  try {
    const checks = await Promise.all(fields.map((field) => field.check({ singUp: true })))
    return !checks.includes(false)
  } catch (error) {
    KxToastWidget.showError(kxErrorMessage(error))
    return false
  }
}
