import { Decimal } from 'decimal.js'
import { accountOf } from '../account/accounts'
import { betsOf } from '../bets'
import { Refusal } from '../core'
import { allGames, type Game } from '../games/catalogue'
import { convert, money, sum } from '../money'
import { people } from '../people'
import type { Player } from '../players'
import { chance, DAY, dayText, HOUR, MINUTE, timeText } from '../records'

/** Amounts are dollars; each site sees them in its own currency. */
export interface Activity {
  id: number
  name: string
  /** 1 ranks players by their bets, 2 draws winners. */
  type: 1 | 2
  start: number
  end: number
  pool: number
  /** What the pool gains a minute. */
  growth: number
  art: string
  rules: string[]
  games: Game[]
}

const dawn = Date.parse(`${dayText(Date.now())}T00:00:00+08:00`)
const gamesFrom = (seed: number, count: number) => {
  const { between } = chance(seed)
  return allGames.filter((game) => game.kind !== 'sports' && !between(0, 4)).slice(0, count)
}

export const activities: Activity[] = [
  {
    id: 301,
    name: 'Daily Betting Race',
    type: 1,
    start: dawn,
    end: dawn + DAY,
    pool: 12_500,
    growth: 4.2,
    art: 'trophy',
    rules: [
      'Every bet of the day counts, whether it wins or loses.',
      'The higher you stand when the race ends at midnight, the larger your share of the pool.',
      'Prizes are credited within an hour after the race.',
    ],
    games: gamesFrom(1, 64),
  },
  {
    id: 302,
    name: 'Lucky Drop Jackpot',
    type: 2,
    start: dawn - 4 * DAY,
    end: dawn + 10 * DAY,
    pool: 84_000,
    growth: 9.5,
    art: 'chest',
    rules: [
      'Any bet on a game below can drop one of ten prizes.',
      'Larger bets have a better chance; there is no limit to how often you can win.',
      'Claim your prize within seven days.',
    ],
    games: gamesFrom(2, 90),
  },
  {
    id: 303,
    name: 'High Rollers Week',
    type: 1,
    start: dawn - 2 * DAY,
    end: dawn + 5 * DAY,
    pool: 50_000,
    growth: 6,
    art: 'crown',
    rules: ['Bets of one dollar or more count.', 'The first thirty places share the pool.'],
    games: gamesFrom(3, 40),
  },
  {
    id: 288,
    name: 'Daily Betting Race',
    type: 1,
    start: dawn - DAY,
    end: dawn,
    pool: 12_500,
    growth: 4.2,
    art: 'trophy',
    rules: ['Every bet of the day counts, whether it wins or loses.'],
    games: gamesFrom(1, 64),
  },
  {
    id: 274,
    name: 'Golden Harvest Draw',
    type: 2,
    start: dawn - 20 * DAY,
    end: dawn - 6 * DAY,
    pool: 60_000,
    growth: 2,
    art: 'chest',
    rules: ['Any bet on a game below can drop one of ten prizes.'],
    games: gamesFrom(4, 40),
  },
]

export function activityById(id: unknown) {
  const activity = activities.find((one) => one.id === Number(id))
  if (!activity) throw new Refusal(500, 'This activity does not exist')
  return activity
}

const lasted = ({ start, end }: Activity) => Math.max(0, Math.min(Date.now(), end) - start)
export const isOver = ({ end }: Activity) => end <= Date.now()
export const poolOf = (activity: Activity) =>
  new Decimal(activity.pool).plus((lasted(activity) / MINUTE) * activity.growth).toFixed(2)

/** The prizes of a draw, from the first level to the tenth. */
export const PRIZES = [
  [5000, 5000],
  [2000, 2000],
  [1000, 1000],
  [500, 500],
  [200, 400],
  [100, 150],
  [50, 80],
  [20, 40],
  [10, 15],
  [5, 8],
] as const

export interface Winner {
  id: number
  player: Player
  level: number
  dollars: number
  time: number
  game: Game
}

