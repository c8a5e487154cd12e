import { HomeReportEvent } from '@/api/home/home_report_event'
import { HomeRepository } from '@/api/home/home_repository'
import type { MarqueeBean } from '@/api/home/marquee_bean'
import type { MyBetsBean } from '@/api/home/my_bets_bean'
import { JackpotInfo, UnReadCount } from '@/api/home/small_home_beans'
import type { TopBannerBean } from '@/api/home/top_banner_bean'
import {
  GameListBean,
  type HomeGameBean,
  type HomeMerchantsBean,
  LobbyBean,
} from '@/api/lobby/home_game_bean'
import type { HomeTabMenuBean } from '@/api/lobby/home_tabmenu_bean'
import type { OperationConfig } from '@/api/lobby/operation_config'
import { DecimalText } from '@/common/amounts/decimal_text'
import { KxRefreshController } from '@/common/lists/kx_refresh_controller'
import { ViewState } from '@/common/status/view_state'
import { EventBusUtils } from '@/kernel/event_bus'
import { locator } from '@/kernel/locator'
import { logger, LogLevel, reportError } from '@/kernel/logger'
import type { Layer } from '@/kernel/navigator'
import { latest } from '@/kernel/requests'
import { InAppNavigatorObserver, type InAppRouteListener } from '@/kernel/route_observer'
import { screen } from '@/kernel/screen'
import { WebSocketManager } from '@/network/web_socket_manager'
import type { GameGrid } from '@/page/lobby/game_grid'
import { isSearch } from '@/page/lobby/providers/search_words'
import { GamesCacheModel } from '@/page/lobby/tiles/games_cache_model'
import { Application } from '@/session/application'
import { onPlayerReset, session } from '@/session/session'
import { WalletController } from '../wallet/wallet_controller'
import * as feeds from './home_feeds'
import { HomeState } from './home_state'
import * as tabs from './home_tabs'

declare module '@/kernel/locator' {
  interface Controllers {
    HomeController: HomeController
  }
}

/** What the casino tab shows, for the whole run: the lobby, its game tabs, and what surrounds them. */
export class HomeController extends KxRefreshController<HomeGameBean> implements InAppRouteListener {
  readonly state = new HomeState()
  readonly homeRepository = new HomeRepository()
  readonly walletController = locator.put('WalletController', () => new WalletController())

  // Around the lobby
  bannerList: TopBannerBean[] = []
  marqueeList: MarqueeBean[] = []
  allBetsList: MyBetsBean[] = []
  highBetsList: MyBetsBean[] = []
  unReadCountBean = new UnReadCount()

  // The lobby
  lobbyBean = new LobbyBean()
  operationConfigList: OperationConfig[] = []
  merchantList: HomeMerchantsBean[] = []
  /** Of the popular section: 0 popular, 1 recommended, 2 recent. */
  popularTabIndex = 0
  /** The games played on this phone first. */
  recentGameList: HomeGameBean[] = []

  // The tabs
  tabMenuList: HomeTabMenuBean[] = []
  /** 0 is the lobby, the others are those of `lobbyMenuList`. */
  selectedTabIndex = 0
  /** What the selected tab shows; `null` before any was selected. */
  grid: GameGrid | null = null
  /** Every tab that was opened, by its slug, as far as it was scrolled. */
  readonly gameListCache = new Map<string, GameGrid>()
  /** The key of a live-casino tab. */
  videoGameCode = ''

  // The provider filter
  merchantCountList: HomeMerchantsBean[] = []
  /** The same providers with ticks of their own, while the player searches. */
  searchMerchantCountList: HomeMerchantsBean[] = []
  selectedProviderCount = 0
  selectedMerchantIds: string[] = []

  // The jackpot counter
  jackpotAmount = ''
  jackpotCurrency = ''
  jackpotLoaded = false
  /** Amounts that were pushed and wait for their turn. */
  readonly jackpotPriceQueue: JackpotInfo[] = []

  private readonly _lobbyRefresh = this.refreshController
  private _appTitle = ''
  private _showsPushedJackpot = false
  private _stopSearch = () => {}
  private readonly _newestLobby = latest()
  private readonly _newestRecent = latest()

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
    this.addScrollListener()
    this.start(
      this.getGameRecommendationsAlgorithm(),
      feeds.getListTabMenu(this),
      feeds.getBannerList(this),
      this.getMerchantList(),
      feeds.getMarqueeList(this),
      feeds.getOperatingPositionConfigList(this),
      Application.getAppShowTitleName().then((title) => (this._appTitle = title)),
    )
    this.after(1000, () => this.start(feeds.getJackpotTotalAmount(this), this.unReadCount()))
    this.after(2000, () => this.every(5000, () => this._showJackpotPrice()))

