import { integer, list, of, record, textForm } from '@/kernel/record'

/** The deposits of all players whom the player has referred, directly or through others. */
export class SummaryData extends record({
  currency: textForm,
  lv1RechargeAmount: textForm,
  lv1RechargeNum: textForm,
  teamOtherRechargeAmount: textForm,
  teamOtherRechargeNum: textForm,
  teamRechargeAmount: textForm,
  teamRechargeNum: textForm,
}) {}

/** A referred player. */
export class Records extends record({
  uid: textForm,
  betAmount: textForm,
  rechargeAmount: textForm,
  registerTime: textForm,
  upLevel: textForm,
  areaCurrency: textForm,
}) {}

export class AllDataBean extends record({
  current: integer,
  pages: integer,
  records: list(of(Records)),
  size: integer,
  summaryData: of(SummaryData),
  total: integer,
}) {}
