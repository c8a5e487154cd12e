import { writeJson } from '@/kernel/json'
import { navigator } from '@/kernel/navigator'
import { KxSharedPrefsUtil } from '@/kernel/preferences'
import { integer, list, text } from '@/kernel/record'
import { dataOf, refusal } from '@/network/data_of'
import { Method } from '@/network/http_client'
import { HttpService } from '@/network/http_service'
import { NotSuccessException } from '@/network/response'
import { session } from '@/session/session'
import { BlackListEntity, PrivacyEntity, SessionsEntity } from './account_entities'
import { BetsEntity } from './bets_entity'
import { PersonalCenterEntity } from './personal_center_entity'

const SIZE = 20

/** Gives `null` once a player whose session has ended was sent to log in. */
async function orLogin<T>(call: Promise<T>): Promise<T | null> {
  const { token } = session.user
  try {
    return await call
  } catch (error) {
    if (!(error instanceof NotSuccessException) || error.code !== 401) throw error
    if (session.user.token === token) navigator.toNamed('/login')
    return null
  }
}

export type PrivacySwitches = Partial<
  Record<'hideStatus' | 'hideStatistics' | 'rainStatus' | 'emailMarketingStatus' | 'hideGames', number>
>

export class PersonalCenterRepository {
  // Profiles

  /** Who the player is. The own profile is kept, to be shown at once the next time. */
  static async fetchPersonalCenter(isSelf: boolean, playerId: number) {
    const { token } = session.user
    const data = await dataOf('/api/web/player/info', { data: { isSelf, playerId } })
    const profile = PersonalCenterEntity.fromJson(data)
    if (isSelf && token === session.user.token)
      await KxSharedPrefsUtil.setString('personal_center_data', writeJson(data))
    return profile
  }

  /** What the player plays. */
  static async fetchGameInfoCenter(isSelf: boolean, playerId: number) {
    const data = await orLogin(dataOf('/api/web/player/infoGames', { data: { isSelf, playerId } }))
    return data && PersonalCenterEntity.fromJson(data)
  }

  static async getHeaders() {
    const data = await orLogin(dataOf('/api/web/player/getHeadImgList', { method: Method.get }))
    return (
      data && {
        headImgList: list(text)(data.headImgList, 'headImgList') ?? [],
        /** The current one. */
        headImg: text(data.headImg, 'headImg') ?? '',
      }
    )
  }

  /** Whether it was taken, and the player not sent to log in. */
  static async updateHeaderImg(headImg: string) {
    const data = await orLogin(dataOf('/api/web/player/updateHeadImg', { data: { headImg } }, true))
    return data !== null
  }

  // Bets

  /** Game type 1 casino, 2 sports; times "yyyy-MM-dd HH:mm:ss". */
  static async fetchBets(betEndTime: string, betStartTime: string, page: number, gameType: number) {
    return BetsEntity.fromJson(
      await dataOf('/api/web/card/selectPlayerCardsById', {
        data: { current: page, size: SIZE, gameType, betEndTime, betStartTime },
      }),
    )
  }

  /** The bet behind a bet message. */
  static async selectPlayerCards(betType: string, orderNo: string) {
    if (!orderNo) return new BetsEntity()
    return BetsEntity.fromJson(
      await dataOf('/api/web/card/selectPlayerCards', { data: { betType, orderNo } }),
    )
  }

  // Chat

  static async blackUsers(page: number, playerId: number) {
    return BlackListEntity.fromJson(
      await dataOf('/api/web/chatChannel/ignore/findPage', {
        data: { current: page, playerId, size: SIZE },
      }),
    )
  }

  static async deleteBlackUser(targetUsername: string) {
    await dataOf('/api/web/chatChannel/unignore', { data: { targetUsername } }, null)
  }

  /** How long the player stays muted in a channel. */
  static async playerMuteEndTime(channelId: number, username: string): Promise<number> {
    const data = { username, channelId }
    return integer(await dataOf('/api/web/chatChannel/playerMuteRemainTime', { data }), 'data')!
  }

  // Sessions and privacy

  /** Status 0 means all, 1 active, 2 ended. */
  static async sessions(page: number, loginStatus: number) {
    return SessionsEntity.fromJson(
      await dataOf('/api/web/session/list', {
        data: { current: page, size: 10, loginStatus: loginStatus > 0 ? loginStatus : undefined },
      }),
    )
  }

  static async removeSessions(token: string) {
    const answer = await HttpService.to.httpClient.post('/api/web/session/delete', { data: { token } })
    if (answer.code !== 0) throw refusal(answer, { needLogin: true })
  }

  static async privacy() {
    const answer = await HttpService.to.httpClient.get('/api/web/player/getPrivacyStatus')
    if (answer.code !== 0 || !answer.data.data) throw refusal(answer, { needLogin: true })
    return PrivacyEntity.fromJson(answer.data.data)
  }

  static async updatePrivacy(switches: PrivacySwitches) {
    const { hideStatus, hideStatistics, rainStatus, emailMarketingStatus, hideGames } = switches
    const data = { hideStatus, hideStatistics, rainStatus, emailMarketingStatus, hideGames }
    await dataOf('/api/web/player/updatePrivacyStatus', { data }, null)
  }
}