    this.watch(
      () => this.grid?.viewState ?? ViewState.idle,
      (state) => (this.viewState = state),
      { flush: 'sync', immediate: true },
    )
    this.watch(
      () => Math.max(1, Math.ceil(this.scrollController.offset / screen.height)),
      (_, left) => HomeReportEvent.casionStay(left!),
    )
    this.watch(
      () => this.state.searchController.text,
      () => this.goSearchData(),
    )
    const { state: wallet } = this.walletController
    this.watch(
      () => [wallet.firstDepositTask, wallet.selectedCurrency],
      () => this.start(feeds.checkLockedGamesWithCurrency(this)),
    )
  }

  override async onReady() {
    this.start(this.getGameRecentPage(), feeds.getBetsList(this))
    this.after(3000, () => {
      if (!this.hasLobby) void this.onRefreshData()
    })
  }

  /** Begins loads that nobody waits for. What fails keeps what was there before. */
  start(...loads: Promise<unknown>[]) {
    for (const load of loads) load.catch(reportError)
  }

  private _forget() {
    this._newestRecent.drop()
    this.recentGameList = []
    this.unReadCountBean = new UnReadCount()
  }

  // Events

  private readonly _events = {
    login: ({ type }: { type?: number } = {}) => {
      if (type === 1) void GamesCacheModel.forget()
      this.operationConfigList = []
      this._renew()
      this.walletController.clearLockGameIds()
      this.start(this.walletController.getWalletData())
      this.after(2000, () => this.start(this.walletController.checkFirstDeposit()))
      this.after(1000, () => this.start(feeds.getJackpotTotalAmount(this)))
    },
    network: () => this._renew(),
    'app-onResume': () => this._renew(),
    logout: () => {
      this.operationConfigList = []
      this.start(this.getGameRecentPage())
      this.after(1000, () => this._refreshAll())
    },
    updateLocale: () => this._refreshAll(),
    scrollTop: ({ index }: { index: number }) => {
      if (index === 0) this.scrollToTop({ animationed: false })
    },
    'refresh-game': () => this.start(this.walletController.checkFirstDeposit()),
    'refresh-money': () => this.start(this.walletController.doClickWalletRefresh()),
    showJackpotPrice: (push: unknown) => this._queueJackpotPrice(JackpotInfo.fromJson(push)),
  }

  /** After the player, the connection or the app has come back. */
  private _renew() {
    const channel = WebSocketManager.instace
    if (!channel.isConnected) {
      channel.disconnect()
      channel.reconnect()
    }
    this._refreshAll()
    this.start(this.unReadCount())
  }

  didInAppRoutePop(_route: Layer, previous: Layer | null) {
    if (previous?.name === '/root') void locator.find('BonusCenterController').getNewAndRedPoint()
  }

  // Refreshing

  /** Loads anew whatever the selected tab shows; all of it when the player has pulled for it. */
  async onRefreshData({ isAuto = true } = {}) {
    const { refreshController } = this
    if (!isAuto) void locator.find('RootController').getHallPlatform()
    this.start(this.getGameRecentPage())
    try {
      if (this.grid) await this._refreshTab(this.grid, isAuto)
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
    if (this.grid) this.start(this._refreshLobby())
  }

  private async _refreshTab(grid: GameGrid, keepRest: boolean) {
    this.start(this.getMerchantCountList(this.selectedSlug))
    await grid.load({ keepRest })
  }

  private async _refreshLobby() {
    this.start(this.walletController.getPlayerFirstChargeTask(), this.getMerchantList())
    await this.getGameRecommendationsAlgorithm()
    this.start(
      feeds.getListTabMenu(this),
      feeds.getBannerList(this),
      feeds.getJackpotTotalAmount(this),
      feeds.getMarqueeList(this),
      feeds.getOperatingPositionConfigList(this),
      feeds.getBetsList(this),
    )
  }

  getMerchantList = () => feeds.getMerchantList(this)
  unReadCount = () => feeds.unReadCount(this)

  // Around the lobby

  /** The notices in the app's language. */
  get marqueeContentList() {
    const language = Application.languageCode()
    return this.marqueeList.flatMap(({ content }) =>
      (content ?? []).filter((entry) => entry.language === language),
    )
  }

  get unreadTotal() {
    const { noticeCount, messageCount } = this.unReadCountBean
    return Math.trunc((noticeCount ?? 0) + (messageCount ?? 0))
  }
  get hasUnread() {
    return this.unreadTotal > 0
  }
  get hasUnreadAttachment() {
    return (this.unReadCountBean.messageAttachmentCount ?? 0) > 0
  }

  // The jackpot counter

  get jackpotTitle() {
    return `${session.site.platformName || this._appTitle} jackpot`.toUpperCase()
  }

  /** In the background nothing is shown, so nothing may pile up. */
  private _queueJackpotPrice(info: JackpotInfo) {
    const amount = info.remainReward ?? '0'
    if (!DecimalText.read(amount) || !Application.isAppInForeground()) return
    const site = session.site.areaCurrency ?? ''
    const price = this.walletController.currencyAmountExchange(info.currency ?? '', site, 'home', amount)
    // The rates have not come yet.
    if (!price) return
    this.jackpotPriceQueue.push(
      new JackpotInfo({ ...info, currency: site, remainReward: DecimalText.strict(price).toString() }),
    )
  }

  private _showJackpotPrice() {
    const next = this.jackpotPriceQueue.shift()
    if (next) {
      this.jackpotAmount = next.remainReward ?? ''
      this.jackpotCurrency = next.currency ?? ''
    } else if (this._showsPushedJackpot) this.start(feeds.getJackpotTotalAmount(this))
    this._showsPushedJackpot = !!next
  }

  // The lobby

  get hasLobby() {
    return !!this.lobbyBean.lobby?.length
  }

  async getGameRecommendationsAlgorithm() {
    const lobby = this.homeRepository.getGameRecommendationsAlgorithm(String(session.user.id))
    await this._newestLobby(lobby, (lobby) => (this.lobbyBean = lobby))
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

  /** Where they stand there. */
  getVideoTypeMerchantIndex() {
    return this.tabMenuList
      .filter(({ isVideoType }) => isVideoType)
      .flatMap(({ configGameTagBaseVideos }) => configGameTagBaseVideos)
      .flatMap(({ videoType }, place) => (videoType === 'merchant' ? [place] : []))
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

  // The tabs

  get lobbyMenuList() {
    return this.tabMenuList.filter(({ lobbyShow }) => lobbyShow === 1)
  }
  get selectedTab(): HomeTabMenuBean | null {
    return this.lobbyMenuList[this.selectedTabIndex - 1] ?? null
  }
  get selectedSlug() {
    return this.selectedTab?.slug ?? ' '
  }
  /** All games of the selected tab, whatever a filter shows of them. */
  get wholeTab() {
    return this.gameListCache.get(this.selectedSlug)
  }
  get isLiveCasino() {
    return this.selectedTab?.isVideoType === true
  }
  /** The name of a tab by its slug. */
  getNameBeanBySlug = (slug: string | null) => this.tabMenuList.findLast((tab) => tab.slug === slug)?.name

  selectTab = (index: number, options?: { isPinned?: boolean }) => tabs.selectTab(this, index, options)

  get gameList() {
    return this.grid?.games ?? []
  }
  /** The newest page of the selected tab as it came. */
  get gameListBean() {
    return this.grid?.answer ?? new GameListBean()
  }

  showGrid(grid: GameGrid | null) {
    this._stopSearch()
    this.grid = grid
    this.refreshController = grid?.refreshController ?? this._lobbyRefresh
  }

  getGameList = (tagSlugs: string[], filter?: tabs.Filter) => tabs.getGameList(this, tagSlugs, filter)

  loadMore = async () => {
    try {
      await this.grid?.loadMore()
    } catch (error) {
      logger.log(LogLevel.e, `----getGameList---${String(error)}`)
    }
  }

  // The search and the provider filter within a tab

  get isSearching() {
    return isSearch(this.state.searchController.text)
  }

  /** Follows the search field. Words search once the player has paused for a second. */
  goSearchData() {
    this._stopSearch()
    if (this.isSearching) this._stopSearch = this.after(1000, () => this.showChosenGames())
    else this.showChosenGames()
  }

  /** Shows what the search and the ticked providers leave of the tab's games. */
  showChosenGames() {
    if (!this.grid || !this.selectedTab) return
    // The search begins with the ticks of the tab, and changes its own.
    if (!this.isSearching)
      this.searchMerchantCountList = this.merchantCountList.map((provider) => provider.clone())
    this.selectedMerchantIds = this.searchStatusMerchandIds()
    this.selectedProviderCount = this.selectedMerchantIds.length

    const before = this.grid
    this.start(this.isSearching ? tabs.searchGames(this) : this.goSearchMerchandsGames())
    if (this.grid === before) return
    this.filterBaseId = ''
    // Other games are read from their beginning.
    const { tabTop } = this.state
    if (this.scrollController.offset > tabTop) this.scrollController.jumpTo(tabTop)
  }

  clearTextField() {
    this._stopSearch()
    this.state.searchController.clear()
    this.state.searchController.blur()
  }

  /** Shows the tab's games of the ticked providers, or all of them. */
  goSearchMerchandsGames = () =>
    this.getGameList([this.selectedSlug], {
      gameMerchantSlugs: this.selectedMerchantIds,
      videoGameCode: this.videoGameCode,
    })

  getMerchantCountList = (slug: string, { gameIds = [] as unknown[] } = {}) =>
    tabs.getMerchantCountList(this, slug, gameIds)

  selectedMerchandIdsList = () => tabs.tickedIds(this.merchantCountList)
  searchStatusMerchandIds = () => tabs.tickedIds(this.searchMerchantCountList)

  resetSelectedProvider() {
    for (const provider of [...this.merchantCountList, ...this.searchMerchantCountList])
      provider.isSelect = false
    this.selectedProviderCount = 0
    this.selectedMerchantIds = []
  }

  // Scrolling

  scrollToTop({ animationed = true, offSet = 0 } = {}) {
    if (animationed) this.scrollController.animateTo(offSet)
    else this.scrollController.jumpTo(offSet)
  }
}
