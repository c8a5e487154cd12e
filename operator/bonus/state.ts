import { allPlayers, type Player } from '../players'
import { DAY, dayText } from '../records'

interface State {
  /** When the player was first seen. */
  since: number
  /** The keys of the tasks whose rewards were paid. */
  claimed: Set<string>
  /** The keys of the tasks that the player has looked at. */
  seen: Set<string>
  /** The ids of the tasks in the API, by key. */
  ids: Map<string, number>
  /** The ends of tasks that were set by tests, by key. */
  ends: Map<string, number>
  /** How much was bet towards the locked bonus of the first deposit. */
  played: string
  unlockUntil?: number
  /** Today's loss, in the player's own currency. */
  lost?: { day: string; amount: string; hadOffer: boolean }
}

export const isDemoPlayer = (player: Player) => player === allPlayers()[0]

/** The sample rewards that the demo player has already claimed. */
const claimedBefore = () => [
  'vip-1',
  'vip-2',
  'phone',
  ...[2, 3].map((ago) => `cashback-${dayText(Date.now() - ago * DAY)}`),
]

export const stateOf = (player: Player): State =>
  (player.more.bonus ??= {
    since: Date.now(),
    claimed: new Set(isDemoPlayer(player) ? claimedBefore() : []),
    seen: new Set(),
    ids: new Map(),
    ends: new Map(),
    played: isDemoPlayer(player) ? '1750' : '0',
  } satisfies State)

let nextId = 77_001
export function idOf(player: Player, key: string) {
  const { ids } = stateOf(player)
  if (!ids.has(key)) ids.set(key, nextId++)
  return ids.get(key)!
}
