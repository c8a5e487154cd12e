import type { Amount } from '@/common/amounts/decimal_text'
import { serverNow } from '@/kernel/server_time'
import type { BonusTaskBean } from './bonus_beans'

export enum TaskType {
  vip = 1,
  cashback = 7,
  singleDeposit = 8,
  firstDeposit = 9,
  download = 10,
  lossRescue = 11,
  freeSpin = 12,
  bindPhone = 92,
  bindEmail = 93,
}

export enum TaskStatus {
  waiting = 1,
  running,
  claimable,
}

type Task = Pick<BonusTaskBean, 'taskType' | 'status' | 'config'>

/** Whether the bonus centre shows this type of task. */
export const hasCard = ({ taskType }: Pick<Task, 'taskType'>) => taskType !== null && taskType in TaskType

/** The status of a bonus task. For the first deposit's bonus, the status is in `config`. */
export const statusOf = ({ taskType, status, config }: Task): TaskStatus =>
  (taskType === TaskType.firstDeposit ? config?.status : status) ?? TaskStatus.waiting

type Times = Pick<BonusTaskBean, 'startExpireTime' | 'endExpireTime' | 'rewardEndExpireTime' | 'arrived'>

/** Seconds until the next change: the task starts or ends, or its reward expires. 0 if there is no such time. */
export function secondsLeft(task: Task & Times): number {
  const status = statusOf(task)
  const seconds =
    task.taskType === TaskType.firstDeposit
      ? status !== TaskStatus.waiting && task.config?.asOfExpireTime
      : status === TaskStatus.waiting
        ? task.startExpireTime
        : status === TaskStatus.running
          ? task.endExpireTime
          : task.rewardEndExpireTime
  return Math.max(0, Math.trunc(seconds || 0) - (serverNow() - task.arrived) / 1000)
}

/** The reward that the player gets when he claims it. */
export function amountOf({ taskType, config }: Task): Amount {
  const { singleDeposit, download, lossRescue, freeSpin } = TaskType
  switch (taskType) {
    case singleDeposit:
      return config?.maxBonus ?? 0
    case download:
    case freeSpin:
      return config?.bonusAmount || 0
    case lossRescue:
      return config?.freeBonus ?? 0
    default:
      return config?.bonus ?? 0
  }
}

/** The part of the required bets that the player has made, from 0 to 1. */
export const turnoverDone = ({ codingAmount, waterAmount }: { codingAmount: number; waterAmount: number }) =>
  waterAmount > 0 ? Math.min(Math.max(codingAmount / waterAmount, 0), 1) : 0
