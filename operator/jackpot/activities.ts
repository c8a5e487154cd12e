import { Decimal } from 'decimal.js'
import { Refusal } from '../core'
import { allGames, type Game } from '../games/catalogue'
import { convert } from '../money'
import { seededRandom, DAY, dayText, MINUTE, timeText } from '../records'
import type { Place } from './ranking'
import { rulesOf } from './rules'
import type { Winner } from './winners'

/** A jackpot activity. Its amounts are in dollars. */
export interface Activity {
  id: number
  name: string
  /** 1 ranks players by their bets, 2 draws winners. */
  type: 1 | 2
  start: number
  end: number
  /** The length of a round in milliseconds. The next round follows at once. */
  length: number
  pool: number
  /** How much the pool grows a minute. */
  growth: number
  art: string
  games: Game[]
  /** What real players have won in a draw, the latest first. */
  won: Winner[]
  /** The final ranking, once a race has ended. */
  places?: Place[]
}

/** How many bets earn a draw. */
export const BETS_A_DRAW = 20
/** How many dollars a player has to bet to take part in a race. */
export const LEAST_BET = 10

const dawn = Date.parse(`${dayText(Date.now())}T00:00:00+08:00`)
const gamesFrom = (seed: number, count: number) => {
  const { between } = seededRandom(seed)
  return allGames.filter((game) => game.kind !== 'sports' && !between(0, 4)).slice(0, count)
}

const race = { name: 'Daily Betting Race', type: 1, length: DAY, pool: 12_500, growth: 4.2 } as const
const raceGames = gamesFrom(1, 64)

/** Running activities come first. */
export const activities: Activity[] = [
  { ...race, id: 301, start: dawn, end: dawn + DAY, art: 'trophy', games: raceGames, won: [] },
  {
    id: 302,
    name: 'Lucky Drop Jackpot',
    type: 2,
    start: dawn - 4 * DAY,
    end: dawn + 10 * DAY,
    length: 14 * DAY,
    pool: 84_000,
    growth: 9.5,
    art: 'chest',
    games: gamesFrom(2, 90),
    won: [],
  },
  {
    id: 303,
    name: 'High Rollers Week',
    type: 1,
    start: dawn - 2 * DAY,
    end: dawn + 5 * DAY,
    length: 7 * DAY,
    pool: 50_000,
    growth: 6,
    art: 'crown',
    games: gamesFrom(3, 40),
    won: [],
  },
  { ...race, id: 288, start: dawn - DAY, end: dawn, art: 'trophy', games: raceGames, won: [] },
  {
    id: 274,
    name: 'Golden Harvest Draw',
    type: 2,
    start: dawn - 20 * DAY,
    end: dawn - 6 * DAY,
    length: 14 * DAY,
    pool: 60_000,
    growth: 2,
    art: 'chest',
    games: gamesFrom(4, 40),
    won: [],
  },
]
let nextId = 304

export function activityById(id: unknown) {
  const activity = activities.find((one) => one.id === Number(id))
  if (!activity) throw new Refusal(500, 'This activity does not exist')
  return activity
}

export const isOver = ({ end }: Activity) => end <= Date.now()
export const lasted = ({ start, end }: Activity) => Math.max(0, Math.min(Date.now(), end) - start)
export const poolOf = (activity: Activity) =>
  new Decimal(activity.pool).plus((lasted(activity) / MINUTE) * activity.growth).toFixed(2)

/** Starts the next round of an activity that has ended. */
export function nextRound(activity: Activity) {
  const { end, length } = activity
  const next = { ...activity, id: nextId++, start: end, end: end + length, won: [], places: undefined }
  activities.splice(activities.indexOf(activity), 0, next)
}

/** The smallest and the largest prize of each level in a draw, in dollars. */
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

export function activityRow(activity: Activity, currency: string, language: unknown) {
  const { id, name, type, start, end, games } = activity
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
    minEffectiveBetting: inCurrency(LEAST_BET),
    minBetNumber: BETS_A_DRAW,
    detailList: rulesOf(type, language),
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
