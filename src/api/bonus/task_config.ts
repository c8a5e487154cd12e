import { readJson } from '@/kernel/json'
import { any, id, list, number, or, record, text, textForm, truth } from '@/kernel/record'

/** The rewards and the progress of a task. Which fields are set depends on the type of task. */
export class TaskConfig extends record({
  bonus: number,
  /** The VIP level whose players get this gift. */
  vipLevel: textForm,
  /** For cashback: the day on which the player made the bets. */
  bonusDate: number,

  // The fields below are for the bonus on a single deposit

  /** 1: the bonus is an amount up to `maxBonus`, 2: a percentage of the deposit up to `maxRatio`. */
  rewardType: number,
  maxBonus: number,
  maxRatio: textForm,

  // The fields below are for the bonus on the first deposit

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

  // The fields below are for the rewards for installing the app and for the prize wheel

  bonusAmount: textForm,
  /** The number of free spins. */
  count: textForm,
  rewardCurrency: text,

  // The fields below are for the bonus after a loss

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
