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

/** The tabs beside the lobby: the games of the selected one, and what a filter or a search leaves of them. */
export class GameTabs extends GameChoice {
  tabMenuList: HomeTabMenuBean[] = []
  /** 0 is the lobby, where no games are chosen; the others are those of `lobbyMenuList`. */
  selectedTabIndex = 0

  private readonly _newestTabs = latest()

  constructor(
    private readonly _page: HomeState,
    private readonly _scroll: ScrollPosition,
  ) {
    super()
  }

  // The tabs

  async getListTabMenu() {
    await this._newestTabs(this.homeRepository.getListTabMenu(), (tabs) => {
      const slug = this.selectedTab?.slug
      this.tabMenuList = tabs
      if (!slug) return
      // The selected tab may have moved, or gone.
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
    // The place exists once the tab's games are laid out.
    await nextTick()
    this._scroll.jumpTo(Math.max(this._page.tabTop, this._page.tabScrollOffsets.get(index) ?? 0))
  }

  // The games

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
    // Other games are read from their beginning.
    if (this.grid !== before && this._scroll.offset > this._page.tabTop)
      this._scroll.jumpTo(this._page.tabTop)
  }
}
