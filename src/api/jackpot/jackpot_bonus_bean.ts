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
  /** The place in a ranking, or the prize level in a draw. */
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

/** A prize that was shared by the player, or by somebody whom he has helped. */
export class ShareRecordsBeanRecords extends record({
  activityId: id,
  sharePlayerId: integer,
  activityName: text,
  /** Despite their names, these two are the times when sharing and claiming end. */
  activityRemainingTime: integer,
  claimPrizeRemainingTime: integer,
  jackpotBonusRecordId: id,
  canShare: truth,
  /** Whether a reward can be claimed. */
  hasBonus: truth,
  img: text,
  jackpotType: integer,
  /** How many helpers are needed. `assistanceParticipants` is how many have helped. */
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

/** The conditions and rewards for sharing a prize. */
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
  /** Whether the prize can be shared. */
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
