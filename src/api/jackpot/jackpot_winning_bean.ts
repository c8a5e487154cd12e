import { any, id, integer, record, text, textForm } from '@/kernel/record'

/** A jackpot prize that the player has just won. */
export class JackpotWinningBean extends record({
  /** Of the prize; claims it. */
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
