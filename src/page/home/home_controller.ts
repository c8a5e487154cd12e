import { HomeReportEvent } from '@/api/home/home_report_event'
import { HomeRepository } from '@/api/home/home_repository'
import { JackpotInfo } from '@/api/home/small_home_beans'
import { type HomeGameBean, type HomeMerchantsBean, LobbyBean } from '@/api/lobby/home_game_bean'
import type { OperationConfig } from '@/api/lobby/operation_config'
import { KxRefreshController } from '@/common/lists/kx_refresh_controller'
import { ViewState } from '@/common/status/view_state'
import { EventBusUtils } from '@/kernel/event_bus'
import { afterFirstScreen } from '@/kernel/first_screen'
import { locator } from '@/kernel/locator'
import { logger, LogLevel, reportError } from '@/kernel/logger'
import type { Layer } from '@/kernel/navigator'
import { latest } from '@/kernel/requests'
import { InAppNavigatorObserver, type InAppRouteListener } from '@/kernel/route_observer'
import { screen } from '@/kernel/screen'
import { WebSocketManager } from '@/network/web_socket_manager'
import { GamesCacheModel } from '@/page/lobby/tiles/games_cache_model'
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

/** What the casino tab shows, for the whole run: the lobby, and in parts of their own what stands around it. */
export class HomeController extends KxRefreshController<HomeGameBean> implements InAppRouteListener {
  readonly state = new HomeState()
  readonly homeRepository = new HomeRepository()
  readonly walletController = locator.find('WalletController')
  readonly jackpot = this.part(new JackpotTicker())
  readonly notices = this.part(new HomeNotices())
  readonly tabs = this.part(new GameTabs(this.state, this.scrollController))
  readonly lockedGames = this.part(new LockedGames())
  readonly popups = this.part(new HomePopups(() => this.hasLobby))

  lobbyBean = new LobbyBean()
  private _lobbyHasCome = false
  operationConfigList: OperationConfig[] = []
  merchantList: HomeMerchantsBean[] = []
  /** Of the popular section: 0 popular, 1 recommended, 2 recent. */
  popularTabIndex = 0
  /** The games played on this phone first. */
  recentGameList: HomeGameBean[] = []

  private readonly _lobbyRefresh = this.refreshController
  private readonly _newestLobby = latest()
  private readonly _newestRecent = latest()
  private readonly _newestPositions = latest()

  /** The games of the popular section; the lobby's own list. */
  loadData = async () => {
    await this.getGameRecommendationsAlgorithm()
    return (this.lobbyBean.lobby?.[0]?.gameRecommendationsAlgorithmVO ?? []).filter((game) => game !== null)
  }

  override onInit() {
    const { _instance: routes } = InAppNavigatorObserver
    routes.listeners.push(this)
    this.own(() => routes.removeListener(this))
    this.own(onPlayerReset(() => this._forget()))
    this.own(EventBusUtils.listen(this._events))
    this._followTab()
    this.watch(
      () => Math.max(1, Math.ceil(this.scrollController.offset / screen.height)),
      (_, left) => HomeReportEvent.casionStay(left!),
    )

    this.watch(() => this.lobbyBean.lobby?.[this.popularTabIndex], askForCovers, { flush: 'sync' })

    const { jackpot, notices, tabs } = this
    this._start(this.getGameRecommendationsAlgorithm())
    this._insist(() => tabs.getListTabMenu())
    this._insist(() => notices.getBannerList())
    this._insist(() => this.getMerchantList())
    this._insist(() => notices.getMarqueeList())
    this._insist(() => this.getOperatingPositionConfigList())
    this.after(1000, () => this._start(jackpot.getJackpotTotalAmount(), this.unReadCount()))
  }

  override async onReady() {
    this._fetchMissing(3000)
    await afterFirstScreen()
    this._start(this.getGameRecentPage(), this.notices.getBetsList())
  }

  /** Asks for a lobby that has not come, again and again, with longer and longer pauses. */
  private _fetchMissing(pause: number) {
    this.after(pause, async () => {
      if (this.hasLobby) return
      await this.onRefreshData()
      this._fetchMissing(pause * 2)
    })
  }

