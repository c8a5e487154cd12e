import { HomeReportEvent } from '@/api/home/home_report_event'
import { isFavouriteGame, setFavourite } from '@/api/lobby/favourite_game_ids'
import type { HomeGameBean } from '@/api/lobby/home_game_bean'
import { ReportEvent } from '@/api/report/report_event'
import { KxToastWidget } from '@/common/toasts/kx_toast_widget'
import { navigator } from '@/kernel/navigator'
import { kxErrorMessage } from '@/network/response'
import { GameInstructionsDialog } from '@/page/game/game_instructions_dialog'
import { toGame } from '@/page/game/to_game'
import { session } from '@/session/session'
import { GamesCacheModel } from './games_cache_model'

/** What was tapped on a tile: its cover ("none") or a button ("remark": instructions, "collect": the heart). */
export type tapType = 'none' | 'demo' | 'play' | 'remark' | 'collect'

/**
 * Whether the player has opened the current page from the popular games' header. If so, taps on games are reported.
 */
export const popularHeader = { isFollowed: false }

/** Opens a game. Resolves when the player has left it. */
export async function openGame(game: HomeGameBean, { isDemo }: { isDemo: boolean }) {
  void GamesCacheModel.setGameBeanHistoryData(game)
  await toGame(game.slug, isDemo)
  HomeReportEvent.allGamesFloatingLayerClick(isDemo ? 'demo' : 'real')
}

/** Opens the demo of a game. `page` is the current page's name in the analytics. */
export function tryDemo(game: HomeGameBean, page = 'casion') {
  void ReportEvent.submit('into_game_try_click', { arg: { page, game_id: String(game.baseId ?? 0) } })
  void openGame(game, { isDemo: true })
}

/** Adds a game to the favourites, or removes it. The heart on the tile shows the change at once. */
export async function collect(game: HomeGameBean) {
  HomeReportEvent.allGamesFloatingLayerClick('collection')
  if (!session.isLoggedIn) return void navigator.toNamed('/login')
  const wanted = !isFavouriteGame(game)
  const arg = { favorite_entrance: 'game_cover', game_id: String(game.baseId ?? 0), is_collect: wanted }
  void ReportEvent.submit('collect_click', { arg })
  await setFavourite(game, wanted).catch((error) => KxToastWidget.showError(kxErrorMessage(error)))
}

/** Scrolls until all buttons of an opened tile are visible. */
export function showWhole(tile: Element | null) {
  if (!tile) return
  const page = (tile.closest('.layer') ?? document.body).getBoundingClientRect()
  const { left, right } = tile.getBoundingClientRect()
  // Rows snap to the start of a tile.
  const inline = left < page.left || right > page.right ? 'start' : 'nearest'
  tile.scrollIntoView({ block: 'nearest', inline, behavior: 'smooth' })
}

export function showInstructions(game: HomeGameBean) {
  GameInstructionsDialog.showDialog(game)
  HomeReportEvent.allGamesFloatingLayerClick('introduction')
}

/** Handles taps on popular games and search results, except on the heart ("collect"), which the tile handles. */
export function tapPopularGame(list: { filterBaseId: string }, game: HomeGameBean, kind: tapType) {
  if (kind === 'collect') return
  if (kind === 'remark') return showInstructions(game)
  const key = String(game.baseId ?? 0)
  const opens = kind === 'none' && list.filterBaseId !== key
  list.filterBaseId = opens ? key : ''
  if (kind === 'none') return
  if (kind === 'play' && !session.isLoggedIn) return void navigator.toNamed('/login')
  void openGame(game, { isDemo: kind === 'demo' })
}
