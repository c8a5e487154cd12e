import { State } from '@/kernel/controller'
import { logger, LogLevel } from '@/kernel/logger'
import { latest } from '@/kernel/requests'
import { keepAnswer, lastAnswer } from './last_answers'
import { ViewState } from './view_state'

/**
 * What the server says to one question, as `PagedList` is for rows:
 *
 *     readonly profile = new OneAnswer(() => PersonalCenterRepository.fetchPersonalCenter(true, this.playerId))
 *
 * What is there stays while it is asked for anew, and when that fails.
 */
export class OneAnswer<Answer> extends State {
  answer: Answer | null = null
  viewState = ViewState.busy
  private readonly _newest = latest()
  private _question?: string

  constructor(private readonly _ask: () => Promise<Answer>) {
    super()
  }

  /** Begins with what the server said last to this question, in this run. */
  keptAs(question: string) {
    this._question = question
    const last = lastAnswer<Answer>(question)
    if (last) this.show(last)
    return this
  }

  /** Tells whether it came. */
  async load() {
    if (!this.answer) this.viewState = ViewState.busy
    const keep = keepAnswer(this._question)
    try {
      return await this._newest(this._ask(), (answer) => {
        keep(answer)
        this.show(answer)
      })
    } catch (error) {
      logger.log(LogLevel.w, `An answer did not come: ${String(error)}`)
      if (!this.answer) this.viewState = ViewState.error
      return false
    }
  }

  show(answer: Answer) {
    this.answer = answer
    this.viewState = ViewState.idle
  }
}
