import { readJson } from '@/kernel/json'
import { Favourites, type MostPlayedGames, type PersonalCenterEntity } from './personal_center_entity'

type Entry = MostPlayedGames | Favourites

const SHOWN = 3

const isSame = (one: Entry) => (other: Entry) => one.gameId === other.gameId
const all = ({ favourites, mostPlayedGames }: PersonalCenterEntity): Entry[] => [
  ...(favourites ?? []),
  ...(mostPlayedGames ?? []),
]

function modelIn(gameConfig: string) {
  try {
    return String((readJson(gameConfig) as { model?: unknown } | null)?.model ?? null)
  } catch {
    // A game without a demo is better than no games.
    return null
  }
}

/** Takes up a fresh answer: cards that were open stay open. */
export function takeGames(fresh: PersonalCenterEntity, held: PersonalCenterEntity | null) {
  for (const entry of all(fresh)) if (entry.gameConfig) entry.model = modelIn(entry.gameConfig)
  for (const entry of fresh.favourites ?? []) {
    const earlier = held?.favourites?.findLast(isSame(entry))
    if (earlier) Object.assign(entry, { isOpen: earlier.isOpen, isCollect: earlier.isCollect })
  }
  return fresh
}

/** Stars the most played games that are among the favourites. */
export function starFavourites({ favourites, mostPlayedGames }: PersonalCenterEntity) {
  for (const entry of mostPlayedGames ?? []) if (favourites?.some(isSame(entry))) entry.isCollect = true
}

/** Brings the most played games in line with a favourite. */
export function updateMostGame({ mostPlayedGames }: PersonalCenterEntity, favourite: Entry) {
  for (const entry of mostPlayedGames ?? [])
    if (isSame(favourite)(entry)) entry.isCollect = favourite.isCollect
}

/** Brings the favourites in line with a most played game; the row has room for three. */
export function updateFavourite(games: PersonalCenterEntity, entry: Entry) {
  games.favourites ??= []
  const at = games.favourites.findIndex(isSame(entry))
  if (!entry.isCollect && at >= 0) games.favourites.splice(at, 1)
  if (entry.isCollect && at < 0 && games.favourites.length < SHOWN)
    games.favourites.push(Favourites.fromJson(entry.toJson()))
}

/** Turns a card's star over, in both lists at once; gives the way back, for a server that refuses. */
export function toggleStar(games: PersonalCenterEntity, entry: Entry): () => void {
  const at = games.favourites?.findIndex(isSame(entry)) ?? -1
  const favourite = games.favourites?.[at]
  const before = entry.isCollect
  entry.isCollect = !before
  updateMostGame(games, entry)
  updateFavourite(games, entry)
  return () => {
    entry.isCollect = before
    updateMostGame(games, entry)
    const others = (games.favourites ?? []).filter((one) => !isSame(entry)(one))
    if (favourite) {
      favourite.isCollect = true
      others.splice(at, 0, favourite)
    }
    games.favourites = others
  }
}
