import { type Amount, DecimalText } from '@/common/amounts/decimal_text'
import type { BonusConfigModel, Level } from './agent_beans'

/** The page of a player's own level among so many. */
export const pageOfLevel = (agentLevel: number | null, count: number) =>
  Math.max(Math.min((agentLevel ?? 1) - 1, count - 1), 0)

/** How far the teams' bets reach towards the level after this one, from 0 to 1. The last level counts for itself. */
export function agentProgress(levels: readonly Level[], index: number, teamBets: Amount | null): number {
  const needed = levels[index + 1]?.allSubBetAmount ?? levels[index]?.allSubBetAmount ?? '0'
  const share = Number(DecimalText.tolerant(teamBets ?? 0)) / Number(DecimalText.read(needed) ?? 1)
  return Number.isFinite(share) ? Math.min(share, 1) : 0
}

/** What each deposit of a direct referral earns at a level, in percent. */
export const depositRatioAt = (configs: readonly BonusConfigModel[] | null, level: number | null) =>
  configs?.find((config) => config.level === level)?.ratio ?? 0

/** The best commission of a level, in whole units per 10,000 of bets. */
export const commissionAt = (levels: readonly Level[] | null, level: number | null) =>
  DecimalText.tolerant(levels?.find((one) => one.level === level)?.maxRatio ?? 0).cut(0)
