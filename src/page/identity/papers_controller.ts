import { ViewState } from '@/common/status/view_state'
import { Controller } from '@/kernel/controller'
import { EventBusUtils } from '@/kernel/event_bus'
import { reportError } from '@/kernel/logger'
import { latest } from '@/kernel/requests'
import { NotSuccessException } from '@/network/response'

/**
 * The base of pages for the identity check. It loads the player's data and keeps the state of its review up to date.
 */
export abstract class PapersController<Papers> extends Controller {
  viewState = ViewState.initializing
  private readonly _newest = latest()

  protected abstract fetch(): Promise<Papers>
  protected abstract fill(papers: Papers): void
  /** Reloads the reviewer's decision only, so that the player's inputs stay. */
  protected abstract followReview(): Promise<void>

  override onInit() {
    EventBusUtils.listen({ identityReviewed: () => this.onReturn() })
    return this.getData()
  }

  override onReturn() {
    if (this.viewState === ViewState.idle) this.followReview().catch(reportError)
  }

  async getData() {
    this.viewState = ViewState.busy
    try {
      await this._newest(this.fetch(), (papers) => {
        this.fill(papers)
        this.viewState = ViewState.idle
      })
    } catch (error) {
      if (!(error instanceof NotSuccessException)) reportError(error)
      this.viewState = ViewState.error
    }
  }
}
