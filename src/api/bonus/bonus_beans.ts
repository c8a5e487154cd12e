import { any, id, list, number, of, record, text, truth } from '@/kernel/record'
import { serverNow } from '@/kernel/server_time'
import { TaskConfig } from './task_config'

/** What draws the player to the bonus centre. */
export class BonusNoticeActivityNewAndRedVO extends record({
  isRed: truth,
  isNew: truth,
  /** The prize wheel can be spun for free. */
  isFreeSpin: truth,
}) {}

/** What draws the player to the jackpots. */
export class BonusNoticeActivityJackpotRedVO extends record({ isRed: truth, isShareRed: truth }) {}

export class BonusNoticeBean extends record({
  activityJackpotRedVO: of(BonusNoticeActivityJackpotRedVO),
  activityNewAndRedVO: of(BonusNoticeActivityNewAndRedVO),
}) {}

/** The texts of a task in one language. */
export class Language extends record({ title: text, content: text, language: text }) {}

export class BonusTaskBean extends record({
  id,
  taskType: number,
  /** Of its configuration, which has its texts and its games. */
  taskId: id,
  taskName: text,
  /** A JSON object, with keys that depend on the kind of task. */
  rewardConfig: text,
  detailList: list(of(Language)),
  /** The player has not seen it yet. */
  isNew: truth,
  /** 1 not begun, 2 running, 3 a reward can be claimed. */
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
  /** How often the reward must be played through. */
  withdrawalBet: text,
  /** Seconds left. */
  startExpireTime: number,
  endExpireTime: number,
  rewardEndExpireTime: number,
}) {
  title = ''
  /** Its reward was claimed just now. */
  received = false
  /** `null` when it cannot be read: nothing can be shown of such a task. */
  readonly config = TaskConfig.read(this.rewardConfig)
  /** From when its seconds count down. */
  readonly arrived = serverNow()
}

/** A day's cashback for one kind of games. */
export class BonusCashbackDetail extends record({
  rebateTypeId: id,
  /** What was bet. */
  turnover: text,
  /** In percent. */
  ratio: text,
  cashBack: text,
  currency: text,
  gameTypeName: text,
}) {}
