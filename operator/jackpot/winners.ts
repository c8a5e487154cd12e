/*
 * Lists the prizes won in a jackpot draw and shapes each one as a row in the player's currency.
 * Wins kept on the activity are merged with invented wins of bots. The invented ones aren't
 * stored: each call works them out again from the activity's id as the seed, so the list grows
 * with time while its earlier entries stay the same.
 */
import { accountOf } from '../account/accounts'
import type { Game } from '../games/catalogue'
import { convert } from '../money'
import { bots } from '../bots'
import type { Player } from '../players'
import { seededRandom, MINUTE, timeText } from '../records'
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

/** Invents the prizes that made-up players have won in a draw so far. */
function inventWinners(activity: Activity): Winner[] {
  const { between, pick, next } = seededRandom(activity.id)
  const winners: Winner[] = []
  let time = activity.start
  for (let i = 0; ; i++) {
    time += between(12, 95) * MINUTE
    // The power makes high level numbers the most frequent: 0.4 gives 10, 0.5 gives 9 and 0.9
    // gives 4.
    const level = 10 - Math.floor(next() ** 2.6 * 9)
    const [low, high] = PRIZES[level - 1]!
    const winner = { player: pick(bots), dollars: between(low, high), game: pick(activity.games) }
    // The only way out of the loop: the first prize that would fall after the draw's end, or after
    // now, is dropped.
    if (time > Math.min(activity.end, Date.now())) return winners
    winners.push({ id: activity.id * 10_000 + i, level, time, ...winner })
  }
}

/** All who have won in a draw so far, the latest first. */
export const winnersOf = (activity: Activity) =>
  [...activity.won, ...inventWinners(activity)].sort((a, b) => b.time - a.time)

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
