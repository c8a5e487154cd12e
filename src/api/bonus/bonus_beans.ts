import { any, id, list, number, of, record, text, truth } from '@/kernel/record'
import { serverNow } from '@/kernel/server_time'
import { TaskConfig } from './task_config'

/** Whether the bonus centre is marked with a red dot or as new. */
export class BonusNoticeActivityNewAndRedVO extends record({
  isRed: truth,
  isNew: truth,
  /** Whether the player has a free spin at the prize wheel. */
  isFreeSpin: truth,
}) {}

/** Whether the jackpots are marked with a red dot. */
export class BonusNoticeActivityJackpotRedVO extends record({ isRed: truth, isShareRed: truth }) {}

export class BonusNoticeBean extends record({
  activityJackpotRedVO: of(BonusNoticeActivityJackpotRedVO),
  activityNewAndRedVO: of(BonusNoticeActivityNewAndRedVO),
}) {}

/** The texts of a bonus task in one language. */
export class Language extends record({ title: text, content: text, language: text }) {}

export class BonusTaskBean extends record({
  id,
  taskType: number,
  /** The id of the operator's settings for this task. The task's texts and games are found by this id. */
  taskId: id,
  taskName: text,
  /** A JSON object, with keys that depend on the kind of task. */
  rewardConfig: text,
  detailList: list(of(Language)),
  /** Whether the player has yet to see the task. */
  isNew: truth,
  /** 1: not started, 2: running, 3: the reward can be claimed. */
  status: number,
  rewardDetailIdList: list(text),
  startTimeLong: number,
  endTimeLong: number,
  rewardEndTimeLong: number,
  rebateCashDate: number,
  currency: text,
  rewardCurrency: text,
  bonusAmount: any,
  bonus: any,
  count: number,
  /** How many times the reward must be bet before it can be withdrawn. */
  withdrawalBet: text,
  /**
   * Seconds until the bonus task starts. `endExpireTime`: seconds until the task ends. `rewardEndExpireTime`: seconds
   * until the task's reward expires.
   */
  startExpireTime: number,
  endExpireTime: number,
  rewardEndExpireTime: number,
}) {
  title = ''
  /** Whether the reward has just been claimed. */
  received = false
  /** The parsed `rewardConfig`. If it can't be read, this is `null`, and the task isn't shown. */
  readonly config = TaskConfig.read(this.rewardConfig)
  /** When the app loaded the task. Its remaining seconds, such as `startExpireTime`, count down from this time. */
  readonly arrived = serverNow()
}

/** The cashback for one kind of games: a part of the player's bets of one day, which he gets back. */
export class BonusCashbackDetail extends record({
  rebateTypeId: id,
  /** The amount that was bet. */
  turnover: text,
  /** The cashback rate in percent. */
  ratio: text,
  cashBack: text,
  currency: text,
  gameTypeName: text,
}) {}
