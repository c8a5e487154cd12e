import { Decimal } from 'decimal.js'
import { accountOf } from '../account/accounts'
import { betsOf } from '../bets'
import { convert, sum } from '../money'
import { people } from '../people'
import { allPlayers, type Player } from '../players'
import { chance, DAY } from '../records'
import { type Activity, isOver, lasted, LEAST_BET, poolOf } from './activities'

export interface Place {
  player: Player
  /** Dollars. */
  bet: Decimal
  reward: Decimal
  /** Of the pool, in percent. */
  ratio: string
}

/** So many places share the pool. */
export const PAID = 50

export const hidden = (player: Player) =>
  player.more.privacy?.hideStatus === 0 || player.id % 11 === 0 ? 1 : 0

/** What a player has bet in a race, in dollars. */
function betIn(activity: Activity, player: Player) {
  const own = betsOf(player).filter(({ time }) => time >= activity.start && time < activity.end)
  const dollars = new Decimal(convert(sum(own.map(({ stake }) => stake)), player.areaCurrency, 'USD'))
  // Most of the others play more than the bets that are kept of them.
  if (!people.includes(player)) return dollars
  const { next } = chance(activity.id * 31 + player.id)
  return dollars.plus((next() ** 3 * 150 * lasted(activity)) / DAY)
}

function race(activity: Activity): Place[] {
  const racers = allPlayers()
    .map((player) => ({ player, bet: betIn(activity, player) }))
    .filter(({ bet }) => bet.gte(LEAST_BET))
    .sort((a, b) => b.bet.cmp(a.bet))
  const weights = racers.slice(0, PAID).map((_, i) => 1 / (i + 1.6))
  const whole = weights.reduce((all, weight) => all + weight, 0)
  const pool = poolOf(activity)
  return racers.map((racer, i) => {
    const ratio = new Decimal(((weights[i] ?? 0) / whole) * 100).toFixed(2, Decimal.ROUND_DOWN)
    return { ...racer, ratio, reward: new Decimal(pool).times(ratio).div(100) }
  })
}

/** The places of a race; they no longer change once it is over. */
export const placesOf = (activity: Activity): Place[] =>
  isOver(activity) ? (activity.places ??= race(activity)) : race(activity)

export const placeRow =
  (activity: Activity, currency: string) =>
  ({ player, bet, reward, ratio }: Place, i: number) => ({
    id: activity.id * 1000 + i,
    jackpotActivityId: activity.id,
    jackpotActivityName: activity.name,
    playerId: player.id,
    username: player.username,
    headImg: accountOf(player).headImg,
    round: 1,
    currency,
    betAmount: convert(bet, 'USD', currency),
    rewardAmount: convert(reward, 'USD', currency),
    rewardRatio: ratio,
    ranking: i + 1,
    vipLevel: player.vipLevel,
    hide: hidden(player),
  })
