import { nextTick } from 'vue'
import { HomeReportEvent } from '@/api/home/home_report_event'
import { HomeRepository } from '@/api/home/home_repository'
import { GameListBean, type HomeGameBean } from '@/api/lobby/home_game_bean'
import type { HomeTabMenuBean } from '@/api/lobby/home_tabmenu_bean'
import { PagedList } from '@/common/lists/paged_list'
import { Controller } from '@/kernel/controller'
import { logger, LogLevel, reportError } from '@/kernel/logger'
import { latest } from '@/kernel/requests'
import type { ScrollPosition } from '@/kernel/scroll'
import { TextField } from '@/kernel/text_field'
import { GameFilter } from '@/page/lobby/providers/game_filter'
import { isSearch, searchFilter } from '@/page/lobby/providers/search_words'
import type { HomeState } from './home_state'

type Games = PagedList<HomeGameBean, GameListBean>
const gamesOf = (ask: (page: number) => Promise<GameListBean>): Games =>
  new PagedList(ask, ({ baseId }) => baseId)

/** The tabs beside the lobby: the games of the selected one, and what a filter or a search leaves of them. */
export class GameTabs extends Controller {
  readonly homeRepository = new HomeRepository()
  tabMenuList: HomeTabMenuBean[] = []
  /** 0 is the lobby, the others are those of `lobbyMenuList`. */
  selectedTabIndex = 0
  /** What the selected tab shows; `null` in the lobby. */
  grid: Games | null = null
  /** Every tab that was opened, by its slug, as far as it was scrolled. */
  readonly gameListCache = new Map<string, Games>()

  readonly filter = new GameFilter()
  /** The search within a tab. */
  readonly searchController = new TextField('', searchFilter)

  private _stopSearch = () => {}
  private readonly _newestTabs = latest()
  private readonly _newestProviders = latest()

  constructor(
    private readonly _page: HomeState,
    private readonly _scroll: ScrollPosition,
  ) {
    super()
  }

  override onInit() {
    this.watch(
      () => this.searchController.text,
      () => this.goSearchData(),
    )
  }

  // The tabs

  async getListTabMenu() {
    await this._newestTabs(this.homeRepository.getListTabMenu(), (tabs) => {
      const slug = this.selectedTab?.slug
      this.tabMenuList = tabs
      if (!slug) return
      // The selected tab may have moved, or gone.
      this.selectedTabIndex = this.lobbyMenuList.findIndex((tab) => tab.slug === slug) + 1
      if (!this.selectedTab) this._show(null)
    })
  }

  get lobbyMenuList() {
    return this.tabMenuList.filter(({ lobbyShow }) => lobbyShow === 1)
  }
  get selectedTab(): HomeTabMenuBean | null {
    return this.lobbyMenuList[this.selectedTabIndex - 1] ?? null
  }
  get selectedSlug() {
    return this.selectedTab?.slug ?? ' '
  }
  get isLiveCasino() {
    return this.selectedTab?.isVideoType === true
  }
  /** The name of a tab by its slug. */
  getNameBeanBySlug(slug: string | null) {
    return this.tabMenuList.findLast((tab) => tab.slug === slug)?.name
  }

  /** Where a live-casino section of the lobby shows providers among its games. */
  getVideoTypeMerchantIndex() {
    return this.tabMenuList
      .filter(({ isVideoType }) => isVideoType)
      .flatMap(({ configGameTagBaseVideos }) => configGameTagBaseVideos)
      .flatMap(({ videoType }, place) => (videoType === 'merchant' ? [place] : []))
  }

