import { readJson } from '@/kernel/json'
import type { Id } from '@/kernel/record'

export interface RewardConfig {
  /** 1: the player has yet to deposit. 2: he has to bet to unlock the bonus. 3: he can claim the bonus. */
  status?: number
  taskId?: Id
  /** The id for claiming or cancelling the bonus. */
  taskPushId?: Id
  /** How the games of the bonus are chosen. 1: by category, 2: by tag, 3: by game provider, 4: one by one. */
  gameType?: number
  gameIds?: Id[]
  rewardCurrency?: string
  rewardAmount?: number
  firstChargeRebateConfigList?: { bonusRatio?: number }[]
  maxBonus?: number
  minRechargeAmount?: number
  /** How much the player has bet for the bonus, and how much he has to bet to unlock it. */
  codingAmount?: number
  waterAmount?: number
}

export interface Task {
  detailList?: { rewardConfig?: string; withdrawalBet?: string }[]
  taskIdAndLanguageDetailListMap?: Record<string, { language?: string; title?: string }[]>
}

/** Reads the player's current bonus: the last in the server's list. `null` if there is none, or it can't be read. */
export const currentReward = (task: Task) => rewardIn(task.detailList?.at(-1))

/** Whether the player has the bonus with this `taskPushId`. */
export const hasReward = (task: Task, id: string) =>
  !!task.detailList?.some((detail) => String(rewardIn(detail)?.config.taskPushId) === id)

function rewardIn({ rewardConfig, withdrawalBet }: NonNullable<Task['detailList']>[number] = {}) {
  if (!rewardConfig) return null
  try {
    const config = readJson(rewardConfig) as RewardConfig | null
    return config && typeof config === 'object' ? { config, rewardConfig, withdrawalBet } : null
  } catch {
    return null
  }
}
