/*
 * Turns requests for games, merchants, banners, notices and bets into `callApi` calls and their
 * answers into typed records. Plain lists go through `rowsOf`, single objects through the record's
 * `fromJson`. Some answers are also adjusted here: merchants without games are dropped, search
 * hits are unwrapped, and the lobby gets an empty list if its fixed sections are absent. The class
 * keeps no state, so its methods can be called in any order, and a failure of `callApi` reaches
 * the caller.
 */
import { GameListBean, HomeGameBean, HomeMerchantsBean, LobbyBean } from '@/api/lobby/home_game_bean'
import { HomeTabMenuBean } from '@/api/lobby/home_tabmenu_bean'
import { OperationConfig } from '@/api/lobby/operation_config'
import { GameSearchDataBean } from '@/api/lobby/search_bean'
import type { Id } from '@/kernel/record'
import { ApiUrls } from '@/network/api_urls'
import { callApi, rowsOf } from '@/network/call_api'
import { HomePopupBean } from './home_popup_bean'
import { MarqueeBean } from './marquee_bean'
import { MyBetsBean } from './my_bets_bean'
import { JackpotTotalBean, UnReadCount } from './small_home_beans'
import { TopBannerBean } from './top_banner_bean'

const GAME_PAGE = '/api/web/game/getGameInfoPage'
const SIZE = 20

/** The server calls of the home page and of the lobby. */
export class HomeRepository {
  /**
   * Asks the same address as `getGameInfoPage`, but sends `tagSlugs` even when it is empty.
   */
  async getGameList(
    tagSlugs: string[],
    page: number,
    gameMerchantIds: string[],
    videoGameCode: string,
  ): Promise<GameListBean> {
    const data = { current: page, size: SIZE, type: 2, tagSlugs, gameMerchantIds }
    // Spreading an empty text adds no key, so without a code the body has no `videoGameCode`.
    return GameListBean.fromJson(
      await callApi(GAME_PAGE, { data: { ...data, ...(videoGameCode && { videoGameCode }) } }),
    )
  }

  /**
   * The last argument may be left out or given in part: `{ gameTypeIds: [5] }` still asks for page
   * 1, size 20 and type 2.
   */
  async getGameInfoPage(
    gameMerchantIds: string[],
    tagSlugs: string[],
    { current = 1, size = SIZE, type = 2, videoGameCode = '', gameTypeIds = [] as unknown[] } = {},
  ): Promise<GameListBean> {
    // A length of 0 spreads to nothing, so empty filters are left out, whereas `gameMerchantIds`
    // is sent even if empty. The type ids go out as `gameIds` here, but as `gameTypeIds` in
    // `getGameSearchData`.
    return GameListBean.fromJson(
      await callApi(GAME_PAGE, {
        data: {
          current,
          size,
          type,
          gameMerchantIds,
          ...(tagSlugs.length && { tagSlugs }),
          ...(videoGameCode && { videoGameCode }),
          ...(gameTypeIds.length && { gameIds: gameTypeIds }),
        },
      }),
    )
  }

  async getGameSearchData(
    gameMerchantIds: string[],
    tagSlug: string,
    page: number,
    searchTerms: string,
    { gameTypeIds = [] as unknown[] } = {},
  ): Promise<GameListBean> {
    const { game } = GameSearchDataBean.fromJson(
      await callApi('/api/web/game/getGameSearchData', {
        data: {
          current: page,
          size: SIZE,
          type: 2,
          gameMerchantIds,
          tagSlug,
          ...(searchTerms && { searchTerms }),
          ...(gameTypeIds.length && { gameTypeIds }),
        },
      }),
    )
    // The hits are in the first element of `game`. Without it `records` becomes `null`, while an
    // empty list of hits stays an empty list. Null entries are removed: [a, null, b] gives [a, b].
    const found = game?.[0]?.gameRecommendationsAlgorithmVO
    return new GameListBean({ records: found?.filter((entry) => entry !== null) ?? null })
  }

  async getMerchantCountList(tagSlug: string, gameIds: unknown[]): Promise<HomeMerchantsBean[]> {
    const data = { ...(tagSlug && { tagSlug }), ...(gameIds.length && { gameIds }) }
    const merchants = rowsOf(
      HomeMerchantsBean,
      await callApi('/api/web/game/getGameCountByMerchantIds', { data }),
    )
    // A missing count is treated as 0, so of the counts 3, 0 and `null` only the merchant with 3
    // remains.
    return merchants.filter(({ gameCount }) => (gameCount ?? 0) > 0)
  }

  async getMerchantList() {
    return rowsOf(HomeMerchantsBean, await callApi('/api/web/game/merchantList'))
  }

  async getListTabMenu() {
    return rowsOf(
      HomeTabMenuBean,
      await callApi('/api/web/game/listTabMenu', { queryParameters: { type: '1' } }),
    )
  }

  async getOperatingPositionConfigList() {
    const path = '/api/web/operatingPositionConfig/getOperatingPositionConfigList'
    return rowsOf(OperationConfig, await callApi(path, {}, []))
  }

  /** The lobby's sections for a player. Guests have the id "0". */
  async getGameRecommendationsAlgorithm(playerId: string): Promise<LobbyBean> {
    // A guest's id isn't sent: "0" gives the body `{}`, while "42" gives `{"playerId":"42"}`.
    const lobby = LobbyBean.fromJson(
      await callApi('/api/web/game/getGameRecommendationsAlgorithm', {
        data: playerId === '0' ? {} : { playerId },
      }),
    )
    // `??=` replaces only `null` or `undefined`, so sections that the server sent are kept.
    lobby.fixed ??= []
    return lobby
  }

  async getGameRecentPage() {
    return rowsOf(HomeGameBean, await callApi('/api/web/game/getGameRecentPage', { data: {} }))
  }

  async getBannerList() {
    return rowsOf(
      TopBannerBean,
      await callApi(ApiUrls.activityBannerList, { queryParameters: { scene: 1 } }, []),
    )
  }

  async getHomePopupList() {
    return rowsOf(HomePopupBean, await callApi('/api/web/activityBanner/popupList', {}, []))
  }

  async homePopupClickAd(id: Id) {
    // The answer isn't used: `true` means only that the call didn't fail. A failure rejects the
    // promise instead.
    await callApi('/api/web/activityBanner/clickAD', { queryParameters: { id } }, true)
    return true
  }

  async getMarqueeList() {
    return rowsOf(MarqueeBean, await callApi('/api/web/messageHorse/list', {}, []))
  }

  async unReadCount() {
    return UnReadCount.fromJson(await callApi('/api/web/notice/unReadCount', {}, {}))
  }

  async getJackpotTotalAmount(areaCurrency: string) {
    return JackpotTotalBean.fromJson(
      await callApi('/api/web/activity/jackpot/getJackpotTotalAmount', { data: { areaCurrency } }),
    )
  }

  /**
   * The caller picks the list through `path`, and each list is asked for with the same body. The
   * rows are in `records` of the answer, not in the answer itself as for the other calls of
   * `rowsOf` here.
   */
  async getBetsCards(path: string) {
    return rowsOf(MyBetsBean, (await callApi(path, { data: { size: 10, gameType: '1' } })).records)
  }
}