/** Who has won in a draw so far, the latest first. */
export function winnersOf(activity: Activity): Winner[] {
  const { between, pick, next } = chance(activity.id)
  const winners: Winner[] = []
  let time = activity.start
  for (let i = 0; ; i++) {
    time += between(12, 95) * MINUTE
    const level = 10 - Math.floor(next() ** 2.6 * 9)
    const [low, high] = PRIZES[level - 1]!
    const winner = { player: pick(people), dollars: between(low, high), game: pick(activity.games) }
    if (time > Math.min(activity.end, Date.now())) return winners
    winners.unshift({ id: activity.id * 10_000 + i, level, time, ...winner })
  }
}

const hidden = (player: Player) => (player.more.privacy?.hideStatus === 0 || player.id % 11 === 0 ? 1 : 0)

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

/** What a player has bet in a race, in dollars. */
function betIn(activity: Activity, player: Player) {
  const own = betsOf(player).filter(({ time }) => time >= activity.start && time < activity.end)
  const bets = sum(own.map(({ stake }) => stake))
  const dollars = new Decimal(convert(bets, player.areaCurrency, 'USD'))
  // Most of the others play more than the bets that are kept of them.
  if (!people.includes(player)) return dollars
  const { next } = chance(activity.id * 31 + player.id)
  return dollars.plus((next() ** 3 * 900 * lasted(activity)) / DAY)
}

/** The places of a race: the pool is shared out among the first thirty. */
export function rankingOf(activity: Activity, currency: string, own: Player | null) {
  const racers = [...people, ...(own && !people.includes(own) ? [own] : [])]
    .map((player) => ({ player, bet: betIn(activity, player) }))
    .filter(({ bet }) => bet.gt(0))
    .sort((a, b) => b.bet.cmp(a.bet))
  const weights = racers.slice(0, 30).map((_, i) => 1 / (i + 1.6))
  const whole = weights.reduce((all, weight) => all + weight, 0)
  const pool = poolOf(activity)
  return racers.map(({ player, bet }, i) => {
    const ratio = new Decimal(((weights[i] ?? 0) / whole) * 100).toFixed(2, Decimal.ROUND_DOWN)
    return {
      id: activity.id * 1000 + i,
      jackpotActivityId: activity.id,
      jackpotActivityName: activity.name,
      playerId: player.id,
      username: player.username,
      headImg: accountOf(player).headImg,
      round: 1,
      currency,
      betAmount: convert(bet, 'USD', currency),
      rewardAmount: convert(new Decimal(pool).times(ratio).div(100), 'USD', currency),
      rewardRatio: ratio,
      ranking: i + 1,
      vipLevel: player.vipLevel,
      hide: hidden(player),
    }
  })
}

export function activityRow(activity: Activity, currency: string) {
  const { id, name, type, start, end, rules, games } = activity
  const inCurrency = (dollars: number) => convert(dollars, 'USD', currency)
  return {
    id,
    name,
    type,
    tid: 10,
    status: isOver(activity) ? 2 : 1,
    startTime: start,
    endTime: end,
    startDate: timeText(start),
    endDate: timeText(end),
    currency,
    useCurrency: currency,
    img: `/operator/jackpot/${activity.art}.svg`,
    gameIds: games.map(({ baseId }) => baseId).join(),
    roundTotalBonus: inCurrency(Number(poolOf(activity))),
    initialBonusPool: inCurrency(activity.pool),
    participationThreshold: type === 1 ? '4' : '5',
    minEffectiveBetting: money(10, 'USD'),
    minBetNumber: 20,
    detailList: [{ language: 'en', content: `<ol>${rules.map((rule) => `<li>${rule}</li>`).join('')}</ol>` }],
    rewardConfig:
      type === 1
        ? null
        : {
            rewards: PRIZES.map(([low, high], i) => ({
              level: i + 1,
              minMoney: inCurrency(low),
              maxMoney: inCurrency(high),
            })),
          },
  }
}

export const CLAIM_TIME = 7 * DAY
export const SHARE_TIME = 30 * HOUR
