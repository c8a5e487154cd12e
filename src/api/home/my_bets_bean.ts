import { sane } from '@/common/texts/sane_text'
import { number, record, text } from '@/kernel/record'

/** A bet in the lists at the bottom of the home page. Amounts are decimal texts. */
export class MyBetsBean extends record({
  betInfo: text,
  betMoney: text,
  betResult: text,
  betTimeLong: number,
  currency: text,
  gameId: number,
  gameName: sane(text),
  gameNo: text,
  gameType: number,
  hide: number,
  icon: text,
  multiple: text,
  orderNo: text,
  playerId: number,
  settleTimeLong: number,
  slug: text,
  totalWinLoss: text,
  username: sane(text),
  vipLevel: number,
  waterReward: text,
}) {}
