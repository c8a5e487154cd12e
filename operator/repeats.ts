import { type Call, loggedIn } from './core'
import type { Player } from './players'

/** How long an equal request counts as a repetition by the browser. A later one comes from the player. */
const REPEAT_TIME = 1000

/**
 * Wraps an answer that changes something, so that it runs only once when a browser repeats the request. Browsers do
 * that if their connection breaks. The repeated request gets the first result.
 */
export function once<T>(answer: (call: Call) => T) {
  const given = new WeakMap<Player, { request: string; time: number; result: T }>()
  return (call: Call): T => {
    const player = loggedIn(call)
    const request = call.raw.toString()
    const last = given.get(player)
    if (last?.request === request && Date.now() - last.time < REPEAT_TIME) return last.result
    const result = answer(call)
    given.set(player, { request, time: Date.now(), result })
    return result
  }
}
