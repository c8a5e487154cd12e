import type { GameContentList, GameList, LanguageData } from '@/api/lobby/operation_config'
import { Application } from '@/session/application'
import { tr } from '@/translation/message'

const capitalized = (word: string) => word.charAt(0).toUpperCase() + word.slice(1).toLowerCase()
/** Capitalises the first letter of each word, and puts the others in lower case. */
export const capitalizedWords = (text: string, between = ' ') =>
  text.split(between).map(capitalized).join(' ')

/** The description in the player's language, or the first one if there is none. */
export function descriptionIn(texts: LanguageData[] | undefined) {
  const own = texts?.find(({ language }) => language === Application.languageCode())
  return ((own ?? texts?.[0])?.context ?? '').replaceAll('\n', '')
}

const COLLECTIONS = [
  'home_collection_popular',
  'home_collection_potential',
  'home_collection_recommended',
  'home_collection_new',
  'home_collection_nostalgic',
] as const
export const collectionOf = ({ collectionType, tagSlug }: GameContentList) =>
  collectionType === null ? capitalizedWords(tagSlug ?? '') : tr(COLLECTIONS[collectionType - 1] ?? '')

const RANKINGS = [
  'home_lobby_popular',
  'home_lobby_potential',
  'home_lobby_top_games',
  'home_lobby_top_betting',
  'home_lobby_recent_played',
  'home_lobby_timeless_classic',
] as const
export function rankOf(game: GameList) {
  const ranking = game.rankingNumber === null ? undefined : RANKINGS[(game.rankingType ?? 1) - 1]
  return `${tr(ranking ?? RANKINGS[0])} ${game.getRankingNumberShow}`
}

/** The pictures of a promoted game that has no video. */
export function picturesOf({ advertisingPictureUrl, pictureUrl, img }: GameList): string[] {
  try {
    const entries = JSON.parse(advertisingPictureUrl ?? '') as Record<string, string>[]
    const pictures = entries.flatMap((entry) =>
      Object.keys(entry).flatMap((key) => (key.endsWith('img') ? [entry[key]!] : [])),
    )
    if (pictures.length) return entries.length > 1 ? pictures : [entries[0]!.img ?? pictures[0]!]
  } catch {
    // If the list of pictures is unreadable, the game's own picture is shown.
  }
  return [pictureUrl ?? img ?? '']
}
