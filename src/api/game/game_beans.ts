import { sane } from '@/common/texts/sane_text'
import { integer, list, of, or, record, text, truth } from '@/kernel/record'

export class NameList extends record({ language: text, name: text }) {}

export class Tags extends record({
  isMenu: truth,
  nameList: or(list(of(NameList)), undefined),
  slug: text,
  type: integer,
  icon: text,
  img: text,
}) {}

export class GameDetailBean extends record({
  baseId: integer,
  gameCode: text,
  gameFlags: text,
  /** "KX": the operator's own games. "TZ": games that are only played in Philippine pesos. */
  gameMerchantId: text,
  gameMerchantName: text,
  gameMerchantSlug: text,
  gameName: text,
  icon: text,
  img: text,
  /** The house edge in percent. */
  killRate: text,
  slug: text,
  sort: integer,
  status: integer,
  tags: or(list(of(Tags)), undefined),
}) {}

export class GameLoginBean extends record({
  currencyList: list(text),
  model: integer,
  /** The address that opens the game. It also logs the player in at the game's provider. */
  url: text,
}) {}

/** One of the biggest wins in a game. */
export class GameRankBean extends record({
  betMoney: text,
  /** A time such as "2026-03-31 14:07:09". */
  createTime: text,
  currency: text,
  gameId: integer,
  multiple: text,
  /** `null` if the winner hides his profile. */
  playerId: integer,
  playerUsername: sane(text),
  ranking: integer,
  updateTime: text,
  waterReward: text,
  waterRewardBase: text,
  headImg: text,
  vipLevel: integer,
}) {}

export class SportListBean extends record({ sort: integer, tripartiteName: text }) {}
