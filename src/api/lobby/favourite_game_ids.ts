import { reactive } from 'vue'
import type { Id } from '@/kernel/record'
import { latest, singleEach } from '@/kernel/requests'
import { onPlayerReset, session } from '@/session/session'
import { GameRepository } from '../game/game_repository'
import { FavouriteRepository } from './favourite_repository'

/** The player's favourite games; every tile looks here. */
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

const setting = singleEach<number>()
/**
 * Makes a game a favourite, or drops it. Tells whether that is done: of two quick taps the second does nothing. Fails
 * when the server refuses.
 */
export const setFavourite = (game: { baseId: number | null; isMerchant?: boolean }, wanted: boolean) =>
  setting(game.baseId ?? 0, async () => {
    const baseId = game.baseId ?? 0
    const { id } = session.user
    await GameRepository.enableCollect(baseId, wanted ? 1 : 0, id, game)
    if (id === session.user.id) noteFavourite(baseId, wanted)
    return true
  })

function noteFavourite(baseId: number, added: boolean) {
  // A list that is still on its way may not know it.
  if (!isLoaded) return void getFavoutitesGameIds()
  const place = favouriteGameIdsList.indexOf(baseId)
  if (added) favouriteGameIdsList.push(baseId)
  else if (place >= 0) favouriteGameIdsList.splice(place, 1)
}

/** Loads the list once a player is there. */
export async function getFavoutitesGameIds() {
  if (isLoaded || !session.isLoggedIn) return
  try {
    await newest(new FavouriteRepository().favouriteGameIdsList(), (ids) => {
      isLoaded = true
      favouriteGameIdsList.splice(0, Infinity, ...ids)
    })
  } catch {
    // The next view that needs the list asks again.
  }
}

/** Another phone of the player's may have changed it. */
export function renewFavourites() {
  isLoaded = false
  return getFavoutitesGameIds()
}
