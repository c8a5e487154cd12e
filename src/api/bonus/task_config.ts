import { readJson } from '@/kernel/json'
import { any, id, list, number, or, record, text, textForm, truth } from '@/kernel/record'

/** The rewards and the progress of a task. Which fields are set depends on the type of task. */
export class TaskConfig extends record({
  bonus: number,
  /** For a gift to players of a VIP level. */
  vipLevel: textForm,
  /** The day that a cashback is for. */
  bonusDate: number,

  // For a single deposit

  /** 2: the bonus is a percentage of the deposit, at most `maxRatio`. */
  rewardType: number,
  maxBonus: number,
  maxRatio: textForm,

  // For the first deposit

  /** 1: no deposit yet, 2: the player has to bet to unlock the bonus, 3: the bonus can be claimed. */
  status: number,
  isLock: truth,
  /** Seconds until the bonus expires. */
  asOfExpireTime: number,
  asOfTime: number,
  codingAmount: or(number, 0),
  waterAmount: or(number, 0),
  rewardAmount: or(number, 0),
  minRechargeAmount: number,
  taskId: id,
  taskPushId: id,
  /** What `gameTypeIds` refers to: 1 kinds of games, 2 tags, 3 providers. */
  gameType: number,
  gameTypeIds: or(list(any), []),
  gameIds: or(list(id), []),

  // For the app's download and the prize wheel

  bonusAmount: textForm,
  /** The number of free spins. */
  count: textForm,
  rewardCurrency: text,

  // After a loss

  freeBonus: number,
  rechargeBonus: number,
  rechargeRequire: number,
  inrRatio: number,
  rewardEndTimeLong: number,
}) {
  static read(json: string | null): TaskConfig | null {
    try {
      return TaskConfig.fromJson(readJson(json || '{}'))
    } catch {
      return null
    }
  }
}
