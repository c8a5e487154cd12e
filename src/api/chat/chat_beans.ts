import { id, integer, list, of, record, text, truth } from '@/kernel/record'

/** That the player manages a room; it does when `createBy` is set. */
export class ChatManagerBean extends record({
  channelsId: integer,
  createBy: text,
  createTime: text,
  id,
  notification: integer,
  playerId: id,
  playerNickname: text,
  remark: text,
  tid: integer,
  /** Codes of the mute lengths that it may give: "1,2,3". */
  timeTypes: text,
  updateBy: text,
  updateTime: text,
}) {}

/** A switch of the site's chat. */
export class StrategyBean extends record({
  id,
  /** A JSON text. */
  strategyCondition: text,
  /** 1 is on. */
  strategyStatus: integer,
  /** 5 turnover before chatting, 7 creating channels, 9 translation, 10 the commands' button. */
  strategyType: integer,
  tid: integer,
}) {}

/** The limits of a money rain in one currency. */
export class MoneyRainConfigList extends record({ currency: text, maxMoney: text, minMoney: text }) {}

export class MoneyRainConfigEntity extends record({
  list: list(of(MoneyRainConfigList)),
  /** What must be bet before the player can make it rain. */
  needWater: text,
  status: truth,
  maxPeople: integer,
  minPeople: integer,
}) {}

/** A language that messages can be translated into. */
export class TranslateBean extends record({
  id,
  /** Its name in itself. */
  language: text,
  serialNum: integer,
  /** 1: the player's. */
  status: integer,
}) {}

/** A slash command that the server offers. */
export class ChatCommandBean extends record({
  name: text,
  icon: text,
  /** What its argument is; without one it takes none. */
  paramTip: text,
  serialNum: integer,
}) {}
