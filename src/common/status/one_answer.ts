import { State } from '@/kernel/controller'
import { logger, LogLevel } from '@/kernel/logger'
import { latest } from '@/kernel/requests'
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

  constructor(private readonly _ask: () => Promise<Answer>) {
    super()
  }

  /** Tells whether it came. */
  async load() {
    if (!this.answer) this.viewState = ViewState.busy
    try {
      return await this._newest(this._ask(), (answer) => this.show(answer))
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
