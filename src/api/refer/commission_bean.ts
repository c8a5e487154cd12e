import { id, integer, list, of, record, text } from '@/kernel/record'

const amounts = {
  lv1BetAmount: text,
  lv1BetCommission: text,
  teamBetAmount: text,
  teamBetCommission: text,
  teamOtherBetAmount: text,
  teamOtherBetCommission: text,
}

/** The amounts that the player's referrals bet in a day, and his commission on them. */
export class CommissionSummaryDataRecord extends record({ day: text, ...amounts }) {}

export class CommissionSummaryDataBean extends record({
  current: integer,
  pages: integer,
  records: list(of(CommissionSummaryDataRecord)),
  size: integer,
  summaryData: of(class SummaryData extends record({ currency: text, day: text, ...amounts }) {}),
  total: integer,
}) {}

/** The bets that one referred player made in a day. */
export class CommissionBetAmountRecord extends record({
  betAmount: text,
  uid: integer,
  winLoss: text,
  areaCurrency: text,
}) {}

export class CommissionBetAmountBean extends record({
  current: integer,
  pages: integer,
  records: list(of(CommissionBetAmountRecord)),
  size: integer,
  summaryData: of(class SummaryData extends record({ currency: text }) {}),
  total: integer,
}) {}

/** The player's commission on the bets that a referred player made in a day. */
export class CommissionBetCommissionRecords extends record({
  betAmount: text,
  betCommission: text,
  contributeNum: integer,
  level: integer,
  /** The commission for every 10,000 that was bet. */
  ratio: text,
  rebateTypeId: id,
  rebateTypeName: text,
  uid: integer,
  areaCurrency: text,
}) {}

export class CommissionBetCommissionBean extends record({
  current: integer,
  pages: integer,
  records: list(of(CommissionBetCommissionRecords)),
  size: integer,
  summaryData: of(
    class SummaryData extends record({ betCommissionContributeNum: integer, currency: text }) {},
  ),
  total: integer,
}) {}
