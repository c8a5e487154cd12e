import { HomeReportEvent } from '@/api/home/home_report_event'
import { latest } from '@/kernel/requests'
import { nextTick } from 'vue'
import { GameGrid } from './game_grid'
import type { HomeController } from './home_controller'

const newestProviders = latest()

/** Shows another tab. The small menu leaves each tab where the player was, and finds that place again. */
export async function selectTab(home: HomeController, index: number, { isPinned = false } = {}) {
  const { state } = home
  if (isPinned) state.tabScrollOffsets.set(home.selectedTabIndex, home.scrollController.offset)
  home.clearTextField()
  home.filterBaseId = ''
  home.selectedTabIndex = index
  home.resetSelectedProvider()
  home.videoGameCode = ''
  const slug = home.selectedTab?.slug ?? ' '

  if (home.selectedTab) {
    HomeReportEvent.hallClick()
    home.merchantCountList = []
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
 * Shows the games of a tab. Those of a whole tab are there at once when it was seen before; only a live casino, where
 * tables open and close, then looks again.
 */
export async function getGameList(
  home: HomeController,
  tagSlugs: string[],
  { gameMerchantSlugs = [], videoGameCode = '' }: Filter = {},
) {
  const slug = tagSlugs[0]!
  const isWholeTab = !gameMerchantSlugs.length && !videoGameCode
  const grid =
    (isWholeTab && home.gameListCache.get(slug)) ||
    new GameGrid((page) => home.homeRepository.getGameList(tagSlugs, page, gameMerchantSlugs, videoGameCode))
  if (isWholeTab) home.gameListCache.set(slug, grid)
  home.showGrid(grid)
  if (!grid.pages || home.isLiveCasino) await grid.load({ keepRest: true })
}

export async function searchGames(home: HomeController, words: string) {
  const ids = home.selectedMerchantIds
  const slug = home.selectedTab?.slug ?? ''
  const grid = new GameGrid((page) => home.homeRepository.getGameSearchData(ids, slug, page, words))
  home.showGrid(grid)
  await grid.load()
}

/** Which providers the tab offers. The search has ticks of its own. */
export async function getMerchantCountList(home: HomeController, slug: string, gameIds: unknown[]) {
  await newestProviders(home.homeRepository.getMerchantCountList(slug, gameIds), (providers) => {
    home.searchMerchantCountList = providers.map((provider) => provider.clone())
    // A refresh keeps the ticks that the shown games were asked for with.
    for (const provider of providers)
      provider.isSelect = home.selectedMerchantIds.includes(provider.gameMerchantId ?? '')
    home.merchantCountList = providers
  })
}
