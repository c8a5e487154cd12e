import { any, id, integer, record, text, textForm } from '@/kernel/record'

/** A jackpot prize that the player has just won. */
export class JackpotWinningBean extends record({
  /** The id of the prize, needed to claim it. */
  id,
  jackpotActivityId: id,
  jackpotId: id,
  rewardAmount: textForm,
  rewardCurrency: text,
  /** 1 is the top prize. */
  rewardLevel: integer,
  status: any,
  type: integer,
}) {}
