import { reactive } from 'vue'
import type { Id } from '@/kernel/record'
import { latest, singleEach } from '@/kernel/requests'
import { onPlayerReset, session } from '@/session/session'
import { GameRepository } from '../game/game_repository'
import { FavouriteRepository } from './favourite_repository'

/** The ids of the player's favourite games. Every game tile reads them. */
export const favouriteGameIdsList: Id[] = reactive([])

let isLoaded = false
const newest = latest()
onPlayerReset(() => {
  newest.drop()
  isLoaded = false
  favouriteGameIdsList.length = 0
})

export const isFavouriteGame = (game: { baseId: number | null } | null | undefined) =>
  favouriteGameIdsList.some((id) => Number(id) === Math.trunc(game?.baseId ?? 0))

const singlePerGame = singleEach<number>()
/**
 * Adds a game to the favourites or removes it. Returns `true` once the server has accepted the change, and throws if
 * the server refuses. Does nothing while an earlier change of the same game is pending.
 */
export const setFavourite = (game: { baseId: number | null; isMerchant?: boolean }, wanted: boolean) =>
  singlePerGame(game.baseId ?? 0, async () => {
    const baseId = game.baseId ?? 0
    const { id } = session.user
    await GameRepository.enableCollect(baseId, wanted ? 1 : 0, id, game)
    if (id === session.user.id) noteFavourite(baseId, wanted)
    return true
  })

function noteFavourite(baseId: number, added: boolean) {
  // If the list of favourites is still loading, it may lack this change. So load the list again.
  if (!isLoaded) return void getFavoutitesGameIds()
  const place = favouriteGameIdsList.indexOf(baseId)
  if (added) favouriteGameIdsList.push(baseId)
  else if (place >= 0) favouriteGameIdsList.splice(place, 1)
}

/** Loads the ids of the player's favourite games, unless they are loaded already or nobody is logged in. */
export async function getFavoutitesGameIds() {
  if (isLoaded || !session.isLoggedIn) return
  try {
    await newest(new FavouriteRepository().favouriteGameIdsList(), (ids) => {
      isLoaded = true
      favouriteGameIdsList.splice(0, Infinity, ...ids)
    })
  } catch {
    // The error is ignored: the next view that needs the favourites loads them again.
  }
}

/** Reloads the favourite games, which the player may have changed on another phone. */
export function renewFavourites() {
  isLoaded = false
  return getFavoutitesGameIds()
}
