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
import { serverNow } from '@/kernel/server_time'
import { RootTab } from '@/page/root/root_tab'
import { session } from '@/session/session'
import { Draw } from './draw/draw'
import { JackpotController } from './jackpot_controller'
import { KxJackpotStatus } from './jackpot_state'
import { BettingRanking } from './ranking/betting_ranking'

declare module '@/kernel/locator' {
  interface Controllers {
    CurrentJackpot: CurrentJackpot
  }
}

const SECOND = 1000
const DAY = 86_400_000
const server = (JackpotController.server = new JackpotRepository())

const gamesOf = (id: JackpotListBean['id']) =>
  new PagedList<HomeGameBean, GameListBean>(
    (page) => server.getGameList(id!, page),
    ({ baseId }) => baseId,
  )

/** The details of the jackpot on screen: its games, and the ranking or draw that decides who wins. */
export class CurrentJackpot extends Controller {
  readonly ranking = this.part(new BettingRanking(server))
  readonly draw = this.part(new Draw(server))
  readonly scrollController = new ScrollPosition()
  games = gamesOf(null)
  /** The id of the game whose tile shows its buttons, because the player has tapped it. */
  filterBaseId = ''

  private _activity: JackpotListBean | null = null
  private _stopWaiting = () => {}

  /** `isPop`: the page is a sheet over a running game, so it needs no list of games. */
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
    this.watch(
      () => state.jackpotList,
      (activities) => this._reloadAtEnd(activities),
    )
    EventBusUtils.listen({
      login: () => void this.reload({ needIdxZero: true, status: KxJackpotStatus.active }),
      logout: () => void this.reload(),
    })
    if (!this.isPop) this._followTab()
    void this.reload()
    if (!this.isPop) this.ranking.preload()
  }

  private _followTab() {
    const root = locator.find('RootController')
    this.watch(
      () => root.state.currentIndex === RootTab.jackpot,
      (isChosen) => isChosen && this.onReturn(),
    )
    EventBusUtils.listen({
      scrollTop: ({ index }) => void (index === RootTab.jackpot && this.scrollController.animateTo(0)),
      // Shows no dialog here: after a win, this page is only reloaded. If the player is in a game, it is reloaded
      // when he comes back.
      showWinningDialog: () => void (navigator.page?.name === '/root' && this.onReturn()),
    })
  }

  override onReturn() {
    const isSeen = this.isPop || locator.find('RootController').state.currentIndex === RootTab.jackpot
    if (isSeen) void this.reload()
  }

  /** Reloads the list as soon as one of the jackpots in it ends. */
  private _reloadAtEnd(activities: JackpotListBean[]) {
    const left = activities.map(({ endTime }) => (endTime ?? 0) - serverNow()).filter((time) => time > 0)
    this._stopWaiting()
    // Adds a random time, so that not all phones send their requests at the same moment.
    const delay = Math.min(DAY, ...left) + (1 + Math.random()) * SECOND
    this._stopWaiting = this.after(delay, () => this.onReturn())
  }

  async reload(how?: Parameters<JackpotController['reloadData']>[0]) {
    await this.jackpots.reloadData(how)
    // If the list can't be loaded, at least reloads the details of the jackpot on screen.
    if (this.jackpots.state.hasFailed) this._show()
  }

  /** Called after each load of the list. Loads the details of the jackpot on screen, and clears the old ones. */
  private _show() {
    const { currentJackpot: activity, jackpotStatus } = this.jackpots.state
    const isOther = activity?.id !== this._activity?.id
    this._activity = activity
    if (isOther) this.filterBaseId = ''
    const isActive = jackpotStatus === KxJackpotStatus.active
    const ranking = this.ranking.show(activity?.type === 1 ? activity.id : null, isActive)
    this.draw.show(activity?.type === 2 ? activity.id : null, isActive)
    if (!activity || this.isPop) return
    if (isOther) this.games = gamesOf(activity.id)
    const { games } = this
    // The games load after the ranking, but a second later at most: the player has to scroll down to see them.
    void Promise.race([ranking, new Promise((done) => setTimeout(done, SECOND))]).then(() => {
      if (games === this.games) games.load({ keepRest: true }).catch(reportError)
    })
  }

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
