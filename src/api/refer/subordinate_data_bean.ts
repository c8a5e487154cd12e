import { integer, list, of, record, text, textForm } from '@/kernel/record'

/** Somebody whom the player has referred, directly or through others. */
export class SubordinateDataRecord extends record({
  uid: integer,
  betAmount: text,
  winLoss: text,
  rechargeAmount: text,
  exchangeAmount: text,
  differenceAmount: text,
  inviteBonus: text,
  rechargeBonus: text,
  registerTime: text,
  lastLoginTime: text,
  /** 0: online. */
  onlineStatus: integer,
  /** 0: the account isn't frozen. */
  status: integer,
  /** How many players this player has invited himself. */
  lv1ReferNum: integer,
  areaCurrency: text,
}) {}

/** Totals of the player's direct referrals. */
export class SummaryData extends record({
  currency: textForm,
  lv1BetAmount: textForm,
  lv1ExchangeAmount: textForm,
  lv1FirstRechargeNum: textForm,
  lv1RechargeAmount: textForm,
  lv1RechargeNum: textForm,
  lv1ReferNum: textForm,
}) {}

export class SubordinateDataBean extends record({
  current: integer,
  pages: integer,
  records: list(of(SubordinateDataRecord)),
  size: integer,
  summaryData: of(SummaryData),
  total: integer,
}) {}
