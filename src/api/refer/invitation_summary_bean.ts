import { integer, record, text } from '@/kernel/record'

/** The player's level and bonuses in the referral programme. Amounts are decimal texts. */
export class InvitationSummaryBean extends record({
  currency: text,
  /** The bonus that can be claimed now. */
  avaliableTotalBonus: text,
  agentLevel: integer,
  /** The amount that all referred players have bet. */
  allSubBetAmount: text,
}) {}
