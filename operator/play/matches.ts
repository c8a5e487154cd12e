import { seededRandom, MINUTE } from '../records'

export type Sport = 'football' | 'basketball'

export interface Match {
  id: number
  home: string
  away: string
  start: number
  /** The odds for home, draw and away. Basketball has no draw. */
  odds: string[]
  /** The index of the winning bet in `odds`. */
  outcome: number
  /** Each goal or basket: its time, from 0 for the start of the match to 1 for its end, and the team. */
  points: { at: number; side: 0 | 1 }[]
}

const NAMES = {
  football:
    'Porto Verde, Lagoa United, Santa Rita, Bay Rovers, Mira City, Old Mill, Isla Norte, Castelo, Red Harbour, Alto Rangers, Palmeira, San Telmo',
  basketball:
    'Cebu Kites, Lago Hawks, Bay City Stars, Iron Wolves, Norte Giants, Delta Sharks, Manila Sparks, Rio Comets, Hill Town Owls, Pacific Foxes',
}
/** How much lower the odds are than fair ones. */
const MARGIN = 0.05

/** A match of three minutes begins every minute. */
export const LASTS = 3 * MINUTE

function draw(sport: Sport, number: number): Match {
  const { next, between } = seededRandom(number * 2 + (sport === 'football' ? 0 : 1))
  const teams = NAMES[sport].split(', ')
  const home = between(0, teams.length - 1)
  const away = (home + between(1, teams.length - 1)) % teams.length

  const drawn = sport === 'football' ? 0.22 + next() * 0.08 : 0
  const won = (1 - drawn) * (0.25 + next() * 0.5)
  const chances = drawn ? [won, drawn, 1 - drawn - won] : [won, 1 - won]
  let luck = next()
  const outcome = chances.findIndex((share) => (luck -= share) < 0)

  const few = sport === 'football' ? between(0, 2) : between(71, 104)
  const isDraw = drawn > 0 && outcome === 1
  const many = isDraw ? few : few + between(1, sport === 'football' ? 3 : 17)
  const score = outcome === 0 ? [many, few] : [few, many]
  const points = score.flatMap((count, side) =>
    Array.from({ length: count }, () => ({ at: next(), side: side as 0 | 1 })),
  )
  return {
    id: number,
    home: teams[home]!,
    away: teams[away]!,
    start: number * MINUTE,
    odds: chances.map((share) => Math.max(1.02, (1 - MARGIN) / share).toFixed(2)),
    outcome: Math.max(0, outcome),
    points,
  }
}

/** The colour of a team, as a hue in degrees. */
export function hueOf(sport: Sport, team: string) {
  const teams = NAMES[sport].split(', ')
  return Math.round((teams.indexOf(team) * 360) / teams.length)
}

const drawn = new Map<string, Match>()

export function matchOf(sport: Sport, number: number): Match {
  const key = `${sport} ${number}`
  const match = drawn.get(key) ?? draw(sport, number)
  if (drawn.size > 200) drawn.clear()
  drawn.set(key, match)
  return match
}

/** The matches that are being played, and those that start within the next minutes. */
export function matchesNow(sport: Sport, now = Date.now()) {
  const minute = Math.floor(now / MINUTE)
  return Array.from({ length: 9 }, (_, i) => matchOf(sport, minute - 2 + i))
}

export const scoreOf = ({ points, start }: Match, now = Date.now()) =>
  [0, 1].map((team) => points.filter(({ at, side }) => side === team && start + at * LASTS <= now).length)
