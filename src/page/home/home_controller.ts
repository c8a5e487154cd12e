import { HomeReportEvent } from '@/api/home/home_report_event'
import { HomeRepository } from '@/api/home/home_repository'
import { JackpotInfo } from '@/api/home/small_home_beans'
import { type HomeGameBean, type HomeMerchantsBean, LobbyBean } from '@/api/lobby/home_game_bean'
import type { OperationConfig } from '@/api/lobby/operation_config'
import { RefreshController } from '@/common/lists/refresh_controller'
import { ViewState } from '@/common/status/view_state'
import { Controller } from '@/kernel/controller'
import { EventBusUtils } from '@/kernel/event_bus'
import { afterFirstScreen } from '@/kernel/first_screen'
import { locator } from '@/kernel/locator'
import { logger, LogLevel, reportError } from '@/kernel/logger'
import { inBackground, latest } from '@/kernel/requests'
import { screen } from '@/kernel/screen'
import { ScrollPosition } from '@/kernel/scroll'
import { withRetries } from '@/network/with_retries'
import { WebSocketManager } from '@/network/web_socket_manager'
import { GamesCacheModel } from '@/page/lobby/tiles/games_cache_model'
import { RootTab } from '@/page/root/root_tab'
import { onPlayerReset, session } from '@/session/session'
import { askForCovers } from './first_covers'
import { GameTabs } from './game_tabs'
import { HomeNotices } from './home_notices'
import { HomeState } from './home_state'
import { JackpotTicker } from './jackpot_ticker'
import { LockedGames } from './locked_games'
import { HomePopups } from './popups/home_popups'

declare module '@/kernel/locator' {
  interface Controllers {
    HomeController: HomeController
  }
}

/** What the operator shows changes rarely, and the pages above come and go all the time. */
const MINUTE = 60_000
/** Until a page has slid away. */
const SLIDE = 500

/** What the casino tab shows, for the whole run: the lobby, and in parts of their own what stands around it. */
export class HomeController extends Controller {
  readonly state = new HomeState()
  readonly scrollController = new ScrollPosition()
  readonly homeRepository = new HomeRepository()
  readonly walletController = locator.find('WalletController')
  readonly jackpot = this.part(new JackpotTicker())
  readonly notices = this.part(new HomeNotices())
  readonly tabs = this.part(new GameTabs(this.state, this.scrollController))
  readonly lockedGames = this.part(new LockedGames())
  readonly popups = this.part(new HomePopups(() => this.hasLobby))

  lobbyBean = new LobbyBean()
  /** When the server told of it; 0 until then, and once it is another player's or language's. */
  private _lobbyTime = 0
  /** The newest request for it. */
  private _lobbyRequest: Promise<unknown> = Promise.resolve()
  operationConfigList: OperationConfig[] = []
  merchantList: HomeMerchantsBean[] = []
  /** Of the popular section: 0 popular, 1 recommended, 2 recent. */
  popularTabIndex = 0
  /** The tile that stands open. */
  filterBaseId = ''
  /** The games played on this phone first. */
  recentGameList: HomeGameBean[] = []

  private readonly _lobbyRefresh = new RefreshController()
  private readonly _newestLobby = latest()
  private readonly _newestRecent = latest()
  private readonly _newestPositions = latest()

  override onInit() {
    this.own(onPlayerReset(() => this._forget()))
    this.own(EventBusUtils.listen(this._events))
    this.watch(
      () => this.tabs.grid,
      () => (this.filterBaseId = ''),
      { flush: 'sync' },
    )
    this.watch(
      () => Math.max(1, Math.ceil(this.scrollController.offset / screen.height)),
      (_, left) => HomeReportEvent.casionStay(left!),
    )

    this.watch(() => this.lobbyBean.lobby?.[this.popularTabIndex], askForCovers, { flush: 'sync' })

    const { jackpot, notices, tabs } = this
    inBackground(this.getGameRecommendationsAlgorithm())
    this._askUntilThere(() => tabs.getListTabMenu())
    this._askUntilThere(() => notices.getBannerList())
    this._askUntilThere(() => this.getMerchantList())
    this._askUntilThere(() => notices.getMarqueeList())
    this._askUntilThere(() => this.getOperatingPositionConfigList())
    this.after(1000, () => {
      this._askUntilThere(() => jackpot.getJackpotTotalAmount())
      inBackground(this.unReadCount())
    })
  }

  override async onReady() {
    this._fetchMissing(3000)
    await afterFirstScreen()
    inBackground(this.getGameRecentPage())
    this._askUntilThere(() => this.notices.getBetsList())
  }

  /** Asks for a lobby that has not come, again and again, with longer and longer pauses. */
  private _fetchMissing(pause: number) {
    this.after(pause, async () => {
      if (this.hasLobby) return
      await this.onRefreshData()
      this._fetchMissing(pause * 2)
    })
  }

  // The lobby and all tabs are one list to the page.

  get refreshController() {
    return this.tabs.grid?.refreshController ?? this._lobbyRefresh
  }
  get viewState() {
    return this.tabs.grid?.viewState ?? ViewState.idle
  }

