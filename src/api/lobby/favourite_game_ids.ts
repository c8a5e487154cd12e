import { reactive, ref } from 'vue'
import type { Id } from '@/kernel/record'
import { latest } from '@/kernel/requests'
import { withRetries } from '@/network/with_retries'
import { onPlayerReset, session, watchPlayer } from '@/session/session'
import { GameRepository } from '../game/game_repository'
import { FavouriteRepository } from './favourite_repository'

/** The ids of the player's favourite games. Every game tile reads them. */
export const favouriteGameIdsList: Id[] = reactive([])

/** Changes that the server hasn't confirmed yet: for each game's id, whether the player wants it as a favourite. */
const pending = reactive(new Map<number, boolean>())

/** Whether the player's favourites have ever loaded. */
const isKnown = ref(false)
/** Whether they needn't be loaded again. */
let isLoaded = false
const newest = latest()
onPlayerReset(() => {
  newest.drop()
  isKnown.value = isLoaded = false
  favouriteGameIdsList.length = 0
  pending.clear()
})

/**
 * Whether a game is a favourite; `undefined` until the favourites have loaded. A change counts at once; if it fails, the
 * old state is back.
 */
export function isFavouriteGame(game: { baseId: number | null } | null | undefined) {
  const baseId = Math.trunc(game?.baseId ?? 0)
  const isListed = () => favouriteGameIdsList.some((id) => Number(id) === baseId)
  return pending.get(baseId) ?? (isKnown.value || !session.isLoggedIn ? isListed() : undefined)
}

/**
 * Adds a game to the favourites or removes it. Returns `true` once the server has accepted the change, and throws if
 * that fails. If an earlier change of the same game is pending, returns `undefined`: the earlier call then also sends
 * this change.
 */
export async function setFavourite(game: { baseId: number | null; isMerchant?: boolean }, wanted: boolean) {
  const baseId = game.baseId ?? 0
  const isSending = pending.has(baseId)
  pending.set(baseId, wanted)
  if (isSending) return undefined
  const isSamePlayer = watchPlayer()
  const { id } = session.user
  try {
    for (let sent; isSamePlayer() && sent !== pending.get(baseId);) {
      sent = pending.get(baseId)!
      const status = sent ? 1 : 0
      await withRetries(() => GameRepository.enableCollect(baseId, status, id, game))
      if (isSamePlayer()) noteFavourite(baseId, sent)
    }
    return true
  } finally {
    if (isSamePlayer()) pending.delete(baseId)
  }
}

function noteFavourite(baseId: number, added: boolean) {
  const place = favouriteGameIdsList.indexOf(baseId)
  if (added && place < 0) favouriteGameIdsList.push(baseId)
  if (!added && place >= 0) favouriteGameIdsList.splice(place, 1)
  // If the list of favourites is still loading, the response may lack this change. So load the list again.
  if (!isLoaded) void getFavoutitesGameIds()
}

/** Loads the ids of the player's favourite games, unless they are loaded already or nobody is logged in. */
export async function getFavoutitesGameIds() {
  if (isLoaded || !session.isLoggedIn) return
  try {
    await newest(new FavouriteRepository().favouriteGameIdsList(), (ids) => {
      isKnown.value = isLoaded = true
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
