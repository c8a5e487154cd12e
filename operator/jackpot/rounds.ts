import { betsOf } from '../bets'
import { convert } from '../money'
import { bots } from '../bots'
import { allPlayers, type Player } from '../players'
import { push } from '../push'
import { seededRandom } from '../records'
import { notify } from '../wallet/ledger'
import { type Activity, activities, BETS_A_DRAW, isOver, nextRound, PRIZES } from './activities'
import { award, jackpotIdOf } from './prizes'
import { PAID_PLACES, placesOf } from './ranking'

/** How long after the end of a race its prizes arrive. */
const PAYOUT = 10_000

const luck = seededRandom(Date.now())
const players = () => allPlayers().filter((player) => !bots.includes(player))

/** How many draws a player has earned by betting on the activity's games. */
export function drawsOf({ start, end, games }: Activity, player: Player) {
  const bets = betsOf(player).filter(({ time, game }) => time >= start && time < end && games.includes(game))
  return Math.floor(bets.length / BETS_A_DRAW)
}

/** Lets a player win a prize in a draw, and notifies him at once. */
export function win(activity: Activity, player: Player, level = 10 - Math.floor(luck.next() ** 2.6 * 9)) {
  const [low, high] = PRIZES[level - 1]!
  const dollars = luck.between(low, high)
  const prize = award(player, dollars, { activity, type: 2, level })
  const game = betsOf(player)[0]?.game ?? activity.games[0]!
  activity.won.unshift({ id: prize.id, player, level, dollars, time: prize.time, game })
  const data = {
    id: prize.id,
    jackpotActivityId: activity.id,
    jackpotId: jackpotIdOf(prize),
    rewardAmount: prize.amount,
    rewardCurrency: prize.currency,
    rewardLevel: level,
    status: 1,
    type: 2,
  }
  push('push_jackpot_activity_red', { data }, (client) => client.playerId === player.id)
  return data
}

/** Makes the draws that players have earned since the last call. Each wins with a chance of one half. */
function draw(activity: Activity) {
  for (const player of players()) {
    const drawn: Record<number, number> = (player.more.draws ??= {})
    const earned = drawsOf(activity, player)
    // Draws that were earned before the operator started don't count.
    for (let i = drawn[activity.id] ?? earned; i < earned; i++) if (luck.next() < 0.5) win(activity, player)
    drawn[activity.id] = earned
  }
}

function payOut(activity: Activity) {
  if (activity.type === 2) {
    for (const player of players()) if (drawsOf(activity, player)) win(activity, player)
    return
  }
  const time = Date.now() + PAYOUT
  for (const [i, { player, bet, reward, ratio }] of placesOf(activity).slice(0, PAID_PLACES).entries()) {
    if (bots.includes(player)) continue
    award(player, reward, {
      activity,
      type: 1,
      level: i + 1,
      time,
      ratio,
      bet: convert(bet, 'USD', player.areaCurrency),
    })
    const notifyWinner = () => notify(player, 'push_jackpot_betting_ranking', { activityName: activity.name })
    setTimeout(notifyWinner, PAYOUT).unref()
  }
}

const paid = new Set(activities.filter(isOver))

/** Makes the draws that are due, pays out activities that have ended, and starts their next rounds. */
export function settleRounds() {
  for (const activity of [...activities]) {
    if (paid.has(activity)) continue
    if (activity.type === 2) draw(activity)
    if (!isOver(activity)) continue
    paid.add(activity)
    payOut(activity)
    nextRound(activity)
  }
}
setInterval(settleRounds, 1000).unref()
