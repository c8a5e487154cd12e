import { integer, record, text } from '@/kernel/record'

/** How the player stands in the referral programme. Amounts are decimal texts. */
export class InvitationSummaryBean extends record({
  currency: text,
  /** What can be claimed now. */
  avaliableTotalBonus: text,
  agentLevel: integer,
  /** What the player's teams have bet. */
  allSubBetAmount: text,
}) {}
