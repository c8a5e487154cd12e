import { any, list, map, number, of, record, text, truth, type Reader } from '@/kernel/record'

/** "2" offers a demo. Absent when the configuration is no JSON object. */
function playModel(gameConfig: string | null): string | null {
  try {
    const config: unknown = JSON.parse((gameConfig ?? '').replaceAll(' ', ''))
    return config !== null && typeof config === 'object' && !Array.isArray(config)
      ? String((config as { model?: unknown }).model)
      : null
  } catch {
    return null
  }
}

/** The one game record of the app. */
export class HomeGameBean extends record({
  baseId: number,
  gameCode: text,
  gameConfig: text,
  gameMerchantId: text,
  gameMerchantName: text,
  gameName: text,
  icon: text,
  img: text,
  /** The house edge in percent. */
  killRate: text,
  slug: text,
  sort: number,
  /** 2: under maintenance. */
  status: number,
  gameCount: number,
  /** How many players are on it. */
  browsingNumber: text,
  videoGameCode: text,
  merchantImg: text,
  isRecommend: truth,
  /** It has instructions. */
  isRemark: truth,
}) {
  isFavoutied = false
  /** Stands for a provider among the games of a live-casino section. */
  isMerchant = false
  readonly model = playModel(this.gameConfig)
}

export class GameListBean extends record({
  current: number,
  pages: number,
  records: list(of(HomeGameBean)),
  size: number,
  total: number,
  /** The sub-tabs of a live-casino tab. */
  otherData: list(any),
  /** Games by provider id, for the current query. */
  playerData: map,
}) {}

/** A section may have gaps; they stay where they are. */
const gamesWithGaps: Reader<(HomeGameBean | null)[] | null> = (json, key) =>
  Array.isArray(json)
    ? json.map((game) => of(HomeGameBean)(game, key))
    : (list(of(HomeGameBean))(json, key) as null)

/** A section of the lobby, or of a search answer. */
export class GameRecommendBean extends record({
  gameRecommendationsAlgorithmVO: gamesWithGaps,
  tabSlug: text,
  gameCount: number,
  tabSlugName: text,
  displayStyle: number,
  isVideoType: truth,
}) {}

export class LobbyBean extends record({
  lobby: list(of(GameRecommendBean)),
  fixed: list(of(GameRecommendBean)),
  merchant: list(of(GameRecommendBean)),
}) {}

/** A game provider. */
export class HomeMerchantsBean extends record({
  gameMerchantId: text,
  gameMerchantName: text,
  gameMerchantSlug: text,
  gameMerchantUrl: text,
  gameCount: number,
}) {
  /** Ticked in the provider filter. */
  isSelect = false

  clone() {
    return Object.assign(new HomeMerchantsBean(this), { isSelect: this.isSelect })
  }
}
