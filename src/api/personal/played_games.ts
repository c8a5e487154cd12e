import { HomeGameBean } from '../lobby/home_game_bean'
import { Favourites, type MostPlayedGames, type PersonalCenterEntity } from './personal_center_entity'

export type PlayedGame = MostPlayedGames | Favourites

const SHOWN = 3

const isSame = (one: PlayedGame) => (other: PlayedGame) => one.gameId === other.gameId

/** Converts a game of the profile into the record that game tiles show. */
export const gameOf = (entry: PlayedGame) =>
  HomeGameBean.fromJson({
    ...entry.toJson(),
    baseId: entry.gameId,
    icon: entry.gameIcon,
    img: entry.gameImg,
    slug: entry.gameSlug,
  })

/** Marks the most played games that are also favourites with a star. */
export function starFavourites(games: PersonalCenterEntity) {
  const { favourites, mostPlayedGames } = games
  for (const entry of mostPlayedGames ?? []) if (favourites?.some(isSame(entry))) entry.isCollect = true
  return games
}

function updateMostGame({ mostPlayedGames }: PersonalCenterEntity, favourite: PlayedGame) {
  for (const entry of mostPlayedGames ?? [])
    if (isSame(favourite)(entry)) entry.isCollect = favourite.isCollect
}

/**
 * Adds a game with a star to the profile's favourites, or removes a game without a star. The profile has room for
 * three favourites.
 */
function updateFavourite(games: PersonalCenterEntity, entry: PlayedGame) {
  games.favourites ??= []
  const at = games.favourites.findIndex(isSame(entry))
  if (!entry.isCollect && at >= 0) games.favourites.splice(at, 1)
  if (entry.isCollect && at < 0 && games.favourites.length < SHOWN)
    games.favourites.push(Favourites.fromJson(entry.toJson()))
}

/**
 * Adds a game to the favourites or removes it, and updates its star in both lists. Returns a function that undoes
 * this if the server refuses.
 */
export function toggleStar(games: PersonalCenterEntity, entry: PlayedGame): () => void {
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
