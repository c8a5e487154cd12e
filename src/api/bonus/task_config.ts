import { readJson } from '@/kernel/json'
import { any, id, list, number, or, record, text, textForm, truth } from '@/kernel/record'

/** What a task promises and how far it is; which keys are there depends on its kind. */
export class TaskConfig extends record({
  bonus: number,
  /** Of a gift for a VIP level. */
  vipLevel: textForm,
  /** The day that a cashback is for. */
  bonusDate: number,

  // Of a single deposit

  /** 2: the bonus is a part of the deposit, at most `maxRatio` percent. */
  rewardType: number,
  maxBonus: number,
  maxRatio: textForm,

  // Of the first deposit

  /** 1 before the deposit, 2 while play unlocks the bonus, 3 once it can be claimed. */
  status: number,
  isLock: truth,
  /** Seconds. */
  asOfExpireTime: number,
  asOfTime: number,
  codingAmount: or(number, 0),
  waterAmount: or(number, 0),
  rewardAmount: or(number, 0),
  minRechargeAmount: number,
  taskId: id,
  taskPushId: id,
  /** What `gameTypeIds` are: 1 kinds of games, 2 tags, 3 providers. */
  gameType: number,
  gameTypeIds: or(list(any), []),
  gameIds: or(list(id), []),

  // Of the app's download and of the prize wheel

  bonusAmount: textForm,
  /** Free spins. */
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
