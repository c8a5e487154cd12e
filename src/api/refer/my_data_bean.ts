import { integer, record, text } from '@/kernel/record'

/**
 * The referral figures of a period. Fields with "lv1" are about players whom the player has invited himself, fields
 * with "teamOther" about players whom his referrals have invited.
 */
export class MyDataBean extends record({
  allBonus: text,
  currency: text,
  inviteBonus: text,
  lv1BetAmount: text,
  lv1BetCommission: text,
  lv1ExchangeAmount: text,
  lv1FirstRechargeNum: integer,
  lv1RechargeAmount: text,
  lv1RechargeNum: integer,
  lv1ReferNum: integer,
  rechargeBonus: text,
  subRechargePlayerIds: text,
  teamBetAmount: text,
  teamBetCommission: text,
  teamOtherBetAmount: text,
  teamOtherBetCommission: text,
  teamOtherReferNum: integer,
  teamReferNum: integer,
}) {}
