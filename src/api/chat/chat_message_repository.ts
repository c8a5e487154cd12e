import { HomeChatTabBean } from '@/api/home/small_home_beans'
import { HomeRepository } from '@/api/home/home_repository'
import { GameListBean } from '@/api/lobby/home_game_bean'
import { sane } from '@/common/texts/sane_text'
import { integer, list, number, text, textForm } from '@/kernel/record'
import { callApi, rowsOf } from '@/network/call_api'
import { HttpService } from '@/network/http_service'
import { NotSuccessException } from '@/network/response'
import { ChannelListRecords, ChannelRecordsBean } from './channel_beans'
import { ChatManagerBean, MoneyRainConfigEntity, StrategyBean, TranslateBean } from './chat_beans'
import { readHistory } from './read_message'

const PATH = '/api/web/chatChannel'
const GAME_PAGE = '/api/web/game/getGameInfoPage'
const FIRST_PAGE = { current: '1', size: '20' }
const HISTORY = 100

export interface Rain {
  currency: string
  /** The amount, as a decimal text. */
  money: string
  peopleTotal: number
  playerId: string
  roomId: number
}

const rainFields = ({ peopleTotal, currency, roomId, money, playerId }: Rain, emailCode?: string) => ({
  peopleTotal,
  currency,
  roomId,
  emailCode,
  money,
  playerId,
})

/** Sends a request, and throws unless the response has code 0 and the message "success". */
async function callStrictly(operation: string, data: unknown) {
  const answer = await HttpService.to.httpClient.post(`${PATH}/${operation}`, { data })
  if (answer.code !== 0 || answer.message !== 'success') throw NotSuccessException.fromRespData(answer)
  return answer.data.data ?? null
}

const ask = (operation: string, data?: unknown, orElse?: unknown) =>
  callApi(`${PATH}/${operation}`, { data }, orElse)

function notNull<T>(value: T | null): T {
  if (value === null) throw new TypeError('"data" is missing')
  return value
}

/** The server calls of the chat. If the server refuses, they throw its error message. */
export class ChatMessageRepository {
  /** The latest messages of a room, the newest first. */
  static async getLastMessageList(channelId: number) {
    return readHistory(await ask('lastMessageList', { channelId, pageSize: HISTORY }))
  }

  static async sendTextMessage(message: string, roomId: number, playerId: number, tid: number) {
    await ask('sendTextMessage', { message, roomId, playerId, tid }, null)
  }

  static async getOnlineCount(channelId: number) {
    return notNull(number(await ask('onlineCount', { channelId }), 'data'))
  }

  /** The names of the players who are active in a room. */
  static async fetchActivePlayerList(channelId: number) {
    return notNull(list(sane(textForm))(await ask('active-player', { channelId }), 'data'))
  }

  static async getStrategyStatus() {
    return rowsOf(StrategyBean, await ask('strategyStatus'))
  }

  static async channelGlobal() {
    return ChannelListRecords.fromJson(await ask('global'))
  }

  static async subscribeChannelList() {
    return ChannelRecordsBean.fromJson(await ask('subscribe/list', FIRST_PAGE))
  }

  /** Loads the chat channels that have a tag. `tagId` 0 loads the channels of all tags. */
  static async chatChannelList(tid: string, tagId: number) {
    return ChannelRecordsBean.fromJson(await ask('list', { ...FIRST_PAGE, tid, tagId: tagId || undefined }))
  }

  static async chatChannelListSearch(
    tid: string,
    search: string,
    {
      channelId = null,
      gameName = null,
      tagId = null,
    }: { channelId?: string | null; gameName?: string | null; tagId?: number | null } = {},
  ) {
    return ChannelRecordsBean.fromJson(
      await ask('list', { ...FIRST_PAGE, tid, search, gameName, channelId, tagId }),
    )
  }

  static async subscribeChannel(channelId: number) {
    await ask('subscribe', { channelId }, null)
  }

