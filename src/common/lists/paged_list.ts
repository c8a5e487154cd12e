import { toRaw } from 'vue'
import { State } from '@/kernel/controller'
import { latest } from '@/kernel/requests'
import { ScrollPosition } from '@/kernel/scroll'
import { ViewState } from '../status/view_state'
import { RefreshController } from './refresh_controller'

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

  /**
   * `idOf` tells rows apart: a refresh may keep those of later pages, and what has moved on to the next page by the time
   * that it comes does not show twice. A page with fewer than `_fullPage` rows is the last.
   */
  constructor(
    private readonly _ask: (page: number) => Promise<Answer>,
    private readonly _idOf?: (row: Row) => unknown,
    private readonly _fullPage = 20,
  ) {
    super()
  }

  /** Loads the first page anew. With `keepRest` the rows below it stay, so that nobody loses their place. */
  async load({ keepRest = false } = {}) {
    this.isLoading = true
    if (!this.rows.length) this.viewState = ViewState.busy
    try {
      await this._newest(this._ask(1), (answer) => {
        // Before the rows show: those that leave room ask for more at once.
        this.isLoading = false
        this._begin(answer, keepRest)
      })
    } catch (error) {
      this.isLoading = false
      this.viewState = this.rows.length ? ViewState.idle : ViewState.error
      throw error
    }
  }

  private _begin(answer: Answer, keepRest: boolean) {
    const records = answer.records ?? []
    const first = this._without([], records)
    if (keepRest && this._idOf && this.pages > 1 && records.length >= this._fullPage) {
      this.rows = [...first, ...this._without(first, this._rows)] as typeof this.rows
    } else {
      this.rows = first as typeof this.rows
      this.pages = 1
      this._endPage(records)
    }
    this.answer = answer as typeof this.answer
    this.viewState = first.length ? ViewState.idle : ViewState.empty
  }

  async loadMore() {
    if (this.isLoading) return
    try {
      await this._newest(this._ask(this.pages + 1), (answer) => {
        const more = answer.records ?? []
        this.rows.push(...(this._without(this._rows, more) as typeof this.rows))
        this.pages++
        this.answer = answer as typeof this.answer
        this._endPage(more)
      })
    } catch (error) {
      this.refreshController.loadFailed()
      throw error
    }
  }

  /** Takes out a row that the server holds no longer. Those behind it move up, so the last page is asked for again. */
  async drop(row: Row) {
    this.rows = this._rows.filter((one) => this._keyOf(one) !== this._keyOf(row)) as typeof this.rows
    this.pages = Math.floor(this.rows.length / this._fullPage)
    if (this.rows.length) return
    if (this.refreshController.footer === 'end') this.viewState = ViewState.empty
    else await this.load()
  }

  /** There may be thousands: reading each through its observer takes long. */
  private get _rows() {
    return toRaw(this.rows) as Row[]
  }

  /** Those of `rows` that neither `known` nor the rows before them hold. */
  private _without(known: Row[], rows: Row[]) {
    const keys = new Set(known.map((row) => this._keyOf(row)))
    return rows.filter((row) => !keys.has(this._keyOf(row)) && keys.add(this._keyOf(row)))
  }

  /** A row without an id is like no other. */
  private _keyOf(row: Row): unknown {
    return this._idOf?.(row) ?? toRaw(row)
  }

  onRefresh = () => this.load()
  onLoadMore = () => this.loadMore()

  private _endPage(rows: Row[]) {
    if (rows.length < this._fullPage) this.refreshController.loadNoData()
    else this.refreshController.loadComplete()
  }
}
