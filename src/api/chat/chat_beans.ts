import { id, integer, list, of, record, text, truth } from '@/kernel/record'

/** The player's rights as a manager of a chat room. `createBy` is only set if he is a manager. */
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
  /** The codes of the mute durations that the manager can choose, such as "1,2,3". */
  timeTypes: text,
  updateBy: text,
  updateTime: text,
}) {}

/** A setting of the site's chat. */
export class StrategyBean extends record({
  id,
  /** The details of the setting, as JSON. */
  strategyCondition: text,
  /** 1: the setting is switched on. */
  strategyStatus: integer,
  /**
   * 5: players must bet an amount before they can chat, 7: players can create channels, 9: translation, 10: the
   * button for slash commands.
   */
  strategyType: integer,
  tid: integer,
}) {}

/** How much a player can give away to others in the chat (a "money rain"), in one currency. */
export class MoneyRainConfigList extends record({ currency: text, maxMoney: text, minMoney: text }) {}

export class MoneyRainConfigEntity extends record({
  list: list(of(MoneyRainConfigList)),
  /** The amount that the player must bet before he can give away money in the chat. */
  needWater: text,
  status: truth,
  maxPeople: integer,
  minPeople: integer,
}) {}

/** A language that messages can be translated into. */
export class TranslateBean extends record({
  id,
  /** The language's name for itself, such as "Português". */
  language: text,
  serialNum: integer,
  /** 1: the player has chosen this language. */
  status: integer,
}) {}

/** A slash command that the server offers. */
export class ChatCommandBean extends record({
  name: text,
  icon: text,
  /** A hint for the command's argument. Without a hint, the command takes no argument. */
  paramTip: text,
  serialNum: integer,
}) {}
