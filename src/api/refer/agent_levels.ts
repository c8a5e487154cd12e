import { type Amount, DecimalText } from '@/common/amounts/decimal_text'
import type { BonusConfigModel, Level } from './agent_beans'

/** The index of the page for the player's own level, if there are `count` pages, one per level. */
export const pageOfLevel = (agentLevel: number | null, count: number) =>
  Math.max(Math.min((agentLevel ?? 1) - 1, count - 1), 0)

/** The progress of the teams' bets towards the next level, from 0 to 1. The last level uses its own requirement. */
export function agentProgress(levels: readonly Level[], index: number, teamBets: Amount | null): number {
  const needed = levels[index + 1]?.allSubBetAmount ?? levels[index]?.allSubBetAmount ?? '0'
  const share = Number(DecimalText.tolerant(teamBets ?? 0)) / Number(DecimalText.read(needed) ?? 1)
  return Number.isFinite(share) ? Math.min(share, 1) : 0
}

/** The player's bonus on deposits of his direct referrals at a level, in percent. */
export const depositRatioAt = (configs: readonly BonusConfigModel[] | null, level: number | null) =>
  configs?.find((config) => config.level === level)?.ratio ?? 0

/** The highest commission at a level, in whole units per 10,000 of bets. */
export const commissionAt = (levels: readonly Level[] | null, level: number | null) =>
  DecimalText.tolerant(levels?.find((one) => one.level === level)?.maxRatio ?? 0).cut(0)
