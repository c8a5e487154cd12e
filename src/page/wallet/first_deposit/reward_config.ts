import { readJson } from '@/kernel/json'
import type { Id } from '@/kernel/record'

export interface RewardConfig {
  /** 1 before the deposit, 2 while play unlocks the bonus, 3 once it can be claimed. */
  status?: number
  taskId?: Id
  /** Under which the player's task is finished. */
  taskPushId?: Id
  /** 2, 3 and 4: the games are named one by one. */
  gameType?: number
  gameIds?: Id[]
  rewardCurrency?: string
  rewardAmount?: number
  firstChargeRebateConfigList?: { bonusRatio?: number }[]
  maxBonus?: number
  minRechargeAmount?: number
  /** The turnover that is done, and the one that is needed. */
  codingAmount?: number
  waterAmount?: number
}

export interface Task {
  detailList?: { rewardConfig?: string; withdrawalBet?: string }[]
  taskIdAndLanguageDetailListMap?: Record<string, { language?: string; title?: string }[]>
}

/** The last of the task's details is the current one; `null` without a readable one. */
export const currentReward = (task: Task) => rewardIn(task.detailList?.at(-1))

/** Whether a bonus, by its `taskPushId`, is among those of the player. */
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