  static async unsubscribeChannel(channelId: number) {
    await ask('unsubscribe', { channelId }, null)
  }

  static async getListTabMenu(tid: number) {
    return rowsOf(HomeChatTabBean, await ask('tabSlug', { tid }))
  }

  /** Creates a chat channel and returns its id. */
  static async createChatChannel(name: string, gameId: number, tagId: number) {
    const data = { tid: '10', name, areaCode: null, gameId, tagId }
    return notNull(integer(await ask('create', data), 'data'))
  }

  static async getRemainChannelCount() {
    return notNull(integer(await ask('getRemainChannelCount'), 'data'))
  }

  static getListTabForCreate = () => new HomeRepository().getListTabMenu()

  static async getTagSlugByGameIds(baseIds: string[]) {
    const slugs = await callApi('/api/web/game/getTagSlugByGameIds', { data: { baseIds } })
    return notNull(list(textForm)(slugs, 'data'))
  }

  static async getGameInfoByMerchantId(gameMerchantIds: string[], tagSlugs: string[]) {
    const data = {
      current: 1,
      size: 20,
      tagType: 1,
      type: 1,
      ...(gameMerchantIds.length && { gameMerchantIds }),
      ...(tagSlugs.length && { tagSlugs }),
    }
    return GameListBean.fromJson(await callApi(GAME_PAGE, { data }))
  }

  static async getGameInfoByMerchantIdCreate(tagSlugs: string) {
    return GameListBean.fromJson(await callApi(GAME_PAGE, { data: { tagSlugs, type: 1 } }))
  }

  /** The player's rights as a manager of the chat room. The record is empty if he isn't a manager. */
  static async getChatManager(channelId: number) {
    return ChatManagerBean.fromJson(await ask('manager', { channelId }, {}))
  }

  /**
   * Mutes a player. `timeType` is the duration: 1 for 10 minutes, 2 for 1 hour, 3 to 6 for 1, 3, 7 and 30 days, 7 to
   * 9 for 1, 10 and 100 years.
   */
  static async chatMute(playerId: string, remark: string, channelId: number, timeType: number) {
    await callStrictly('mute', { playerId, remark, timeType, scope: channelId })
  }

  static async chatUnMute(playerId: string, remark: string, channelId: number) {
    await callStrictly('unmute', { playerId, remark, scope: channelId })
  }

  static async checkIgnore(targetUsername: string) {
    return (await ask('isIgnore', { targetUsername }, false)) === true
  }

  static async chatIgnore(targetUsername: string) {
    await ask('ignore', { targetUsername }, null)
  }

  static async chatUnIgnore(targetUsername: string) {
    await callStrictly('unignore', { targetUsername })
  }

  static async translateLanguage(said: string, targetLanguage: string) {
    return text(await callStrictly('translate', { text: said, targetLanguage }), 'data') ?? ''
  }

  static async getTranslateLanguageList() {
    return rowsOf(TranslateBean, await ask('translate/language'))
  }

  static async setTranslateLanguage(language: string) {
    await callStrictly('translate/setLanguage', { language })
  }

  /** The rules for a "money rain": money that a player gives away to others in the chat. */
  static async getMoneyRainConfig() {
    return MoneyRainConfigEntity.fromJson(await ask('rain-config', {}))
  }

  static async sendMoneyRainCheck(rain: Rain) {
    await ask('rainCheck', rainFields(rain), null)
  }

  static async sendMoneyRain(
    rain: Rain,
    { emailCode, mobileCode }: { emailCode?: string; mobileCode?: string } = {},
  ) {
    // The field is called `emailCode` even if the one-time code was sent by text message.
    await ask('rain', rainFields(rain, mobileCode ?? emailCode), null)
  }

  static async sendRedMoneyEmail(account: string) {
    await ask('sendRedRainEmail', { account }, null)
  }
}
