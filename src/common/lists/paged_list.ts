import { toRaw } from 'vue'
import { State } from '@/kernel/controller'
import { latest } from '@/kernel/requests'
import { ScrollPosition } from '@/kernel/scroll'
import { keepAnswer, lastAnswer } from '../status/last_answers'
import { ViewState } from '../status/view_state'
import { RefreshController } from './refresh_controller'

/** How the server answers with a page of a list. */
export interface Paged<Row> {
  records?: Row[] | null
  /** How many there are; not every call tells. */
  pages?: number | null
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
  /** Of the pages that have come, the longest: some calls give a row more than make a full page. */
  private _pageSize: number
  /** How many rows have been taken out. What was asked for before may still hold one, and is asked for again. */
  private _dropped = 0
  private _loading: Promise<void> = Promise.resolve()
  private readonly _newest = latest()
  private _question?: string
  private _keep = keepAnswer(undefined)

  /**
   * `idOf` tells rows apart: what has moved on to the next page by the time that it comes does not show twice. Where the
   * server doesn't tell how many pages there are, one with fewer than `_fullPage` rows is the last.
   */
  constructor(
    private readonly _ask: (page: number) => Promise<Answer>,
    private readonly _idOf?: (row: Row) => unknown,
    private readonly _fullPage = 20,
  ) {
    super()
    this._pageSize = _fullPage
  }

  /** Begins with the first page as it was when this question was asked last, in this run. */
  keptAs(question: string) {
    this._question = question
    const last = lastAnswer<Pick<this, 'rows' | 'answer'>>(question)
    // That there was nothing is no news.
    if (!last?.rows.length) return this
    this.rows = [...last.rows]
    this.answer = last.answer
    this.viewState = ViewState.idle
    return this
  }

  /** Loads the first page anew, or with `keepRest` all that are shown, so that nobody loses their place. */
  load({ keepRest = false } = {}) {
    return (this._loading = this._load(keepRest ? Math.max(1, this.pages) : 1, keepRest))
  }

  private async _load(count: number, keepRest: boolean) {
    // What is shown stays until the answer has come, and when none comes.
    const isShown = [ViewState.idle, ViewState.empty].includes(this.viewState)
    if (!isShown) this.viewState = ViewState.busy
    this.isLoading = true
    this._keep = keepAnswer(this._question)
    const dropped = this._dropped
    try {
      const pages = Array.from({ length: count }, (_, i) => this._ask(i + 1))
      const isNewest = await this._newest(Promise.all(pages), (answers) => {
        if (dropped !== this._dropped) return
        // Before the rows show: those that leave room ask for more at once.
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
    // Newer rows have pushed what stood below the last one over the end of its page.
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
    // The first page is on its way: it tells whether another follows.
    if (this.isLoading) return this._loading
    const dropped = this._dropped
    try {
      const isNewest = await this._newest(this._ask(this.pages + 1), (answer) => {
        if (dropped !== this._dropped) return
        const more = this._without(this._rows, answer.records ?? [])
        this.rows.push(...(more as typeof this.rows))
        // Some servers know no page behind the last, and send that one again.
        this._endPage(answer, this.pages + 1, !more.length)
      })
      if (!isNewest) await this._loading
      else if (dropped !== this._dropped) await this.loadMore()
    } catch (error) {
      this.refreshController.loadFailed()
      throw error
    }
  }

  /** Takes out a row that the server holds no longer. Those behind it move up, so the last page is asked for again. */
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
