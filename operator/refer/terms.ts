import type { Bet } from '../bets'
import { type Tab, tabs } from '../games/tabs'

/** Amounts of the referral programme are whole centavos, so that every total is exactly the sum of its rows. */
export const CURRENCY = 'PHP'

/**
 * By kind of game: the commission per 10,000 for bets of the teams A to D at agent level 1, and the cashback for the
 * player who bets, in percent.
 */
export const REBATES = [
  { id: 1, tag: 'slots', rates: [30, 12, 6, 3], cashback: 0.8 },
  { id: 2, tag: 'live-casino', rates: [18, 8, 4, 2], cashback: 0.5 },
  { id: 3, tag: 'sports', rates: [24, 10, 5, 2], cashback: 0.6 },
  { id: 4, tag: 'fishing', rates: [26, 10, 5, 3], cashback: 0.7 },
  { id: 5, tag: 'table-games', rates: [16, 7, 3, 2], cashback: 0.4 },
  { id: 6, tag: 'arcade', rates: [20, 8, 4, 2], cashback: 0.5 },
]

export const namesOf = ({ tag }: (typeof REBATES)[number]): Tab['names'] =>
  tabs.find(({ slug }) => slug === tag)!.names

/** The index in `REBATES` for a bet. Games of other kinds count like the last entry. */
export function rebateOf({ game, gameType }: Pick<Bet, 'game' | 'gameType'>) {
  const at = REBATES.findIndex(({ tag }) => tag === (gameType === 2 ? 'sports' : game.kind))
  return at < 0 ? REBATES.length - 1 : at
}

/** What all teams must have bet for each agent level, in pesos; level 1 comes first. */
export const AGENT_LEVELS = [
  0, 15_000, 30_000, 150_000, 750_000, 2_500_000, 10_000_000, 25_000_000, 75_000_000, 200_000_000,
]
export const agentLevelAt = (centavos: number) =>
  AGENT_LEVELS.findLastIndex((from) => from * 100 <= centavos) + 1

/**
 * The commission in tenths per 10,000. Each level adds a tenth of the first level's commission. Teams below D earn
 * nothing.
 */
const tenths = (rebate: number, tier: number, level: number) =>
  (REBATES[rebate]!.rates[tier - 1] ?? 0) * (9 + level)
export const rateOf = (rebate: number, tier: number, level: number) => tenths(rebate, tier, level) / 10
export const commissionOn = (bet: number, rebate: number, tier: number, level: number) =>
  Math.floor((bet * tenths(rebate, tier, level)) / 100_000)

export const INVITE_BONUS = 100_00
/** In centavos. Smaller deposits of referrals bring no bonus. */
export const MIN_DEPOSIT = 500_00
/** The bonus for a direct referral's deposit, in percent. */
export const depositRatio = (level: number) => 3 + (level - 1) / 2
export const depositBonusOn = (deposit: number, level: number) =>
  deposit < MIN_DEPOSIT ? 0 : Math.floor((deposit * depositRatio(level) * 2) / 200)