  /** For what the page can't do without: it is asked for until it comes, with longer and longer pauses. */
  private _askUntilThere(load: () => Promise<unknown>, pause = 3000) {
    load().catch((error) => {
      reportError(error)
      this.after(pause, () => this._askUntilThere(load, pause * 2))
    })
  }

  unReadCount = () => this.notices.unReadCount()

  private _forget() {
    this._newestRecent.drop()
    this.recentGameList = []
  }

  // Events

  private readonly _events = {
    login: ({ type }: { type?: number } = {}) => {
      if (type === 1) void GamesCacheModel.forget()
      this.operationConfigList = []
      this._reconnect()
      this._renewLobby()
      inBackground(this.unReadCount())
      this.after(1000, () => inBackground(this.jackpot.getJackpotTotalAmount()))
    },
    network: () => this._reconnect(),
    'app-onResume': () => this._reconnect(),
    logout: () => {
      this.operationConfigList = []
      inBackground(this.getGameRecentPage())
      this.after(1000, () => this._renewLobby())
    },
    updateLocale: () => this._renewLobby(),
    scrollTop: ({ index }: { index: RootTab }) => {
      if (index === RootTab.casino) this.scrollToTop({ animationed: false })
    },
    showJackpotPrice: (push: unknown) => this.jackpot.queueJackpotPrice(JackpotInfo.fromJson(push)),
  }

  private _reconnect() {
    const channel = WebSocketManager.instace
    if (channel.isConnected) return
    channel.disconnect()
    channel.reconnect()
  }

  override onReturn() {
    this.after(SLIDE, async () => {
      // A login asks for the next player's, and then closes its page.
      await this._lobbyRequest.catch(() => {})
      if (Date.now() - this._lobbyTime > MINUTE) this._refreshAll()
    })
  }

  // Refreshing

  /** Loads anew whatever the selected tab shows; all of it when the player has pulled for it. */
  async onRefreshData({ isAuto = true } = {}) {
    const { refreshController } = this
    if (!isAuto) void locator.find('RootController').getHallPlatform()
    inBackground(this.getGameRecentPage())
    try {
      if (this.tabs.grid) await this.tabs.refresh({ keepRest: isAuto })
      else await this._refreshLobby()
      refreshController.refreshCompleted()
    } catch (error) {
      logger.log(LogLevel.w, `The home page could not be refreshed: ${String(error)}`)
      refreshController.refreshFailed()
    }
  }

  /** It is another one for each player and language. Without a line it counts as old, and comes with the next return. */
  private _renewLobby() {
    this._lobbyTime = 0
    this._refreshAll()
  }

  /** Also what a selected game tab hides. */
  private _refreshAll() {
    void this.onRefreshData()
    if (this.tabs.grid) inBackground(this._refreshLobby())
  }

  private async _refreshLobby() {
    inBackground(this.walletController.getPlayerFirstChargeTask(), this.getMerchantList())
    await this.getGameRecommendationsAlgorithm()
    const { jackpot, notices, tabs } = this
    inBackground(
      tabs.getListTabMenu(),
      notices.getBannerList(),
      jackpot.getJackpotTotalAmount(),
      notices.getMarqueeList(),
      // A login has taken away those before.
      withRetries(() => this.getOperatingPositionConfigList()),
      notices.getBetsList(),
    )
  }

  // The lobby

  get hasLobby() {
    return !!this.lobbyBean.lobby?.length
  }
  /** The server has answered, and has no games to show there. */
  get isLobbyEmpty() {
    return !!this._lobbyTime && !this.hasLobby
  }

  async getGameRecommendationsAlgorithm() {
    const lobby = this.homeRepository.getGameRecommendationsAlgorithm(String(session.user.id))
    this._lobbyRequest = this._newestLobby(lobby, (lobby) => {
      this.lobbyBean = lobby
      this._lobbyTime = Date.now()
    })
    await this._lobbyRequest
  }

  async getMerchantList() {
    this.merchantList = await this.homeRepository.getMerchantList()
  }

  async getOperatingPositionConfigList() {
    const positions = this.homeRepository.getOperatingPositionConfigList()
    await this._newestPositions(positions, (positions) => (this.operationConfigList = positions))
  }

  /** What the operator shows at one of his four places. */
  operationAt = (position: number) =>
    this.operationConfigList.findLast((config) => config.position === position)

  /** The providers that a live-casino section shows among its games. */
  get merchantGameList() {
    return (this.lobbyBean.merchant?.[0]?.gameRecommendationsAlgorithmVO ?? []).filter(
      (entry) => entry !== null,
    )
  }

  async getGameRecentPage() {
    const load = async () => {
      const games = await this.homeRepository.getGameRecentPage()
      // Read last: a login or a logout is just emptying it.
      return { games, played: await GamesCacheModel.getGameBeanHistoryData() }
    }
    await this._newestRecent(load(), ({ games, played }) => {
      const ids = new Set(played.map(({ baseId }) => baseId))
      this.recentGameList = [...played, ...games.filter(({ baseId }) => !ids.has(baseId))]
    })
  }

  // Scrolling

  scrollToTop({ animationed = true, offSet = 0 } = {}) {
    if (animationed) this.scrollController.animateTo(offSet)
    else this.scrollController.jumpTo(offSet)
  }
}
