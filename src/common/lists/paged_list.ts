import { State } from '@/kernel/controller'
import { latest } from '@/kernel/requests'
import { ScrollPosition } from '@/kernel/scroll'
import { ViewState } from '../status/view_state'
import { RefreshController } from './refresh_controller'

/** A page with fewer rows is the last. */
const FULL_PAGE = 20

/** How the server answers with a page of a list. */
export interface Paged<Row> {
  records?: Row[] | null
}

/**
 * The rows that answer one question, page after page. An answer fills the list that asked for it, whichever is shown
 * by then; a page with several tabs or filters holds one for each:
 *
 *     readonly deposits = new PagedList((page) => WalletRepository.deposits(page, this.status))
 *
 * `KxRefreshList` takes it as its controller.
 */
export class PagedList<Row, Answer extends Paged<Row> = Paged<Row>> extends State {
  rows: Row[] = []
  viewState = ViewState.busy
  readonly refreshController = new RefreshController()
  readonly scrollController = new ScrollPosition()
  /** The newest page as it came. */
  answer: Answer | null = null
  /** How many pages have come. */
  pages = 0

  isLoading = false
  private readonly _newest = latest()

  /** `idOf` tells rows apart, so that a refresh may keep those of later pages. */
  constructor(
    private readonly _ask: (page: number) => Promise<Answer>,
    private readonly _idOf?: (row: Row) => unknown,
  ) {
    super()
  }

  /** Loads the first page anew. With `keepRest` the rows below it stay, so that nobody loses their place. */
  async load({ keepRest = false } = {}) {
    this.isLoading = true
    if (!this.rows.length) this.viewState = ViewState.busy
    try {
      const counts = await this._newest(this._ask(1), (answer) => this._begin(answer, keepRest))
      if (counts) this.isLoading = false
    } catch (error) {
      this.isLoading = false
      this.viewState = this.rows.length ? ViewState.idle : ViewState.error
      throw error
    }
  }

  private _begin(answer: Answer, keepRest: boolean) {
    const first = answer.records ?? []
    const idOf = this._idOf
    if (keepRest && idOf && this.pages > 1 && first.length >= FULL_PAGE) {
      const ids = new Set(first.map(idOf))
      this.rows = [...first, ...this.rows.filter((row) => !ids.has(idOf(row as Row)))] as typeof this.rows
    } else {
      this.rows = first as typeof this.rows
      this.pages = 1
      this._endPage(first)
    }
    this.answer = answer as typeof this.answer
    this.viewState = first.length ? ViewState.idle : ViewState.empty
  }

  async loadMore() {
    if (this.isLoading) return
    try {
      await this._newest(this._ask(this.pages + 1), (answer) => {
        const more = answer.records ?? []
        this.rows.push(...(more as typeof this.rows))
        this.pages++
        this.answer = answer as typeof this.answer
        this._endPage(more)
      })
    } catch (error) {
      this.refreshController.loadFailed()
      throw error
    }
  }

  onRefresh = () => this.load()
  onLoadMore = () => this.loadMore()

  private _endPage(rows: Row[]) {
    if (rows.length < FULL_PAGE) this.refreshController.loadNoData()
    else this.refreshController.loadComplete()
  }
}
