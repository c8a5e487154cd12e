import { ViewState } from '@/common/status/view_state'
import { Controller } from '@/kernel/controller'
import { locator } from '@/kernel/locator'
import { reportError } from '@/kernel/logger'
import { latest } from '@/kernel/requests'
import { onConnections } from '@/platform/connectivity'

/** A list that comes whole. After each change it is asked for again, and so is how much waits to be read. */
export abstract class InboxList<Row> extends Controller {
  rows: Row[] = []
  viewState = ViewState.initializing
  private readonly _newest = latest()

  protected abstract ask(): Promise<Row[]>
  protected abstract readonly unread: number

  override onInit() {
    onConnections(([first]) => {
      if (first !== 'none' && this.viewState === ViewState.error) void this.load()
    })
    // Each push has them counted anew: more than before means that one is missing here.
    this.watch(
      () => this.unread,
      (now, before = 0) => {
        if (now > before) void this.load()
      },
    )
    void this.load()
  }

  /** What is there stays when the load fails. */
  async load() {
    if (!this.rows.length) this.viewState = ViewState.busy
    try {
      await this._newest(this.ask(), (rows) => {
        this.rows = rows as typeof this.rows
        this.viewState = rows.length ? ViewState.idle : ViewState.empty
      })
    } catch {
      if (!this.rows.length) this.viewState = ViewState.error
    }
    locator.find('HomeController').unReadCount().catch(reportError)
  }
}
