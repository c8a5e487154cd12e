import { type Amount, DecimalText } from '@/common/amounts/decimal_text'
import { id, integer, list, of, type Reader, record, text } from '@/kernel/record'

/** A number as the server writes it: 5 is "5.0". */
export const realText = (value: number) => (Number.isInteger(value) ? value.toFixed(1) : String(value))

/** A number that the server sends as text; `null` if the text is no number. */
const ratio: Reader<number | null> = (json, key) => {
  const value = DecimalText.read(text(json, key) ?? '')
  return value && Number(value)
}

/** The player's bonus for the deposits of friends whom he invited, in percent. It depends on the player's `level`. */
export class BonusConfigModel extends record({ level: integer, ratio }) {
  override toJson() {
    return { level: this.level, ratio: this.ratio === null ? null : realText(this.ratio) }
  }
}

export class InviteDepositBonusConfigBean extends record({
  currency: text,
  /** The smallest deposit that earns a bonus. */
  minAmount: text,
  /** The bonus for each invited friend, in `showCurrency`. */
  rewardAmount: text,
  rewardConfigList: list(of(BonusConfigModel)),
  showCurrency: text,
}) {}

/** A level of the referral programme, and the amount that the player's referrals must have bet to reach it. */
export class Level extends record({
  allSubBetAmount: text,
  /** The highest amount that the player earns for every 10,000 that his referrals bet. */
  maxRatio: text,
  configAgentId: id,
  level: integer,
  updateBy: text,
  updateTime: text,
}) {}

/** Rounds a rate to two decimals. Whole numbers are written without decimals. */
export function rateText(rate: Amount | null) {
  const value = DecimalText.tolerant(rate ?? '')
  return /[1-9]/.test(value.fraction) ? value.round(2) : value.cut(0)
}

/** What the player earns at a level of the referral programme for every 10,000 that his referrals bet. */
export class RebateList extends record({
  configAgentId: id,
  fourRatio: text,
  level: integer,
  otherRatio: text,
  rebateTypeId: id,
  subRatio: text,
  threeRatio: text,
}) {
  getSubRatioString = () => rateText(this.subRatio)
  getOtherRatioString = () => rateText(this.otherRatio)
  getThreeRatioString = () => rateText(this.threeRatio)
  getFourRatioString = () => rateText(this.fourRatio)
}

/** The player's commission on one kind of games: a row for each level of the referral programme. */
export class Rebate extends record({
  list: list(of(RebateList)),
  rebateTypeId: id,
  rebateTypeName: text,
  sort: integer,
}) {}

export class ReferFourRatioBean extends record({
  channelIds: text,
  currency: text,
  id,
  levelList: list(of(Level)),
  rebateList: list(of(Rebate)),
  tid: id,
}) {}
