import { allPlayers, type Player } from '../players'
import { DAY, dayText } from '../records'

interface State {
  /** When the player has come, or the operator has started. */
  since: number
  /** The keys of what has been paid. */
  claimed: Set<string>
  /** The keys of what has been looked at. */
  seen: Set<string>
  /** By key: the numbers that the app knows tasks by. */
  ids: Map<string, number>
  /** By key: when an offer ends earlier than it would. */
  ends: Map<string, number>
  /** What has been bet towards the locked bonus of the first deposit. */
  played: string
  unlockUntil?: number
  /** In the player's own currency. */
  lost?: { day: string; amount: string; isComforted: boolean }
}

export const isFirst = (player: Player) => player === allPlayers()[0]

/** What the first player, who has come to level 3, has claimed before. */
const claimedBefore = () => [
  'vip-1',
  'vip-2',
  'phone',
  ...[2, 3].map((ago) => `cashback-${dayText(Date.now() - ago * DAY)}`),
]

export const stateOf = (player: Player): State =>
  (player.more.bonus ??= {
    since: Date.now(),
    claimed: new Set(isFirst(player) ? claimedBefore() : []),
    seen: new Set(),
    ids: new Map(),
    ends: new Map(),
    played: isFirst(player) ? '1750' : '0',
  } satisfies State)

let nextId = 77_001
export function idOf(player: Player, key: string) {
  const { ids } = stateOf(player)
  if (!ids.has(key)) ids.set(key, nextId++)
  return ids.get(key)!
}
