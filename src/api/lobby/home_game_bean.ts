import { any, list, map, number, of, record, text, truth, type Reader } from '@/kernel/record'

/**
 * The game's play model: "2" means that the game has a demo version. `null` if the configuration is no JSON object.
 */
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

/** A game. All pages use this record. */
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
  /** How many players are in the game. */
  browsingNumber: text,
  videoGameCode: text,
  merchantImg: text,
  isRecommend: truth,
  /** Whether the game has instructions. */
  isRemark: truth,
}) {
  isFavoutied = false
  /** Whether this is a game provider instead of a game. Live-casino sections show both. */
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
  /** The number of games of each provider, by its id. */
  playerData: map,
}) {}

/** Reads the games of a section. Unlike in other lists, a missing game is no error but stays as `null`. */
const gamesWithGaps: Reader<(HomeGameBean | null)[] | null> = (json, key) =>
  Array.isArray(json)
    ? json.map((game) => of(HomeGameBean)(game, key))
    : (list(of(HomeGameBean))(json, key) as null)

/** A section of the lobby or of the search results. */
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
  /** Whether the provider is ticked in the provider filter. */
  isSelect = false

  clone() {
    return Object.assign(new HomeMerchantsBean(this), { isSelect: this.isSelect })
  }
}
