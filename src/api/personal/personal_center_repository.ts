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

/** The answer's "data", for what needs a player: a guest is sent to log in. */
async function own(method: Method, path: string, data?: object, orElse?: unknown) {
  const answer = await HttpService.to.httpClient.request(method, path, { data })
  if (answer.code !== 0) throw handleRefusal(answer, { needLogin: true })
  return dataFrom(answer, orElse)
}

export type PrivacySwitches = Partial<
  Record<'hideStatus' | 'hideStatistics' | 'rainStatus' | 'emailMarketingStatus' | 'hideGames', number>
>

export class PersonalCenterRepository {
  // Profiles

  /** Who the player is. The own profile is kept, to be shown at once the next time. */
  static async fetchPersonalCenter(isSelf: boolean, playerId: number) {
    const { token } = session.user
    const data = await callApi('/api/web/player/info', { data: { isSelf, playerId } })
    const profile = PersonalCenterEntity.fromJson(data)
    if (isSelf && token === session.user.token)
      await KxSharedPrefsUtil.setJson(sealed('personal_center_data'), data)
    return profile
  }

  /** What the player plays. */
  static async fetchGameInfoCenter(isSelf: boolean, playerId: number) {
    const data = await own(Method.post, '/api/web/player/infoGames', { isSelf, playerId })
    return PersonalCenterEntity.fromJson(data)
  }

  static async getHeaders() {
    const data = await own(Method.get, '/api/web/player/getHeadImgList')
    return {
      headImgList: list(text)(data.headImgList, 'headImgList') ?? [],
      /** The current one. */
      headImg: text(data.headImg, 'headImg') ?? '',
    }
  }

  static async updateHeaderImg(headImg: string) {
    await own(Method.post, '/api/web/player/updateHeadImg', { headImg }, null)
  }

  // Bets

  /** Game type 1 casino, 2 sports; times "yyyy-MM-dd HH:mm:ss". */
  static async fetchBets(betEndTime: string, betStartTime: string, page: number, gameType: number) {
    return BetsEntity.fromJson(
      await callApi('/api/web/card/selectPlayerCardsById', {
        data: { current: page, size: SIZE, gameType, betEndTime, betStartTime },
      }),
    )
  }

  /** The bet behind a bet message. */
  static async selectPlayerCards(betType: string, orderNo: string) {
    if (!orderNo) return new BetsEntity()
    return BetsEntity.fromJson(
      await callApi('/api/web/card/selectPlayerCards', { data: { betType, orderNo } }),
    )
  }

  // Chat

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

  /** How long the player stays muted in a channel. */
  static async playerMuteEndTime(channelId: number, username: string): Promise<number> {
    const data = { username, channelId }
    return integer(await callApi('/api/web/chatChannel/playerMuteRemainTime', { data }), 'data')!
  }

  // Sessions and privacy

  /** Status 0 means all, 1 active, 2 ended. */
  static async sessions(page: number, loginStatus: number) {
    return SessionsEntity.fromJson(
      await callApi('/api/web/session/list', {
        data: { current: page, size: 10, loginStatus: loginStatus > 0 ? loginStatus : undefined },
      }),
    )
  }

  static async removeSessions(token: string) {
    await own(Method.post, '/api/web/session/delete', { token }, null)
  }

  static async privacy() {
    return PrivacyEntity.fromJson(await own(Method.get, '/api/web/player/getPrivacyStatus'))
  }

  static async updatePrivacy(switches: PrivacySwitches) {
    const { hideStatus, hideStatistics, rainStatus, emailMarketingStatus, hideGames } = switches
    const data = { hideStatus, hideStatistics, rainStatus, emailMarketingStatus, hideGames }
    await callApi('/api/web/player/updatePrivacyStatus', { data }, null)
  }
}
