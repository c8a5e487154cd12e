import { type Call, loggedIn } from './core'
import type { Player } from './players'

/** Longer than a browser takes, shorter than anybody needs to do the same once more. */
const AT_ONCE = 1000

/**
 * For answers that change something. A browser whose connection breaks sends a call again by itself: it gets the answer
 * to the first one.
 */
export function once<T>(answer: (call: Call) => T) {
  const given = new WeakMap<Player, { request: string; time: number; result: T }>()
  return (call: Call): T => {
    const player = loggedIn(call)
    const request = call.raw.toString()
    const last = given.get(player)
    if (last?.request === request && Date.now() - last.time < AT_ONCE) return last.result
    const result = answer(call)
    given.set(player, { request, time: Date.now(), result })
    return result
  }
}
