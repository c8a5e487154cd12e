import { GameListBean, type HomeGameBean } from '@/api/lobby/home_game_bean'
import { RefreshController } from '@/common/lists/refresh_controller'
import { ViewState } from '@/common/status/view_state'
import { State } from '@/kernel/controller'
import { latest } from '@/kernel/requests'

/** A page with fewer games is the last. */
const FULL_PAGE = 20

/**
 * The games that answer one question, page after page. An answer fills the grid that asked for it, whichever is
 * shown by then.
 */
export class GameGrid extends State {
  games: HomeGameBean[] = []
  viewState = ViewState.busy
  readonly refreshController = new RefreshController()
  /** The newest page as it came. */
  answer = new GameListBean()
  /** How many pages have come. */
  pages = 0

  isLoading = false
  private readonly _newest = latest()

  constructor(private readonly _ask: (page: number) => Promise<GameListBean>) {
    super()
  }

  /** Loads the first page anew. With `keepRest` the games below it stay, so that nobody loses their place. */
  async load({ keepRest = false } = {}) {
    this.isLoading = true
    if (!this.games.length) this.viewState = ViewState.busy
    try {
      const counts = await this._newest(this._ask(1), (answer) => this._begin(answer, keepRest))
      if (counts) this.isLoading = false
    } catch (error) {
      this.isLoading = false
      this.viewState = this.games.length ? ViewState.idle : ViewState.error
      throw error
    }
  }

  private _begin(answer: GameListBean, keepRest: boolean) {
    const first = answer.records ?? []
    if (keepRest && this.pages > 1 && first.length >= FULL_PAGE) {
      const ids = new Set(first.map(({ baseId }) => baseId))
      this.games = [...first, ...this.games.filter(({ baseId }) => !ids.has(baseId))]
    } else {
      this.games = first
      this.pages = 1
      this._endPage(first)
    }
    this.answer = answer
    this.viewState = first.length ? ViewState.idle : ViewState.empty
  }

  async loadMore() {
    if (this.isLoading) return
    try {
      await this._newest(this._ask(this.pages + 1), (answer) => {
        const more = answer.records ?? []
        this.games.push(...more)
        this.pages++
        this.answer = answer
        this._endPage(more)
      })
    } catch (error) {
      this.refreshController.loadFailed()
      throw error
    }
  }

  private _endPage(games: HomeGameBean[]) {
    if (games.length < FULL_PAGE) this.refreshController.loadNoData()
    else this.refreshController.loadComplete()
  }
}
