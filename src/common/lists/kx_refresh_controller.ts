import { Controller } from '@/kernel/controller'
import { logger, LogLevel } from '@/kernel/logger'
import { latest } from '@/kernel/requests'
import { ScrollPosition } from '@/kernel/scroll'
import { ViewState } from '../status/view_state'
import { RefreshController } from './refresh_controller'

/**
 * A list that the server sends page by page:
 *
 *     class RecentGameController extends KxRefreshController<HomeGameBean> {
 *       loadData = () => HomeRepository.recentGames(this.page, this.pageSize)
 *       onLoadMore = () => this.loadNextPage(this.loadData)
 *     }
 */
export abstract class KxRefreshController<Row = unknown> extends Controller {
  viewState = ViewState.initializing
  /** The page last asked for; the first is 1. */
  page = 1
  /** A page with this many rows is full, so that more may follow. */
  readonly pageSize = 20
  refreshController = new RefreshController()
  scrollController = new ScrollPosition()
  dataList: Row[] = []
  /** What the list's filter bar has selected, or the tile that stands open. */
  filterBaseId = ''
  /** For the subclass's own purposes, like `subFlag`. */
  subPage = 1
  subFlag = false

  private readonly _newest = latest()
  private _refreshing = false
  /** How many pages `dataList` holds. */
  private _pages = 1

  /** Fetches the first page. It may keep the rows in a list of its own and set the view state itself. */
  abstract loadData: () => Promise<Row[]>

  setInitial = () => (this.viewState = ViewState.initializing)
  setIdle = () => (this.viewState = ViewState.idle)
  setBusy = () => (this.viewState = ViewState.busy)
  setEmpty = () => (this.viewState = ViewState.empty)
  setError = () => (this.viewState = ViewState.error)

  override onInit(): void | Promise<void> {
    this.setInitial()
    this.page = 1
  }

  override async onReady() {
    await this.onRefresh({ init: true })
  }

  /** Loads the first page again; `init` when it was no pull of the player's. */
  async onRefresh({ init = false } = {}): Promise<Row[]> {
    let rows = this.dataList
    this._refreshing = true
    // Or the failure before would count as one of this load.
    if (this.viewState === ViewState.error) this.setBusy()
    this.page = 1
    try {
      await this._newest(this.loadData(), (loaded) => this._refreshed((rows = loaded)))
    } catch (error) {
      this._refreshFailed(init, error)
    }
    return rows
  }

  private _refreshed(rows: Row[]) {
    this._refreshing = false
    if (this.viewState === ViewState.error) return
    this.refreshController.refreshCompleted()
    if (rows.length) {
      this.dataList = rows
      this._pages = 1
      this._endPage(rows)
    } else this.refreshController.loadComplete()
    if (this.dataList.length) this.setIdle()
    else this.setEmpty()
  }

  private _refreshFailed(init: boolean, error: unknown) {
    this._refreshing = false
    logger.log(LogLevel.w, `A list could not be loaded: ${String(error)}`)
    this.page = this._pages
    if (!init) this.refreshController.refreshFailed()
    // A retry shows the loading view too, and must not leave it there.
    const loading = this.viewState === ViewState.initializing || this.viewState === ViewState.busy
    if (loading && this.dataList.length) this.setIdle()
    else if (loading || (init && !this.dataList.length)) this.setError()
    this.scrollController.jumpTo(0)
  }

  /** For `onLoadMore`: fetches the next page and adds its rows to `rows`. */
  protected async loadNextPage(fetch: () => Promise<Row[]>, rows: Row[] = this.dataList) {
    if (this._refreshing) return
    this.page = this._pages + 1
    try {
      await this._newest(fetch(), (more) => {
        rows.push(...more)
        this._pages = this.page
        this._endPage(more)
        this.setIdle()
      })
    } catch (error) {
      logger.log(LogLevel.w, `The next page could not be loaded: ${String(error)}`)
      this.page = this._pages
      this.refreshController.loadFailed()
    }
  }

  private _endPage(rows: Row[]) {
    if (rows.length < this.pageSize) this.refreshController.loadNoData()
    else this.refreshController.loadComplete()
  }
}
