import { HomeReportEvent } from '@/api/home/home_report_event'
import { GameRepository } from '@/api/game/game_repository'
import { isFavouriteGame, noteFavourite } from '@/api/lobby/favourite_game_ids'
import type { HomeGameBean } from '@/api/lobby/home_game_bean'
import { navigator } from '@/kernel/navigator'
import { session } from '@/session/session'
import { GamesCacheModel } from './games_cache_model'

/** What a tap on a tile asks for; "none" is one on its cover. */
export type tapType = 'none' | 'demo' | 'play' | 'collect'

/** While a page is open that the popular section's header has led to, taps on games count as its own. */
export const popularHeader = { isFollowed: false }

/** Ends when the player has left the game. */
export async function openGame(game: HomeGameBean, { isDemo }: { isDemo: boolean }) {
  void GamesCacheModel.setGameBeanHistoryData(game)
  const rand = String(Math.floor(Math.random() * 100))
  await navigator.toNamed('/game', { slug: game.slug ?? '', rand, isDemo })
  HomeReportEvent.allGamesFloatingLayerClick(isDemo ? 'demo' : 'real')
}

const pending = new Set<number | null>()
/** Makes the game a favourite, or drops it, and tells which. Fails when the server refuses. */
export async function toggleFavourite(game: HomeGameBean) {
  const { baseId } = game
  if (pending.has(baseId)) return undefined
  pending.add(baseId)
  try {
    const added = !isFavouriteGame(game)
    const playerId = session.user.id
    await GameRepository.enableCollect(baseId!, added ? 1 : 0, playerId, game)
    if (session.user.id === playerId) noteFavourite(baseId!, added)
    return added
  } finally {
    pending.delete(baseId)
  }
}
