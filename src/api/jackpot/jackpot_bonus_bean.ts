import { any, id, integer, list, of, record, text, truth } from '@/kernel/record'

/** A prize that the player has won. Times as whole numbers are milliseconds since the epoch. */
export class JackpotBonusRecords extends record({
  /** Until when it can be claimed. */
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
  /** 1 ranking, 2 draw, 3 share reward. */
  jackpotType: integer,
  playerId: integer,
  releaseTime: text,
  receiveTime: text,
  rewardAmount: text,
  receivedAmount: text,
  rewardCurrency: text,
  /** The place of a ranking, the prize level of a draw. */
  rewardLevel: integer,
  rewardRatio: text,
  /** 0 to be distributed, 1 claimable, 2 claimed, 3 ended. */
  status: integer,
  updateTime: text,
  username: text,
  waterBase: text,
  award: text,
  validBet: text,
  rankingType: integer,
  /** Until when it can be shared. */
  shareAsOfTime: integer,
  participationThreshold: text,
}) {}

export class JackpotBonusBean extends record({ records: list(of(JackpotBonusRecords)), pages: integer }) {}

/** A shared prize: shared by the player, or by another whom the player has helped. */
export class ShareRecordsBeanRecords extends record({
  activityId: id,
  sharePlayerId: integer,
  activityName: text,
  /** Despite their names, the moments when sharing and claiming end. */
  activityRemainingTime: integer,
  claimPrizeRemainingTime: integer,
  jackpotBonusRecordId: id,
  canShare: truth,
  /** A reward waits to be claimed. */
  hasBonus: truth,
  img: text,
  jackpotType: integer,
  /** Helpers wanted, and found. */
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

/** How a prize can be shared. */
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
  /** Whether there is anything to share. */
  get areParametersValid() {
    const share = this.shareFissionVO
    return !!(share?.sharePrize || share?.sharerParticipants || share?.totalParticipants)
  }
}

/** What the player gets for sharing. */
export class ShareJackpotBean extends record({
  jackpotBonusId: id,
  rewardAmount: text,
  rewardCurrency: text,
}) {}
