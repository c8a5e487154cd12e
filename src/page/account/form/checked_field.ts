import { KxToastWidget } from '@/common/toasts/kx_toast_widget'
import { type Filter, TextField } from '@/kernel/text_field'
import { kxErrorMessage } from '@/network/response'
import { StringTranslationArgs, type TextKey } from '@/translation/message'

/** The translation key of an error message; `null` if the text is valid. */
type Problem = TextKey | null

export interface Rules {
  /** Runs after every keystroke. */
  typing?: (text: string) => Problem
  /** The full check. Runs when the field loses the focus, and before it is sent. */
  done: (text: string) => Problem | Promise<Problem>
}

/** A text field that checks its text and has an error message for it. */
export class CheckedField extends TextField {
  /** The result of the last full check. It is valid for this `text` only. */
  private _outcome: { text: string; problem: Problem } = { text: '', problem: null }
  private _meaning = 0

  constructor(
    private readonly _rules: Rules,
    filter?: Filter,
  ) {
    super('', filter)
  }

  /** Whether the current text has passed the full check. */
  get isValid() {
    return this.text !== '' && this.text === this._outcome.text && !this._outcome.problem
  }

  /** The translated error message; empty if there is no error. */
  get errorMessage() {
    const { text, problem } = this._outcome
    const current = text === this.text ? problem : this.text ? this._rules.typing?.(this.text) : null
    // Puts "@" into the message "The first character cannot be …". The other messages have no placeholder.
    return current ? StringTranslationArgs.trCurlyArg(current, '@') : ''
  }

  /** Returns whether the text is valid. With `singUp` (before the form is sent), a missing text is an error, too. */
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

  /** Repeats the check for the same text, for example after a change of the phone number's country. */
  async checkAgain() {
    this._meaning++
    this._outcome = { text: '', problem: null }
    await this.check()
  }
}

/**
 * Returns whether all fields are valid. The first error is enough for `false`, so that the player can correct it while
 * the server still checks other fields. If the server can't be reached, shows an error and returns `false`.
 */
export async function checkFields(fields: CheckedField[]) {
  try {
    return await new Promise<boolean>((done, fail) => {
      const checks = fields.map(async (field) => (await field.check({ singUp: true })) || done(false))
      // A field may have changed after its own check.
      Promise.all(checks).then(() => done(fields.every(({ isValid }) => isValid)), fail)
    })
  } catch (error) {
    KxToastWidget.showError(kxErrorMessage(error))
    return false
  }
}
