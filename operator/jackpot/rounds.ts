import { betsOf } from '../bets'
import { convert } from '../money'
import { people } from '../people'
import { allPlayers, type Player } from '../players'
import { push } from '../push'
import { chance } from '../records'
import { notify } from '../wallet/ledger'
import { type Activity, activities, BETS_A_DRAW, isOver, nextRound, PRIZES } from './activities'
import { award, jackpotIdOf } from './prizes'
import { PAID, placesOf } from './ranking'

/** How long a race's prizes are on their way. */
const PAYOUT = 10_000

const luck = chance(Date.now())
const players = () => allPlayers().filter((player) => !people.includes(player))

/** The draws that a player has earned with bets on an activity's games. */
export function drawsOf({ start, end, games }: Activity, player: Player) {
  const bets = betsOf(player).filter(({ time, game }) => time >= start && time < end && games.includes(game))
  return Math.floor(bets.length / BETS_A_DRAW)
}

/** A player wins in a draw, and hears of it at once. */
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
  push('push_jackpot_activity_red', { data }, (line) => line.player === player.id)
  return data
}

/** Draws for whoever has earned a draw since the last time. */
function draw(activity: Activity) {
  for (const player of players()) {
    const drawn: Record<number, number> = (player.more.draws ??= {})
    const earned = drawsOf(activity, player)
    // The ones from before the operator started are long drawn.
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
  for (const [i, { player, bet, reward, ratio }] of placesOf(activity).slice(0, PAID).entries()) {
    if (people.includes(player)) continue
    award(player, reward, {
      activity,
      type: 1,
      level: i + 1,
      time,
      ratio,
      bet: convert(bet, 'USD', player.areaCurrency),
    })
    const tell = () => notify(player, 'push_jackpot_betting_ranking', { activityName: activity.name })
    setTimeout(tell, PAYOUT).unref()
  }
}

const paid = new Set(activities.filter(isOver))

/** Draws, pays out what is over, and begins the next rounds. */
export function turn() {
  for (const activity of [...activities]) {
    if (paid.has(activity)) continue
    if (activity.type === 2) draw(activity)
    if (!isOver(activity)) continue
    paid.add(activity)
    payOut(activity)
    nextRound(activity)
  }
}
setInterval(turn, 1000).unref()