  /** Shows another tab. The small menu leaves each tab where the player was, and finds that place again. */
  async selectTab(index: number, { isPinned = false } = {}) {
    // A place among the games that a filter left is none among all of them.
    const offset = this.grid && this.grid !== this.wholeTab ? 0 : this._scroll.offset
    if (isPinned) this._page.tabScrollOffsets.set(this.selectedTabIndex, offset)
    this.clearTextField()
    Object.assign(this.filter, new GameFilter())
    this.selectedTabIndex = index

    if (this.selectedTab) {
      const slug = this.selectedSlug
      HomeReportEvent.hallClick()
      this.getMerchantCountList(slug).catch(reportError)
      this.getGameList([slug]).catch(reportError)
      HomeReportEvent.gameTagClick(slug)
    } else {
      this._show(null)
      HomeReportEvent.nonLobbyClick()
    }

    if (!isPinned) return
    // The place exists once the tab's games are laid out.
    await nextTick()
    this._scroll.jumpTo(Math.max(this._page.tabTop, this._page.tabScrollOffsets.get(index) ?? 0))
  }

  // The games

  get gameList() {
    return this.grid?.rows ?? []
  }
  /** The newest page of the selected tab as it came. */
  get gameListBean() {
    return this.grid?.answer ?? new GameListBean()
  }
  /** All games of the selected tab, whatever a filter shows of them. */
  get wholeTab() {
    return this.gameListCache.get(this.selectedSlug)
  }

  private _show(grid: Games | null) {
    this._stopSearch()
    this.grid = grid
  }

  /**
   * Shows the games of a tab, or those that a filter leaves of it. They are there at once when they were seen before;
   * only a live casino, where tables open and close, then looks again.
   */
  async getGameList(tagSlugs: string[], { gameMerchantSlugs = [] as string[], videoGameCode = '' } = {}) {
    const key = [tagSlugs[0], videoGameCode, ...gameMerchantSlugs].filter(Boolean).join()
    const grid =
      this.gameListCache.get(key) ??
      gamesOf((page) => this.homeRepository.getGameList(tagSlugs, page, gameMerchantSlugs, videoGameCode))
    this.gameListCache.set(key, grid)
    this._show(grid)
    if (!grid.isLoading && (!grid.pages || this.isLiveCasino)) await grid.load({ keepRest: true })
  }

  /** Loads the selected tab anew, with what its filter offers. */
  async refresh({ keepRest }: { keepRest: boolean }) {
    this.getMerchantCountList(this.selectedSlug).catch(reportError)
    await this.grid?.load({ keepRest })
  }

  loadMore = async () => {
    try {
      await this.grid?.loadMore()
    } catch (error) {
      logger.log(LogLevel.e, `----getGameList---${String(error)}`)
    }
  }

  // The filter and the search

  /** Which providers the tab offers. */
  async getMerchantCountList(slug: string, { gameIds = [] as unknown[] } = {}) {
    const providers = this.homeRepository.getMerchantCountList(slug, gameIds)
    await this._newestProviders(providers, (providers) => this.filter.offer(providers))
  }

  get searchHasText() {
    return this.searchController.text !== ''
  }
  get isSearching() {
    return isSearch(this.searchController.text)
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
    const { isSearching, grid: before } = this
    this.filter.apply({ isSearching })
    const games = isSearching ? this._searchGames() : this.goSearchMerchandsGames()
    games.catch(reportError)
    // Other games are read from their beginning.
    if (this.grid !== before && this._scroll.offset > this._page.tabTop)
      this._scroll.jumpTo(this._page.tabTop)
  }

  /** Shows the tab's games of the ticked providers, or all of them. */
  goSearchMerchandsGames() {
    const { selectedMerchantIds: gameMerchantSlugs, videoGameCode } = this.filter
    return this.getGameList([this.selectedSlug], { gameMerchantSlugs, videoGameCode })
  }

  private async _searchGames() {
    const { text } = this.searchController
    const { selectedMerchantIds } = this.filter
    const slug = this.selectedSlug
    const grid = gamesOf((page) =>
      this.homeRepository.getGameSearchData(selectedMerchantIds, slug, page, text),
    )
    this._show(grid)
    await grid.load()
  }

  clearTextField() {
    this._stopSearch()
    this.searchController.clear()
    this.searchController.blur()
  }
}
