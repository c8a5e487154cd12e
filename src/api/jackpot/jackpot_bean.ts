import { sane } from '@/common/texts/sane_text'
import { any, id, integer, list, of, type Reader, record, text, textForm } from '@/kernel/record'

/** Removes the `null` entries that the server leaves in some lists. */
const withoutGaps =
  <T>(read: Reader<T>): Reader<T> =>
  (json, key) =>
    read(Array.isArray(json) ? json.filter((entry) => entry !== null) : json, key)

/** The rules of a jackpot in one language, as HTML. */
export class JackpotDetailList extends record({ content: text, language: text }) {}

export class UserGroupRadios extends record({ userGroupId: id, winRatioAdd: any }) {}

/** A prize level of a draw; 1 is the top prize. */
export class Rewards extends record({
  bonusRatio: any,
  coldTime: integer,
  level: integer,
  maxMoney: textForm,
  minMoney: textForm,
  userGroupRadios: list(of(UserGroupRadios)),
  winRatio: any,
}) {}

export class RewardConfig extends record({ rewards: list(of(Rewards)) }) {}

export class VipLevelList extends record({ levelList: list(integer), vipLevelType: integer }) {}

/** A jackpot: a prize pool for the players who bet most, or for players who are drawn at random. */
export class JackpotListBean extends record({
  areaCodes: text,
  currency: text,
  bonusExpirationTime: integer,
  bonusPoolRatio: text,
  bonusPoolType: integer,
  channelIds: text,
  classifyTypes: text,
  detailList: withoutGaps(list(of(JackpotDetailList))),
  endDate: text,
  /** In milliseconds since the epoch, like `startTime`. */
  endTime: integer,
  startTime: integer,
  gameIds: text,
  id,
  img: text,
  initialBonusPool: text,
  isDeductBet: integer,
  issueCurrency: text,
  minBetNumber: integer,
  name: text,
  participateCurrency: text,
  /**
   * The minimum that a player must reach to take part. "1" and "2": `minFlowAmount` in bets. "3": `minPrizeAmount` in
   * wins. "4": `minEffectiveBetting` in valid bets. "5": `minBetNumber` bets.
   */
  participationThreshold: text,
  minFlowAmount: text,
  minPrizeAmount: text,
  minEffectiveBetting: text,
  rewardConfig: of(RewardConfig),
  /** The jackpot's current prize pool. */
  roundTotalBonus: text,
  startDate: text,
  status: integer,
  tid: integer,
  /** 1: the players who bet most win. 2: the winners are drawn. */
  type: integer,
  upDownShelves: integer,
  updateTime: text,
  useCurrency: text,
  vipLevelList: list(of(VipLevelList)),
  waterMultiple: text,
}) {}

/** The player's winnings in a draw. */
export class RewardAmountData extends record({
  allWinningAmount: text,
  allWinningNumber: integer,
  drawTimes: integer,
  jackpotActivityId: id,
  playerId: integer,
  rewardLevels: list(integer),
  useCurrency: text,
}) {}

/** A winner whose name scrolls across the jackpot page. */
export class JackpotMessageHorseBean extends record({
  playerId: integer,
  rewardId: id,
  rewardLevel: integer,
  rewardUseAmount: text,
  rewardUseCurrency: text,
  username: sane(text),
  hide: integer,
}) {}

/** A player's place in a ranking. His name is only shown if `hide` is 0. */
export class RankingData extends record({
  id,
  jackpotActivityId: id,
  jackpotActivityName: text,
  playerId: integer,
  username: sane(text),
  headImg: text,
  round: integer,
  currency: text,
  betAmount: text,
  rewardAmount: text,
  rewardRatio: text,
  /** 1 is the first place, -1 means that the player has none. */
  ranking: integer,
  vipLevel: integer,
  hide: integer,
}) {}

export class RankingResponseData extends record({
  current: integer,
  playerData: of(RankingData),
  /** A player from further down the ranking, who is shown below the first six. */
  otherData: of(RankingData),
  pages: integer,
  records: list(of(RankingData)),
  size: integer,
  total: integer,
}) {}

/** A winner of a draw. His name is only shown if `hide` is 0. */
export class RewardListData extends record({
  gameId: integer,
  gameName: text,
  gameSlug: text,
  headImg: text,
  id,
  jackpotActivityId: id,
  playerId: integer,
  releaseTime: text,
  rewardLevel: integer,
  rewardUseAmount: text,
  rewardUseCurrency: text,
  status: integer,
  username: sane(text),
  vipLevel: integer,
  hide: integer,
}) {}

export class RewardListBean extends record({
  records: list(of(RewardListData)),
  /** How many winners there are so far. */
  total: integer,
}) {}
