import {
  any,
  id,
  integer,
  list,
  map,
  number,
  of,
  or,
  record,
  text,
  truth,
  type Reader,
} from '@/kernel/record'

/** Reads a list of records. An absent list stays `undefined`, so that the record's JSON leaves it out too. */
const rows = <T>(type: Parameters<typeof of<T>>[0]) => or(list(of(type)), undefined)

/**
 * The game's play model: "2" means that the game has a demo version. The result is "1" if the configuration has no
 * `model` or can't be read.
 */
function playModel(gameConfig: string | null): string {
  try {
    const { model } = JSON.parse(gameConfig ?? '') as { model?: unknown }
    return typeof model === 'string' ? model : '1'
  } catch {
    return '1'
  }
}

export class LanguageData extends record({ context: text, language: text }) {}

/** A game of a ranking card, a picture card or a video banner. */
export class GameList extends record({
  /** The address of a picture; for a video banner, a JSON list of pictures. */
  advertisingPictureUrl: text,
  areaCode: text,
  baseId: integer,
  gameCode: text,
  gameConfig: text,
  gameMerchantId: text,
  gameMerchantName: text,
  gameName: text,
  gamePlace: text,
  img: text,
  killRate: text,
  slug: text,
  status: integer,
  weight: text,
  collectionType: integer,
  pictureUrl: text,
  gameList: ((json, key) => rows(GameList)(json, key)) as Reader<GameList[] | undefined>,
  languageDataList: rows(LanguageData),
  tagId: id,
  tagIsMenu: truth,
  tagSlug: text,
  tagSlugList: any,
  tagType: integer,
  rankingNumber: integer,
  rankingType: integer,
  videoUrl: text,
  gameMinPictureUrl: text,
  resourcesUrl: text,
  icon: text,
  isRanking: integer,
  isRemark: truth,
}) {
  isFavoutied = false
  readonly model = playModel(this.gameConfig)

  override toJson() {
    return { ...super.toJson(), model: this.model }
  }

  get getRankingNumberShow() {
    return `No.${this.rankingNumber ?? 1}`
  }
}

/** An entry of a promotion: a game, or a tab with a ranking of games. */
export class GameContentList extends record({
  advertisingPictureUrl: text,
  tagSlug: text,
  slug: text,
  baseId: integer,
  tagId: id,
  collectionType: integer,
  tagIsMenu: truth,
  gameList: rows(GameList),
  languageDataList: rows(LanguageData),
  gameConfig: text,
  isRemark: truth,
  killRate: text,
  gameName: text,
  status: integer,
  gameFlags: text,
  gameMerchantId: text,
  gameMerchantName: text,
  gameMerchantSlug: text,
  img: text,
}) {
  isFavoutied = false
  readonly model = playModel(this.gameConfig)

  override toJson() {
    return { ...super.toJson(), model: this.model }
  }
}

export class JumpPageContentList extends record({
  advertisingPictureUrl: text,
  jumpPageType: text,
  promotion: number,
  specificInfo: map,
}) {}

export class JumpAddressContentList extends record({
  advertisingPictureUrl: text,
  jumpAddressUrl: text,
}) {}

export class OperationContent extends record({
  gameContentList: rows(GameContentList),
  gameList: rows(GameList),
  jumpAddressContentList: rows(JumpAddressContentList),
  jumpPageContentList: rows(JumpPageContentList),
  promotionType: number,
}) {}

/** A promotion that the operator shows at one of four positions between the lobby's sections. */
export class OperationConfig extends record({
  areaCodes: text,
  channelIds: text,
  content: of(OperationContent),
  /** What a tap opens: 1 an address, 2 a page of the app, 3 a game. */
  contentType: integer,
  createTime: text,
  endTime: text,
  id,
  position: integer,
  promotionTemplateName: text,
  /** 2 a picture or game card, 3 a ranking card, 4 a video banner. */
  promotionTemplateType: integer,
  resourcesUrl: text,
  startTime: text,
  status: integer,
  tid: integer,
  updateBy: text,
  updateTime: text,
}) {}
