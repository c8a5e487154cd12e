import { accountOf } from '../account/accounts'
import type { Game } from '../games/catalogue'
import { convert } from '../money'
import { people } from '../people'
import type { Player } from '../players'
import { chance, MINUTE, timeText } from '../records'
import { type Activity, PRIZES } from './activities'
import { hidden } from './ranking'

export interface Winner {
  id: number | bigint
  player: Player
  level: number
  dollars: number
  time: number
  game: Game
}

/** What the others have won in a draw so far. */
function others(activity: Activity): Winner[] {
  const { between, pick, next } = chance(activity.id)
  const winners: Winner[] = []
  let time = activity.start
  for (let i = 0; ; i++) {
    time += between(12, 95) * MINUTE
    const level = 10 - Math.floor(next() ** 2.6 * 9)
    const [low, high] = PRIZES[level - 1]!
    const winner = { player: pick(people), dollars: between(low, high), game: pick(activity.games) }
    if (time > Math.min(activity.end, Date.now())) return winners
    winners.push({ id: activity.id * 10_000 + i, level, time, ...winner })
  }
}

/** Who has won in a draw so far, the latest first. */
export const winnersOf = (activity: Activity) =>
  [...activity.won, ...others(activity)].sort((a, b) => b.time - a.time)

export const winnerRow = (activity: Activity, currency: string) => (winner: Winner) => ({
  gameId: winner.game.baseId,
  gameName: winner.game.name,
  gameSlug: winner.game.slug,
  headImg: accountOf(winner.player).headImg,
  id: winner.id,
  jackpotActivityId: activity.id,
  playerId: winner.player.id,
  releaseTime: timeText(winner.time),
  rewardId: winner.id,
  rewardLevel: winner.level,
  rewardUseAmount: convert(winner.dollars, 'USD', currency),
  rewardUseCurrency: currency,
  status: 1,
  username: winner.player.username,
  vipLevel: winner.player.vipLevel,
  hide: hidden(winner.player),
})
