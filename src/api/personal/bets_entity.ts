import { sane } from '@/common/texts/sane_text'
import { integer, list, of, record, text } from '@/kernel/record'

export class BetsRecords extends record({
  orderNo: text,
  gameNo: text,
  playerId: integer,
  tid: integer,
  channel: integer,
  username: sane(text),
  hide: integer,
  currency: text,
  gameId: integer,
  gameName: sane(text),
  /** 1 casino, 2 sports. */
  gameType: integer,
  icon: text,
  betTimeLong: integer,
  settleTimeLong: integer,
  betMoney: text,
  /** A loss starts with "-", even if it is "-0.00". */
  totalWinLoss: text,
  /** The payout of a won bet. */
  waterReward: text,
  multiple: text,
  vipLevel: integer,
  slug: text,
  /** `betInfo` and `betResult` contain JSON. They are only set for the operator's own game. */
  betInfo: text,
  betResult: text,
  img: text,
}) {}

export class BetsEntity extends record({
  records: list(of(BetsRecords)),
  total: integer,
  size: integer,
  current: integer,
  pages: integer,
}) {}
