import { State } from '@/kernel/controller'
import { logger, LogLevel } from '@/kernel/logger'
import { latest } from '@/kernel/requests'
import { keepAnswer, lastAnswer } from './last_answers'
import { ViewState } from './view_state'

/**
 * Loads a single answer and keeps it, as `PagedList` does for lists:
 *
 *     readonly profile = new OneAnswer(() => PersonalCenterRepository.fetchPersonalCenter(true, this.playerId))
 *
 * The old answer stays during a reload, and if the reload fails.
 */
export class OneAnswer<Answer> extends State {
  answer: Answer | null = null
  viewState = ViewState.busy
  /** Why the last request has failed; `null` if it hasn't. */
  error: unknown = null
  private readonly _newest = latest()
  private _question?: string

  constructor(private readonly _ask: () => Promise<Answer>) {
    super()
  }

  /** Starts with the old answer, if there is one. It is kept in memory under the name `question`. */
  keptAs(question: string) {
    this._question = question
    const last = lastAnswer<Answer>(question)
    if (last) this.show(last)
    return this
  }

  /** Resolves with whether a new answer has arrived. */
  async load() {
    if (!this.answer) this.viewState = ViewState.busy
    this.error = null
    const keep = keepAnswer(this._question)
    try {
      return await this._newest(this._ask(), (answer) => {
        keep(answer)
        this.show(answer)
      })
    } catch (error) {
      logger.log(LogLevel.w, `An answer did not come: ${String(error)}`)
      if (!this.answer) this.viewState = ViewState.error
      this.error = error
      return false
    }
  }

  show(answer: Answer) {
    this.answer = answer
    this.viewState = ViewState.idle
  }
}
