import { toRaw } from 'vue'
import { State } from '@/kernel/controller'
import { latest } from '@/kernel/requests'
import { ScrollPosition } from '@/kernel/scroll'
import { keepAnswer, lastAnswer } from '../status/last_answers'
import { ViewState } from '../status/view_state'
import { RefreshController } from './refresh_controller'

/** One page of a list, as the server sends it. */
export interface Paged<Row> {
  records?: Row[] | null
  /** The number of pages. Some calls don't send it. */
  pages?: number | null
}

/**
 * A list that is loaded page by page. Create one for each tab or filter, so that a late answer can't appear in the
 * wrong tab:
 *
 *     readonly deposits = new PagedList((page) => WalletRepository.deposits(page, this.status))
 *
 * Pass it to `KxRefreshList` as its controller.
 */
export class PagedList<Row, Answer extends Paged<Row> = Paged<Row>> extends State {
  rows: Row[] = []
  viewState = ViewState.busy
  readonly refreshController = new RefreshController()
  readonly scrollController = new ScrollPosition()
  /** The most recently loaded page, as the server sent it. */
  answer: Answer | null = null
  /** How many pages have been loaded. */
  pages = 0

  isLoading = false
  /** The size of the longest page so far. Some calls send one row more than a full page should have. */
  private _pageSize: number
  /** How many rows have been removed. A pending answer may still contain them, so it is requested again. */
  private _dropped = 0
  private _loading: Promise<void> = Promise.resolve()
  private readonly _newest = latest()
  private _question?: string
  private _keep = keepAnswer(undefined)

  /**
   * `_idOf` returns the id of a row, so that a row that has moved to the next page meanwhile isn't shown twice. If
   * the server doesn't send the number of pages, a page with fewer than `_fullPage` rows is the last.
   */
  constructor(
    private readonly _ask: (page: number) => Promise<Answer>,
    private readonly _idOf?: (row: Row) => unknown,
    private readonly _fullPage = 20,
  ) {
    super()
    this._pageSize = _fullPage
  }

  /** Starts with the old rows, if the list was open before. They are kept in memory under the name `question`. */
  keptAs(question: string) {
    this._question = question
    const last = lastAnswer<Pick<this, 'rows' | 'answer'>>(question)
    // An empty list isn't worth showing before the new answer has arrived.
    if (!last?.rows.length) return this
    this.rows = [...last.rows]
    this.answer = last.answer
    this.viewState = ViewState.idle
    return this
  }

  /** Reloads the first page, or with `keepRest` all pages that are shown, so that the scroll position stays. */
  load({ keepRest = false } = {}) {
    return (this._loading = this._load(keepRest ? Math.max(1, this.pages) : 1, keepRest))
  }

  private async _load(count: number, keepRest: boolean) {
    // The old rows stay visible until the answer has arrived, and also if the request fails.
    const isShown = [ViewState.idle, ViewState.empty].includes(this.viewState)
    if (!isShown) this.viewState = ViewState.busy
    this.isLoading = true
    this._keep = keepAnswer(this._question)
    const dropped = this._dropped
    try {
      const pages = Array.from({ length: count }, (_, i) => this._ask(i + 1))
      const isNewest = await this._newest(Promise.all(pages), (answers) => {
        if (dropped !== this._dropped) return
        // Set before the rows are shown: if they don't fill the screen, the view calls `loadMore()` at once.
        this.isLoading = false
        this._begin(answers, keepRest)
      })
      if (isNewest && dropped !== this._dropped) await this._load(count, keepRest)
    } catch (error) {
      this.isLoading = false
      if (!isShown) this.viewState = ViewState.error
      throw error
    }
  }

  private _begin(answers: Answer[], keepRest: boolean) {
    const records = answers.flatMap(({ records }) => records ?? [])
    const fresh = this._without([], records)
    this._endPage(answers.at(-1)!, answers.length)
    // New rows at the top may have pushed old ones off the last page. These are kept.
    const last =
      keepRest && this.refreshController.footer !== 'end' ? this._placeOf(fresh.at(-1), this._rows) : -1
    const pushed = last < 0 ? [] : this._rows.slice(last + 1)
    const hasNewer = this._placeOf(this._rows[0], fresh) > 0
    this.rows = [...fresh, ...this._without(fresh, pushed)] as typeof this.rows
    if (keepRest && hasNewer) void this.scrollController.keepPlace()
    this.viewState = fresh.length ? ViewState.idle : ViewState.empty
    this._keepFirst()
  }

  private _keepFirst() {
    this._keep({ rows: this._rows.slice(0, this._fullPage), answer: toRaw(this.answer) })
  }

  async loadMore() {
    // The first page is still loading. Only its answer shows whether there is a second page.
    if (this.isLoading) return this._loading
    const dropped = this._dropped
    try {
      const isNewest = await this._newest(this._ask(this.pages + 1), (answer) => {
        if (dropped !== this._dropped) return
        const more = this._without(this._rows, answer.records ?? [])
        this.rows.push(...(more as typeof this.rows))
        // A page without new rows is the end: some servers repeat the last page if the page after it is requested.
        this._endPage(answer, this.pages + 1, !more.length)
      })
      if (!isNewest) await this._loading
      else if (dropped !== this._dropped) await this.loadMore()
    } catch (error) {
      this.refreshController.loadFailed()
      throw error
    }
  }

  /** Removes a row that the server no longer has. The next rows move up, so the last page has to be loaded again. */
  async drop(row: Row) {
    this._dropped++
    this.rows = this._rows.filter((one) => this._keyOf(one) !== this._keyOf(row)) as typeof this.rows
    this.pages = Math.floor(this.rows.length / this._pageSize)
    this._keepFirst()
    if (this.rows.length) return
    const isEnd = this.refreshController.footer === 'end'
    this.viewState = isEnd ? ViewState.empty : ViewState.busy
    if (!isEnd) await this.load()
  }

  private _placeOf(row: Row | undefined, rows: Row[]) {
    return row === undefined ? -1 : rows.findIndex((one) => this._keyOf(one) === this._keyOf(row))
  }

  /** The rows without Vue's proxies, which make reading thousands of rows slow. */
  private get _rows() {
    return toRaw(this.rows) as Row[]
  }

  /** Returns `rows` without duplicates and without those in `known`. */
  private _without(known: Row[], rows: Row[]) {
    const keys = new Set(known.map((row) => this._keyOf(row)))
    return rows.filter((row) => !keys.has(this._keyOf(row)) && keys.add(this._keyOf(row)))
  }

  private _keyOf(row: Row): unknown {
    return this._idOf?.(row) ?? toRaw(row)
  }

  onRefresh = () => this.load()
  onLoadMore = () => this.loadMore()

  private _endPage(answer: Answer, page: number, isKnown = false) {
    this.answer = answer as typeof this.answer
    this.pages = page
    const count = answer.records?.length ?? 0
    this._pageSize = Math.max(this._pageSize, count)
    const isShort = count < this._fullPage
    if (answer.pages ? page >= answer.pages : isShort || isKnown) this.refreshController.loadNoData()
    else this.refreshController.loadComplete()
  }
}
