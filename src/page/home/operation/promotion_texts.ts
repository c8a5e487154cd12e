import type { GameContentList, GameList, LanguageData } from '@/api/lobby/operation_config'
import { Application } from '@/session/application'

const capitalized = (word: string) => word.charAt(0).toUpperCase() + word.slice(1).toLowerCase()
/** Each word with its first letter alone in upper case. */
export const capitalizedWords = (text: string, between = ' ') =>
  text.split(between).map(capitalized).join(' ')

/** In the player's language, else in the first one. */
export function descriptionIn(texts: LanguageData[] | undefined) {
  const own = texts?.find(({ language }) => language === Application.languageCode())
  return ((own ?? texts?.[0])?.context ?? '').replaceAll('\n', '')
}

const COLLECTIONS = [
  'Most Popular',
  'Potential Games',
  'Recommended Games',
  'Excellent New Games',
  'Classic Nostalgia',
]
export const collectionOf = ({ collectionType, tagSlug }: GameContentList) =>
  collectionType === null ? capitalizedWords(tagSlug ?? '') : (COLLECTIONS[collectionType - 1] ?? '')

const RANKINGS = [
  'Most Popular Ranking',
  'New Game Ranking',
  'Top Match Ranking',
  'Top Betting Ranking',
  'Popular Game Ranking',
  'Classic Ranking',
]
export function rankOf(game: GameList) {
  const ranking = game.rankingNumber === null ? undefined : RANKINGS[(game.rankingType ?? 1) - 1]
  return `${ranking ?? RANKINGS[0]} ${game.getRankingNumberShow}`
}

/** What a game shows in place of a video. */
export function picturesOf({ advertisingPictureUrl, pictureUrl, img }: GameList): string[] {
  try {
    const entries = JSON.parse(advertisingPictureUrl ?? '') as Record<string, string>[]
    const pictures = entries.flatMap((entry) =>
      Object.keys(entry).flatMap((key) => (key.endsWith('img') ? [entry[key]!] : [])),
    )
    if (pictures.length) return entries.length > 1 ? pictures : [entries[0]!.img ?? pictures[0]!]
  } catch {
    // Then the game's own picture has to do.
  }
  return [pictureUrl ?? img ?? '']
}
