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
import { askBriefly, CONTENT_LIMIT } from '@/network/attempt'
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

/** How many milliseconds old the lobby may be when the player returns to the page. An older lobby is reloaded. */
const LOBBY_MAX_AGE = 60_000
/** How many milliseconds a closing page slides. The lobby is reloaded after that, so that the sliding is smooth. */
const SLIDE_TIME = 500

/**
 * The casino tab, which exists as long as the app runs. This controller loads the lobby; smaller ones load the rest
 * of the page.
 */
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
  /** When the lobby was loaded; 0 if it wasn't, or if it is for another player or in another language. */
  private _lobbyTime = 0
  /** The newest request for the lobby. */
  private _lobbyRequest: Promise<unknown> = Promise.resolve()
  /**
   * Whether the lobby also shows what is below the popular games. That waits for the first screen, because it takes long
   * to render. It also waits for the providers and promotions: coming late, they would push down the games that the
   * player is about to tap.
   */
  isRestReady = false
  operationConfigList: OperationConfig[] = []
  merchantList: HomeMerchantsBean[] = []
  /** The selected tab of the popular section: 0 popular, 1 recommended, 2 recent. */
  popularTabIndex = 0
  /** The key of the game tile that shows its buttons, such as "Play"; empty if none does. */
  filterBaseId = ''
  /** The recently played games; `null` until they have loaded. Those that were played on this phone come first. */
  recentGameList: HomeGameBean[] | null = null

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
    this._loadUntilDone(() => tabs.getListTabMenu())
    this._loadUntilDone(() => notices.getBannerList())
    const rest = [
      this._loadUntilDone(() => this.getMerchantList()),
      this._loadUntilDone(() => this.getOperatingPositionConfigList()),
    ]
    void Promise.all([askBriefly(Promise.all(rest), CONTENT_LIMIT), afterFirstScreen()]).then(
      () => (this.isRestReady = true),
    )
    this._loadUntilDone(() => notices.getMarqueeList())
    this.after(1000, () => {
      this._loadUntilDone(() => jackpot.getJackpotTotalAmount())
      inBackground(this.unReadCount())
    })
  }

  override async onReady() {
    this._fetchMissing(3000)
    await afterFirstScreen()
    this._loadUntilDone(() => this.getGameRecentPage())
    this._loadUntilDone(() => this.notices.getBetsList())
  }

  /** Reloads the page until the lobby has loaded, with longer and longer pauses. */
  private _fetchMissing(pause: number) {
    this.after(pause, async () => {
      if (this.hasLobby) return
      await this.onRefreshData()
      this._fetchMissing(pause * 2)
    })
  }

  /** Controls pull-to-refresh for the list that is shown: the games of the selected tab, or the lobby. */
  get refreshController() {
    return this.tabs.grid?.refreshController ?? this._lobbyRefresh
  }
  get viewState() {
    return this.tabs.grid?.viewState ?? ViewState.idle
  }

  /** Repeats a request until it succeeds, with longer and longer pauses. Resolves after the first try. */
  private _loadUntilDone(load: () => Promise<unknown>, pause = 3000) {
    return load().catch((error) => {
      reportError(error)
      this.after(pause, () => this._loadUntilDone(load, pause * 2))
    })
  }

  unReadCount = () => this.notices.unReadCount()

  private _forget() {
    this._newestRecent.drop()
    this.recentGameList = null
  }

  private readonly _events = {
    login: ({ type }: { type?: number } = {}) => {
      if (type === 1) void GamesCacheModel.forget()
      this._reconnect()
      this._renewLobby()
      inBackground(this.unReadCount())
      this.after(1000, () => inBackground(this.jackpot.getJackpotTotalAmount()))
    },
    network: () => this._reconnect(),
    'app-onResume': () => this._reconnect(),
    logout: () => {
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
    this.after(SLIDE_TIME, async () => {
      // After a login, the lobby is being reloaded already: waits for that instead of reloading it twice.
      await this._lobbyRequest.catch(() => {})
      if (Date.now() - this._lobbyTime > LOBBY_MAX_AGE) this._refreshAll()
    })
  }

  /**
   * Reloads the selected tab. If the player has pulled to refresh (`isAuto` is false), the tab's list starts
   * again at page 1.
   */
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

  /** Reloads the lobby for another player or language. If that fails, the next return to the page tries again. */
  private _renewLobby() {
    this._lobbyTime = 0
    this._refreshAll()
  }

  /** Reloads the selected tab and the lobby, even if the lobby is hidden. */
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
      // Retried: after a login or a change of the language, the promotions on the screen are outdated.
      withRetries(() => this.getOperatingPositionConfigList()),
      notices.getBetsList(),
    )
  }

  get hasLobby() {
    return !!this.lobbyBean.lobby?.length
  }
  /** The lobby has loaded, but has no games. */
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

  /** Returns the promotion for one of the lobby's four places for promotions. */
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
      // Reads the games played on this phone after the request, because a login or logout may delete them during it.
      return { games, played: await GamesCacheModel.getGameBeanHistoryData() }
    }
    try {
      await this._newestRecent(load(), ({ games, played }) => {
        const ids = new Set(played.map(({ baseId }) => baseId))
        this.recentGameList = [...played, ...games.filter(({ baseId }) => !ids.has(baseId))]
      })
    } catch (error) {
      this.recentGameList ??= []
      throw error
    }
  }

  scrollToTop({ animationed = true, offSet = 0 } = {}) {
    if (animationed) this.scrollController.animateTo(offSet)
    else this.scrollController.jumpTo(offSet)
  }
}
