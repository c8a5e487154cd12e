import type { GameRecommendBean } from '@/api/lobby/home_game_bean'
import { pictureCache } from '@/common/pictures/picture_cache'
import { onServer } from '@/platform/address'

/** Starts to load the covers of a section's first games at once, because rendering the section takes long. */
export function askForCovers(section?: GameRecommendBean) {
  for (const game of section?.gameRecommendationsAlgorithmVO?.slice(0, 6) ?? []) {
    const found = game?.img && pictureCache.find(onServer(game.img))
    if (typeof found === 'string') new Image().src = found
  }
}
