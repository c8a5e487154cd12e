import { any, id, integer, list, of, record, text, truth } from '@/kernel/record'

/** A prize that the player has won. Times as whole numbers are milliseconds since the epoch. */
export class JackpotBonusRecords extends record({
  /** Until when the prize can be claimed. */
  asOfTime: integer,
  baseCurrency: text,
  baseRewardAmount: text,
  betNumber: text,
  createTime: text,
  gameId: integer,
  gameName: text,
  id,
  jackpotActivityId: id,
  jackpotId: id,
  jackpotName: text,
  /** What the prize was won with: 1 a place in a ranking, 2 a draw, 3 sharing another prize with friends. */
  jackpotType: integer,
  playerId: integer,
  releaseTime: text,
  receiveTime: text,
  rewardAmount: text,
  receivedAmount: text,
  rewardCurrency: text,
  /** The place in a ranking, or the prize level in a draw. */
  rewardLevel: integer,
  rewardRatio: text,
  /** 0 not paid out yet, 1 can be claimed, 2 claimed, 3 expired. */
  status: integer,
  updateTime: text,
  username: text,
  waterBase: text,
  award: text,
  validBet: text,
  rankingType: integer,
  /** Until when the player can share the prize with friends. */
  shareAsOfTime: integer,
  participationThreshold: text,
}) {}

export class JackpotBonusBean extends record({ records: list(of(JackpotBonusRecords)), pages: integer }) {}

/** A jackpot prize that its winner shares with friends. The winner is the player himself or one of his friends. */
export class ShareRecordsBeanRecords extends record({
  activityId: id,
  sharePlayerId: integer,
  activityName: text,
  /**
   * Despite the names, this and `claimPrizeRemainingTime` are points in time: when sharing ends, and when claiming
   * ends.
   */
  activityRemainingTime: integer,
  claimPrizeRemainingTime: integer,
  jackpotBonusRecordId: id,
  canShare: truth,
  /** Whether a reward can be claimed. */
  hasBonus: truth,
  img: text,
  jackpotType: integer,
  /** How many friends must follow the invitation. `assistanceParticipants`: how many friends have followed it. */
  totalParticipants: integer,
  assistanceParticipants: integer,
  prizeId: id,
  parentJackpotBonusRecordId: id,
  sharePlayerInviteCode: text,
}) {}

export class ShareRecordsBean extends record({
  records: list(of(ShareRecordsBeanRecords)),
  pages: integer,
}) {}

/** The conditions and rewards for sharing a prize with friends. */
export class ShareFissionVO extends record({
  currency: text,
  minFlowAmount: text,
  operation: integer,
  participationThresholdList: list(text),
  prizePool: integer,
  shareExpired: integer,
  sharePrize: text,
  sharerParticipants: integer,
  sharerPrize: text,
  totalParticipants: integer,
  totalPrize: text,
}) {}

export class AssistanceListBean extends record({
  hasAssistance: integer,
  hasBonus: truth,
  invalid: integer,
  jackpotAssistanceVOList: list(any),
  phaseNumber: integer,
  shareFissionVO: of(ShareFissionVO),
}) {
  /** Whether the prize can be shared with friends. */
  get areParametersValid() {
    const share = this.shareFissionVO
    return !!(share?.sharePrize || share?.sharerParticipants || share?.totalParticipants)
  }
}

/** The player's reward for sharing a prize. */
export class ShareJackpotBean extends record({
  jackpotBonusId: id,
  rewardAmount: text,
  rewardCurrency: text,
}) {}