  /** The lobby and all tabs are one list to the page. */
  private _followTab() {
    this.watch(
      () => this.tabs.grid,
      (grid) => {
        this.filterBaseId = ''
        this.refreshController = grid?.refreshController ?? this._lobbyRefresh
      },
      { flush: 'sync' },
    )
    this.watch(
      () => this.tabs.grid?.viewState ?? ViewState.idle,
      (state) => (this.viewState = state),
      { flush: 'sync', immediate: true },
    )
  }

  /** Begins loads that nobody waits for. What fails keeps what was there before. */
  private _start(...loads: Promise<unknown>[]) {
    for (const load of loads) load.catch(reportError)
  }

  /** The same for what the page can't do without: it is asked for until it comes, with longer and longer pauses. */
  private _insist(load: () => Promise<unknown>, pause = 3000) {
    load().catch((error) => {
      reportError(error)
      this.after(pause, () => this._insist(load, pause * 2))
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
      this._renew()
      this.walletController.clearLockGameIds()
      this._start(this.walletController.getWalletData())
      this.after(2000, () => this._start(this.walletController.checkFirstDeposit()))
      this.after(1000, () => this._start(this.jackpot.getJackpotTotalAmount()))
    },
    network: () => this._renew(),
    'app-onResume': () => this._renew(),
    logout: () => {
      this.operationConfigList = []
      this._start(this.getGameRecentPage())
      this.after(1000, () => this._refreshAll())
    },
    updateLocale: () => this._refreshAll(),
    scrollTop: ({ index }: { index: number }) => {
      if (index === 0) this.scrollToTop({ animationed: false })
    },
    'refresh-game': () => this._start(this.walletController.checkFirstDeposit()),
    'refresh-money': () => this._start(this.walletController.doClickWalletRefresh()),
    showJackpotPrice: (push: unknown) => this.jackpot.queueJackpotPrice(JackpotInfo.fromJson(push)),
  }

  /** After the player, the connection or the app has come back. */
  private _renew() {
    const channel = WebSocketManager.instace
    if (!channel.isConnected) {
      channel.disconnect()
      channel.reconnect()
    }
    this._refreshAll()
    this._start(this.unReadCount())
  }

  didInAppRoutePop(_route: Layer, previous: Layer | null) {
    if (previous?.name === '/root') void locator.find('BonusCenterController').getNewAndRedPoint()
  }

  // Refreshing

  /** Loads anew whatever the selected tab shows; all of it when the player has pulled for it. */
  async onRefreshData({ isAuto = true } = {}) {
    const { refreshController } = this
    if (!isAuto) void locator.find('RootController').getHallPlatform()
    this._start(this.getGameRecentPage())
    try {
      if (this.tabs.grid) await this.tabs.refresh({ keepRest: isAuto })
      else await this._refreshLobby()
      refreshController.refreshCompleted()
    } catch (error) {
      logger.log(LogLevel.w, `The home page could not be refreshed: ${String(error)}`)
      refreshController.refreshFailed()
    }
  }

  /** Also what a selected game tab hides: the lobby is another one for each player and language. */
  private _refreshAll() {
    void this.onRefreshData()
    if (this.tabs.grid) this._start(this._refreshLobby())
  }

  private async _refreshLobby() {
    this._start(this.walletController.getPlayerFirstChargeTask(), this.getMerchantList())
    await this.getGameRecommendationsAlgorithm()
    const { jackpot, notices, tabs } = this
    this._start(
      tabs.getListTabMenu(),
      notices.getBannerList(),
      jackpot.getJackpotTotalAmount(),
      notices.getMarqueeList(),
      this.getOperatingPositionConfigList(),
      notices.getBetsList(),
    )
  }

  // The lobby

  get hasLobby() {
    return !!this.lobbyBean.lobby?.length
  }
  /** The server has answered, and has no games to show there. */
  get isLobbyEmpty() {
    return this._lobbyHasCome && !this.hasLobby
  }

  async getGameRecommendationsAlgorithm() {
    const lobby = this.homeRepository.getGameRecommendationsAlgorithm(String(session.user.id))
    await this._newestLobby(lobby, (lobby) => {
      this.lobbyBean = lobby
      this._lobbyHasCome = true
    })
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
