import { KxSharedPrefsUtil, sealed } from '@/kernel/preferences'
import { integer, list, text } from '@/kernel/record'
import { dataFrom, callApi, handleRefusal } from '@/network/call_api'
import { Method } from '@/network/http_client'
import { HttpService } from '@/network/http_service'
import { session } from '@/session/session'
import { BlackListEntity, PrivacyEntity, SessionsEntity } from './account_entities'
import { BetsEntity } from './bets_entity'
import { PersonalCenterEntity } from './personal_center_entity'

const SIZE = 20

/**
 * Sends a request that needs a logged-in player, and returns the response's data. Opens the login page for guests.
 */
async function callAsPlayer(method: Method, path: string, data?: object, orElse?: unknown) {
  const answer = await HttpService.to.httpClient.request(method, path, { data })
  if (answer.code !== 0) throw handleRefusal(answer, { needLogin: true })
  return dataFrom(answer, orElse)
}

export type PrivacySwitches = Partial<
  Record<'hideStatus' | 'hideStatistics' | 'rainStatus' | 'emailMarketingStatus' | 'hideGames', number>
>

export class PersonalCenterRepository {
  /**
   * A player's profile. The profile of the logged-in player is also stored, so that the page can show it at once next
   * time.
   */
  static async fetchPersonalCenter(isSelf: boolean, playerId: number) {
    const { token } = session.user
    const data = await callApi('/api/web/player/info', { data: { isSelf, playerId } })
    const profile = PersonalCenterEntity.fromJson(data)
    if (isSelf && token === session.user.token)
      await KxSharedPrefsUtil.setJson(sealed('personal_center_data'), data)
    return profile
  }

  /** A player's favourites and most played games. */
  static async fetchGameInfoCenter(isSelf: boolean, playerId: number) {
    const data = await callAsPlayer(Method.post, '/api/web/player/infoGames', { isSelf, playerId })
    return PersonalCenterEntity.fromJson(data)
  }

  static async getHeaders() {
    const data = await callAsPlayer(Method.get, '/api/web/player/getHeadImgList')
    return {
      headImgList: list(text)(data.headImgList, 'headImgList') ?? [],
      /** The profile picture that the player uses now. */
      headImg: text(data.headImg, 'headImg') ?? '',
    }
  }

  static async updateHeaderImg(headImg: string) {
    await callAsPlayer(Method.post, '/api/web/player/updateHeadImg', { headImg }, null)
  }

  /** The player's bets. `gameType` is 1 for casino, 2 for sports. Times are texts like "2026-03-31 14:07:09". */
  static async fetchBets(betEndTime: string, betStartTime: string, page: number, gameType: number) {
    return BetsEntity.fromJson(
      await callApi('/api/web/card/selectPlayerCardsById', {
        data: { current: page, size: SIZE, gameType, betEndTime, betStartTime },
      }),
    )
  }

  /** The bet that a chat message refers to. */
  static async selectPlayerCards(betType: string, orderNo: string) {
    if (!orderNo) return new BetsEntity()
    return BetsEntity.fromJson(
      await callApi('/api/web/card/selectPlayerCards', { data: { betType, orderNo } }),
    )
  }

  static async blackUsers(page: number, playerId: number) {
    return BlackListEntity.fromJson(
      await callApi('/api/web/chatChannel/ignore/findPage', {
        data: { current: page, playerId, size: SIZE },
      }),
    )
  }

  static async deleteBlackUser(targetUsername: string) {
    await callApi('/api/web/chatChannel/unignore', { data: { targetUsername } }, null)
  }

  /** How many more seconds a player is muted in a channel. */
  static async playerMuteEndTime(channelId: number, username: string): Promise<number> {
    const data = { username, channelId }
    return integer(await callApi('/api/web/chatChannel/playerMuteRemainTime', { data }), 'data')!
  }

  /** The player's sessions. `loginStatus` is 0 for all, 1 for active and 2 for ended ones. */
  static async sessions(page: number, loginStatus: number) {
    return SessionsEntity.fromJson(
      await callApi('/api/web/session/list', {
        data: { current: page, size: 10, loginStatus: loginStatus > 0 ? loginStatus : undefined },
      }),
    )
  }

  static async removeSessions(token: string) {
    await callAsPlayer(Method.post, '/api/web/session/delete', { token }, null)
  }

  static async privacy() {
    return PrivacyEntity.fromJson(await callAsPlayer(Method.get, '/api/web/player/getPrivacyStatus'))
  }

  static async updatePrivacy(switches: PrivacySwitches) {
    const { hideStatus, hideStatistics, rainStatus, emailMarketingStatus, hideGames } = switches
    const data = { hideStatus, hideStatistics, rainStatus, emailMarketingStatus, hideGames }
    await callApi('/api/web/player/updatePrivacyStatus', { data }, null)
  }
}
