import { nextTick } from 'vue'
import { HomeReportEvent } from '@/api/home/home_report_event'
import type { HomeMerchantsBean } from '@/api/lobby/home_game_bean'
import { latest } from '@/kernel/requests'
import { GameGrid } from '@/page/lobby/game_grid'
import type { HomeController } from './home_controller'

const newestProviders = latest()

/** Shows another tab. The small menu leaves each tab where the player was, and finds that place again. */
export async function selectTab(home: HomeController, index: number, { isPinned = false } = {}) {
  const { state } = home
  // A place among the games that a filter left is none among all of them.
  const offset = home.grid && home.grid !== home.wholeTab ? 0 : home.scrollController.offset
  if (isPinned) state.tabScrollOffsets.set(home.selectedTabIndex, offset)
  home.clearTextField()
  home.filterBaseId = ''
  home.selectedTabIndex = index
  home.resetSelectedProvider()
  home.videoGameCode = ''

  if (home.selectedTab) {
    const slug = home.selectedSlug
    HomeReportEvent.hallClick()
    home.merchantCountList = []
    home.searchMerchantCountList = []
    home.start(home.getMerchantCountList(slug), home.getGameList([slug]))
    HomeReportEvent.gameTagClick(slug)
  } else {
    home.showGrid(null)
    HomeReportEvent.nonLobbyClick()
  }

  if (!isPinned) return
  // The place exists once the tab's games are laid out.
  await nextTick()
  const before = state.tabScrollOffsets.get(index) ?? 0
  home.scrollController.jumpTo(Math.max(state.tabTop, before))
}

export interface Filter {
  gameMerchantSlugs?: string[]
  videoGameCode?: string
}

/**
 * Shows the games of a tab, or those that a filter leaves of it. They are there at once when they were seen before;
 * only a live casino, where tables open and close, then looks again.
 */
export async function getGameList(
  home: HomeController,
  tagSlugs: string[],
  { gameMerchantSlugs = [], videoGameCode = '' }: Filter = {},
) {
  const key = [tagSlugs[0], videoGameCode, ...gameMerchantSlugs].filter(Boolean).join()
  const grid =
    home.gameListCache.get(key) ??
    new GameGrid((page) => home.homeRepository.getGameList(tagSlugs, page, gameMerchantSlugs, videoGameCode))
  home.gameListCache.set(key, grid)
  home.showGrid(grid)
  if (!grid.isLoading && (!grid.pages || home.isLiveCasino)) await grid.load({ keepRest: true })
}

export async function searchGames(home: HomeController) {
  const words = home.state.searchController.text
  const ids = home.selectedMerchantIds
  const slug = home.selectedSlug
  const grid = new GameGrid((page) => home.homeRepository.getGameSearchData(ids, slug, page, words))
  home.showGrid(grid)
  await grid.load()
}

export const tickedIds = (providers: HomeMerchantsBean[]) =>
  providers.flatMap(({ isSelect, gameMerchantId }) => (isSelect ? [gameMerchantId ?? ''] : []))

function withTicksOf(before: HomeMerchantsBean[], providers: HomeMerchantsBean[]) {
  const ids = new Set(tickedIds(before))
  const copies = providers.map((provider) => provider.clone())
  for (const copy of copies) copy.isSelect = ids.has(copy.gameMerchantId ?? '')
  return copies
}

/** Which providers the tab offers. The search has ticks of its own; a refresh keeps both. */
export async function getMerchantCountList(home: HomeController, slug: string, gameIds: unknown[]) {
  await newestProviders(home.homeRepository.getMerchantCountList(slug, gameIds), (providers) => {
    home.merchantCountList = withTicksOf(home.merchantCountList, providers)
    home.searchMerchantCountList = withTicksOf(home.searchMerchantCountList, providers)
  })
}
