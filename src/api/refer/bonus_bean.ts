import { integer, list, of, or, record, text, textForm } from '@/kernel/record'

/** A bonus for an invited friend, or for a friend's deposit. */
export class InviteBonusRecords extends record({
  createTime: textForm,
  currency: textForm,
  depositAmount: or(textForm, '0'),
  id: textForm,
  /** For a deposit bonus: the bonus in percent of the friend's deposit. */
  ratio: or(textForm, '0'),
  rewardAmount: or(textForm, '0'),
  /** "1": pending. */
  rewardStatus: textForm,
  /** 1 invite bonus, 2 deposit bonus. */
  rewardType: textForm,
  subPlayerId: or(textForm, ''),
}) {}

export class InviteBonusBean extends record({
  currency: text,
  current: integer,
  pages: integer,
  totalInviteBonus: or(textForm, '0'),
  totalInviteMembers: or(textForm, '0'),
  totalDepositAmounts: or(textForm, '0'),
  totalDepositBonus: or(textForm, '0'),
  records: list(of(InviteBonusRecords)),
  size: integer,
  total: integer,
}) {}

/** What the player earned from his referrals in one day. */
export class DayBonusDetail extends record({
  currency: text,
  day: text,
  commission: text,
  depositBonus: text,
  inviteBonus: text,
}) {}

export class BonusRecordsBean extends record({
  currency: text,
  dayBonusDetailList: list(of(DayBonusDetail)),
  totalCommission: text,
  totalDepositBonus: text,
  totalInviteBonus: text,
}) {}
