import { KxSharedPrefsUtil } from '@/kernel/preferences'
import type { Id } from '@/kernel/record'

const SEEN = 'jackpot_my_draw_historys'

interface Seen {
  id: Id
  times: number
}

function seenBefore(): Seen[] {
  const seen = KxSharedPrefsUtil.getJson(SEEN)
  return Array.isArray(seen) ? seen.filter((entry) => entry && typeof entry === 'object') : []
}

/** Stores how many draws of a jackpot the player has joined. Returns `null` if there are no new ones. */
export function noteDraws(id: Id, times: number): 'first' | 'more' | null {
  const seen = seenBefore()
  const before = seen.find((entry) => entry.id === id)
  if (times <= (before?.times ?? 0)) return null
  const others = seen.filter((entry) => entry !== before)
  void KxSharedPrefsUtil.setJson(SEEN, [...others, { id, times }])
  return before ? 'more' : 'first'
}
