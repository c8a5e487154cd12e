import type { Amount } from '@/common/amounts/decimal_text'
import { sane } from '@/common/texts/sane_text'
import { integer, list, of, type Reader, record, text, textForm } from '@/kernel/record'
import type { RewardType } from './free_spin_reward_config'
import { madeUpWins } from './made_up_wins'

const pageOf = <T>(type: Parameters<typeof of<T>>[0]) => ({
  current: integer,
  pages: integer,
  size: integer,
  total: integer,
  records: list(of(type)),
})

/** The result of a spin. */
export class FreeSpinData extends record({
  type: integer as Reader<RewardType | null>,
  /** An amount of money, or of spins. */
  amount: text,
  /** The number of the segment that the wheel stops at, starting with 1. */
  level: integer,
  /** 1: the page "easy cash-out", which gives away free spins, has to be shown after this spin. */
  easyStatus: integer,
}) {}

/** A win at the prize wheel. */
export class LotteryRecord extends record({
  createTime: text,
  currency: text,
  headImg: text,
  playerId: integer,
  /** 2: the win was paid into the wallet. */
  type: integer,
  userName: sane(text),
  vipLevel: integer,
  receiveAmount: text,
  /** Milliseconds since the epoch. */
  utcTime: integer,
}) {}

export class LotteryRecordsBean extends record(pageOf(LotteryRecord)) {
  private static _fakerDataList: LotteryRecord[] = []

  /**
   * Invented wins that scroll by in the invitation to the prize wheel and on the page "easy cash-out". They are made
   * once: later calls return the same wins.
   */
  static getFakerDataList(amount: Amount, currency: string) {
    if (!LotteryRecordsBean._fakerDataList.length)
      LotteryRecordsBean._fakerDataList = madeUpWins(amount, currency).map((win) => new LotteryRecord(win))
    return LotteryRecordsBean._fakerDataList
  }
}

/** A friend who has followed the player's invitation. */
export class HelpersRecord extends record({
  playerId: integer,
  headImg: text,
  vipLevel: integer,
  userName: sane(text),
  createTime: text,
  utcTime: integer,
}) {}

export class HelpersBean extends record(pageOf(HelpersRecord)) {}

/** A payout of the amount won at the wheel. */
export class TurntableRecords extends record({
  amount: textForm,
  currency: textForm,
  cashTime: textForm,
  playerId: textForm,
  taskId: textForm,
  username: sane(textForm),
  headImg: textForm,
  vipLevel: textForm,
  /** Milliseconds since the epoch. */
  cashTimestamp: integer,
}) {}

export class TurntaleRecordEntity extends record(pageOf(TurntableRecords)) {}
