import { ChannelRecordsBean } from '@/api/chat/channel_beans'
import { ChatMessageRepository } from '@/api/chat/chat_message_repository'
import { HomeChatTabBean, NameList } from '@/api/home/small_home_beans'
import { Controller } from '@/kernel/controller'
import { latest } from '@/kernel/requests'
import { kxErrorMessage } from '@/network/response'
import { Application } from '@/session/application'
import { session } from '@/session/session'
import type { ChatController } from '../chat_controller'
import { whyNoSearch } from './search_terms'

const LOBBY = new HomeChatTabBean({
  id: 0,
  nameList: ['en', 'zh'].map((language) => new NameList({ language, name: 'Lobby' })),
  slug: 'Lobby',
  isVideoType: false,
})
const TYPING = 1000

/** The channels that can be found: by category, or by a word. */
export class ChannelDiscovery extends Controller {
  private readonly _newestList = latest()
  private readonly _newestGames = latest()
  private _searchTimer = () => {}

  constructor(private readonly _chat: ChatController) {
    super()
  }

  private get _state() {
    return this._chat.state
  }

  // Categories and their games

  async getListTabMenu() {
    const state = this._state
    state.chatTabs = [LOBBY, ...(await ChatMessageRepository.getListTabMenu(session.user.tid))]
    state.chatTabNames = this.extractEnglishNameList(state.chatTabs)
    state.selectedSlug = 'Lobby'
    await this.getGameInfoByMerchantId([state.selectedSlug])
  }

  /** The names in the player's language; empty where there is none. */
  extractEnglishNameList = (tabs: HomeChatTabBean[]) =>
    tabs.map(
      ({ nameList }) => nameList?.find(({ language }) => language === Application.languageCode())?.name ?? '',
    )

  async getGameInfoByMerchantId(tagSlugs: string[]) {
    const state = this._state
    if (!state.chatTabs.length) return
    await this._newestGames(ChatMessageRepository.getGameInfoByMerchantId([], tagSlugs), (games) => {
      state.gameListBean = games
      state.tabGames = games.records ?? []
    })
  }

  // Channels

  async channelGlobal() {
    this._state.globalChannel = await ChatMessageRepository.channelGlobal()
  }

  /** Tag 0 means all. */
  async chatChannelList(tagId: number) {
    const list = ChatMessageRepository.chatChannelList(String(session.user.tid), tagId)
    await this._newestList(list, ({ records }) => {
      const { globalChannel, channelName } = this._state
      const found = (records ?? []).filter(({ type }) => type !== 2)
      const channels = tagId === 0 ? [globalChannel, ...found] : found
      const current = channels.find(({ name }) => name === channelName)
      for (const channel of channels) channel.isCurrent = channel === current
      this._state.channelListBean = new ChannelRecordsBean({ records: channels })
    })
  }

  async chatChannelListSearch(search: string, tagId: number) {
    const list = ChatMessageRepository.chatChannelListSearch(String(session.user.tid), search, { tagId })
    await this._newestList(list, (page) => (this._state.channelListBean = page))
  }

  // Searching by a word

  private _say(message: string) {
    Object.assign(this._state, { showSearchMessage: true, searchMessage: message })
  }

  /** Searches once the player has stopped typing. */
  onSearchChanged(text: string) {
    this._state.searchEmpty = text === ''
    this._searchTimer()
    this._searchTimer = this.after(TYPING, () => {
      if (text === '') this._say('Search requires at least 1 characters')
      else void this.searchGameByKeyWord(text)
    })
  }

  async searchGameByKeyWord(term: string) {
    const state = this._state
    const reason = whyNoSearch(term)
    if (reason) return this._say(reason)
    Object.assign(state, { searching: true, showSearchMessage: false })
    const isWanted = () => state.searchController.text === term
    try {
      const found = await ChatMessageRepository.chatChannelListSearch(String(session.user.tid), term, {
        channelId: term,
        gameName: term,
      })
      if (!isWanted()) return
      this._newestList.drop()
      Object.assign(state, { channelListBean: found, searchDone: true })
      if (!found.records?.length) this._say(`No Search Result by ${term}`)
    } catch (error) {
      if (isWanted()) this._say(kxErrorMessage(error))
    } finally {
      state.searching = false
    }
  }
}
