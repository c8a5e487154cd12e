import type { JackpotListBean } from '@/api/jackpot/jackpot_bean'
import { JackpotRepository } from '@/api/jackpot/jackpot_repository'
import type { GameListBean, HomeGameBean } from '@/api/lobby/home_game_bean'
import { PagedList } from '@/common/lists/paged_list'
import { ViewState } from '@/common/status/view_state'
import { Controller } from '@/kernel/controller'
import { EventBusUtils } from '@/kernel/event_bus'
import { locator } from '@/kernel/locator'
import { reportError } from '@/kernel/logger'
import { navigator } from '@/kernel/navigator'
import { ScrollPosition } from '@/kernel/scroll'
import { onConnections } from '@/platform/connectivity'
import { session } from '@/session/session'
import { Draw } from './draw/draw'
import type { JackpotController } from './jackpot_controller'
import { KxJackpotStatus } from './jackpot_state'
import { BettingRanking } from './ranking/betting_ranking'

declare module '@/kernel/locator' {
  interface Controllers {
    CurrentJackpot: CurrentJackpot
  }
}

/** Of the root page's tabs. */
const TAB = 3
const server = new JackpotRepository()

const gamesOf = (id: JackpotListBean['id']) =>
  new PagedList<HomeGameBean, GameListBean>(
    (page) => server.getGameList(id!, page),
    ({ baseId }) => baseId,
  )

/** What a jackpot page shows of its current activity: the games, and the ranking or the draw. */
export class CurrentJackpot extends Controller {
  readonly ranking = this.part(new BettingRanking(server))
  readonly draw = this.part(new Draw(server))
  readonly scrollController = new ScrollPosition()
  games = gamesOf(null)
  /** The game whose tile stands open. */
  filterBaseId = ''

  private _activity: JackpotListBean | null = null
  private _hasWon = false

  /** `isPop` lies over a game, which is all that it shows. */
  constructor(
    readonly jackpots: JackpotController,
    readonly isPop: boolean,
  ) {
    super()
  }

  override onInit() {
    const { state } = this.jackpots
    this.watch(
      () => state.currentJackpot,
      () => this._show(),
    )
    this.watch(
      () => session.site.areaCurrency,
      () => void this.reload(),
    )
    if (!this.isPop) this._followTab()
    EventBusUtils.listen({
      login: () => void this.reload({ needIdxZero: true, status: KxJackpotStatus.active }),
      logout: () => void this.reload(),
      network: () => this._mend(),
    })
    onConnections(([first]) => void (first !== 'none' && this._mend()))
    void this.reload()
  }

  /** Loads what could not be had without a line. */
  private _mend() {
    const states = [this.jackpots.state.viewState, this.ranking.viewState, this.games.viewState]
    if (this.draw.hasFailed || states.includes(ViewState.error)) void this.reload()
  }

  private _followTab() {
    const root = locator.find('RootController')
    const isSeen = () => root.state.currentIndex === TAB && navigator.top?.name === '/root'
    EventBusUtils.listen({
      scrollTop: ({ index }) => void (index === TAB && this.scrollController.animateTo(0)),
      showWinningDialog: () => (this._hasWon = true),
    })
    // A win changes what the page tells of the player, and the player may be in a game by now.
    this.watch(
      () => this._hasWon && isSeen(),
      (isDue) => {
        if (!isDue) return
        this._hasWon = false
        void this.jackpots.refreshData()
      },
    )
  }

  async reload(how?: Parameters<JackpotController['reloadData']>[0]) {
    await this.jackpots.reloadData(how)
    // Without an answer, what is known from before has to do.
    if (this.jackpots.state.hasFailed) this._show()
  }

  /** Begins anew with each answer of the server; what belongs to another activity goes at once. */
  private _show() {
    const { currentJackpot: activity, jackpotStatus } = this.jackpots.state
    const isOther = activity?.id !== this._activity?.id
    this._activity = activity
    this.filterBaseId = ''
    const isActive = jackpotStatus === KxJackpotStatus.active
    this.ranking.show(activity?.type === 1 ? activity.id : null, isActive)
    this.draw.show(activity?.type === 2 ? activity.id : null, isActive)
    if (!activity || this.isPop) return
    if (isOther) this.games = gamesOf(activity.id)
    this.games.load().catch(reportError)
  }

  // What the page's scroll asks for

  get refreshController() {
    return this.games.refreshController
  }
  get viewState() {
    const { viewState } = this.jackpots.state
    return viewState === ViewState.idle ? this.games.viewState : viewState
  }

  onRefresh = async () => {
    const { refreshController, jackpots } = this
    await jackpots.refreshData()
    if (jackpots.state.hasFailed) refreshController.refreshFailed()
  }

  onLoadMore = () => this.games.loadMore()
}
