import { HomeGameBean } from '../lobby/home_game_bean'
import { Favourites, type MostPlayedGames, type PersonalCenterEntity } from './personal_center_entity'

export type PlayedGame = MostPlayedGames | Favourites

const SHOWN = 3

const isSame = (one: PlayedGame) => (other: PlayedGame) => one.gameId === other.gameId

/** The game as all tiles know it. */
export const gameOf = (entry: PlayedGame) =>
  HomeGameBean.fromJson({
    ...entry.toJson(),
    baseId: entry.gameId,
    icon: entry.gameIcon,
    img: entry.gameImg,
    slug: entry.gameSlug,
  })

/** Stars the most played games that are among the favourites. */
export function starFavourites(games: PersonalCenterEntity) {
  const { favourites, mostPlayedGames } = games
  for (const entry of mostPlayedGames ?? []) if (favourites?.some(isSame(entry))) entry.isCollect = true
  return games
}

/** Brings the most played games in line with a favourite. */
function updateMostGame({ mostPlayedGames }: PersonalCenterEntity, favourite: PlayedGame) {
  for (const entry of mostPlayedGames ?? [])
    if (isSame(favourite)(entry)) entry.isCollect = favourite.isCollect
}

/** Brings the favourites in line with a most played game; the row has room for three. */
function updateFavourite(games: PersonalCenterEntity, entry: PlayedGame) {
  games.favourites ??= []
  const at = games.favourites.findIndex(isSame(entry))
  if (!entry.isCollect && at >= 0) games.favourites.splice(at, 1)
  if (entry.isCollect && at < 0 && games.favourites.length < SHOWN)
    games.favourites.push(Favourites.fromJson(entry.toJson()))
}

/** Turns a card's star over, in both lists at once; gives the way back, for a server that refuses. */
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
