import { Decimal } from 'decimal.js'
import { accountOf } from '../account/accounts'
import { betsOf } from '../bets'
import { convert, sum } from '../money'
import { bots } from '../bots'
import { allPlayers, type Player } from '../players'
import { seededRandom, DAY } from '../records'
import { type Activity, isOver, lasted, LEAST_BET, poolOf } from './activities'

export interface Place {
  player: Player
  /** In dollars. */
  bet: Decimal
  reward: Decimal
  /** The part of the pool that this place wins, in percent. */
  ratio: string
}

/** How many places share the pool. */
export const PAID_PLACES = 50

export const hidden = (player: Player) =>
  player.more.privacy?.hideStatus === 0 || player.id % 11 === 0 ? 1 : 0

/** What a player has bet in a race, in dollars. */
function betIn(activity: Activity, player: Player) {
  const own = betsOf(player).filter(({ time }) => time >= activity.start && time < activity.end)
  const dollars = new Decimal(convert(sum(own.map(({ stake }) => stake)), player.areaCurrency, 'USD'))
  // Made-up players get an invented amount on top, because only their latest bets are stored.
  if (!bots.includes(player)) return dollars
  const { next } = seededRandom(activity.id * 31 + player.id)
  return dollars.plus((next() ** 3 * 150 * lasted(activity)) / DAY)
}

function race(activity: Activity): Place[] {
  const racers = allPlayers()
    .map((player) => ({ player, bet: betIn(activity, player) }))
    .filter(({ bet }) => bet.gte(LEAST_BET))
    .sort((a, b) => b.bet.cmp(a.bet))
  const weights = racers.slice(0, PAID_PLACES).map((_, i) => 1 / (i + 1.6))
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
