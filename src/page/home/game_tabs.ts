import { assign } from '@/kernel/assign'
import { nextTick } from 'vue'
import { HomeReportEvent } from '@/api/home/home_report_event'
import type { HomeTabMenuBean } from '@/api/lobby/home_tabmenu_bean'
import { reportError } from '@/kernel/logger'
import { latest } from '@/kernel/requests'
import type { ScrollPosition } from '@/kernel/scroll'
import { GameChoice, type GameSource } from '@/page/lobby/lists/game_choice'
import { GameFilter } from '@/page/lobby/providers/game_filter'
import type { HomeState } from './home_state'

/** The tabs of the home page, and the games of the selected tab, which the player can filter and search. */
export class GameTabs extends GameChoice {
  tabMenuList: HomeTabMenuBean[] = []
  /** 0 for the lobby itself, or the position of a tab in `lobbyMenuList`, counted from 1. */
  selectedTabIndex = 0

  private readonly _newestTabs = latest()

  constructor(
    private readonly _page: HomeState,
    private readonly _scroll: ScrollPosition,
  ) {
    super()
  }

  async getListTabMenu() {
    await this._newestTabs(this.homeRepository.getListTabMenu(), (tabs) => {
      const slug = this.selectedTab?.slug
      this.tabMenuList = tabs
      if (!slug) return
      // In the reloaded list, the selected tab may be in another place, or may be missing.
      this.selectedTabIndex = this.lobbyMenuList.findIndex((tab) => tab.slug === slug) + 1
      if (!this.selectedTab) this.show(null)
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
  getNameBeanBySlug(slug: string | null) {
    return this.tabMenuList.findLast((tab) => tab.slug === slug)?.name
  }

  /** The positions at which a live-casino section shows providers among its games. */
  getVideoTypeMerchantIndex() {
    return this.tabMenuList
      .filter(({ isVideoType }) => isVideoType)
      .flatMap(({ configGameTagBaseVideos }) => configGameTagBaseVideos)
      .flatMap(({ videoType }, place) => (videoType === 'merchant' ? [place] : []))
  }

  /** Selects a tab. If the small menu was tapped (`isPinned`), the tab's old scroll position is restored. */
  async selectTab(index: number, { isPinned = false } = {}) {
    // The scroll position in a filtered list isn't stored, because the tab opens without the filter next time.
    const offset = this.grid && this.grid !== this.whole ? 0 : this._scroll.offset
    if (isPinned) this._page.tabScrollOffsets.set(this.selectedTabIndex, offset)
    this.clearTextField()
    assign(this.filter, new GameFilter())
    this.selectedTabIndex = index

    if (this.selectedTab) {
      const slug = this.selectedSlug
      HomeReportEvent.hallClick()
      this.getMerchantCountList().catch(reportError)
      this.getGameList().catch(reportError)
      HomeReportEvent.gameTagClick(slug)
    } else {
      this.show(null)
      HomeReportEvent.nonLobbyClick()
    }

    if (!isPinned) return
    // The page can scroll to the tab's old position only after the tab's games are rendered.
    await nextTick()
    this._scroll.jumpTo(Math.max(this._page.tabTop, this._page.tabScrollOffsets.get(index) ?? 0))
  }

  override get source(): GameSource {
    const { homeRepository: server, selectedSlug: slug } = this
    return {
      slug,
      games: (page, merchants, kind) => server.getGameList([slug], page, merchants, kind),
      search: (page, merchants, words) => server.getGameSearchData(merchants, slug, page, words),
      providers: () => server.getMerchantCountList(slug, []),
    }
  }

  override showChosenGames() {
    const before = this.grid
    if (!before || !this.selectedTab) return
    super.showChosenGames()
    // If the games have changed, scrolls up to the first one.
    if (this.grid !== before && this._scroll.offset > this._page.tabTop)
      this._scroll.jumpTo(this._page.tabTop)
  }
}
