import { type Amount, DecimalText } from '@/common/amounts/decimal_text'
import type { BonusConfigModel, Level } from './agent_beans'

/** The index of the page that shows the player's own level. There are `count` pages, one per level. */
export const pageOfLevel = (agentLevel: number | null, count: number) =>
  Math.max(Math.min((agentLevel ?? 1) - 1, count - 1), 0)

/**
 * The progress to the next level, from 0 to 1: the bets of the player's referrals, divided by the bets that the level
 * requires.
 */
export function agentProgress(levels: readonly Level[], index: number, teamBets: Amount | null): number {
  const needed = levels[index + 1]?.allSubBetAmount ?? levels[index]?.allSubBetAmount ?? '0'
  const share = Number(DecimalText.tolerant(teamBets ?? 0)) / Number(DecimalText.read(needed) ?? 1)
  return Number.isFinite(share) ? Math.min(share, 1) : 0
}

/** The bonus that a player of this level gets for the deposits of friends whom he invited, in percent. */
export const depositRatioAt = (configs: readonly BonusConfigModel[] | null, level: number | null) =>
  configs?.find((config) => config.level === level)?.ratio ?? 0

/** The highest amount that the player earns at a level for every 10,000 that his referrals bet, without decimals. */
export const commissionAt = (levels: readonly Level[] | null, level: number | null) =>
  DecimalText.tolerant(levels?.find((one) => one.level === level)?.maxRatio ?? 0).cut(0)
