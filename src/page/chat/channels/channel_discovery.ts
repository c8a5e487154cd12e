/*
 * Loads the lists of chat channels that the player can browse by category or search by word. Both
 * ways go through one loader, which keeps only the newest answer, remembers how to repeat the
 * load, and tracks whether it is busy or has failed. The view state is derived from these flags
 * and the list in the chat controller's state. Typing starts a search after a pause, and the
 * answer counts only if the search field still holds the same text.
 */
import { assign } from '@/kernel/assign'
import { type ChannelListRecords, ChannelRecordsBean } from '@/api/chat/channel_beans'
import { ChatMessageRepository } from '@/api/chat/chat_message_repository'
import { HomeChatTabBean, NameList } from '@/api/home/small_home_beans'
import { wordsIn } from '@/common/inputs/form_filters'
import { ViewState } from '@/common/status/view_state'
import { Controller } from '@/kernel/controller'
import { reportError } from '@/kernel/logger'
import { latest, shared } from '@/kernel/requests'
import { session } from '@/session/session'
import type { ChatController } from '../chat_controller'
import { type ChannelTag, tagOfTab, tagsOf } from './channel_tags'

/**
 * The id 0 is also the number that `chatChannelList()` takes for all categories, and the slug is
 * what marks a tag as the lobby.
 */
const LOBBY = new HomeChatTabBean({
  id: 0,
  nameList: ['en', 'zh'].map((language) => new NameList({ language, name: 'Lobby' })),
  slug: 'Lobby',
  isVideoType: false,
})
const TYPING = 1000

/** Finds chat channels by category, or by a search word. */
export class ChannelDiscovery extends Controller {
  private readonly _newestList = latest()
  private readonly _newestGames = latest()
  /**
   * Cancels the waiting search. Does nothing at first, so that it can be called before the player
   * has typed.
   */
  private _searchTimer = () => {}
  /**
   * The arrow function matters: `chatChannelList` is a later field and isn't set yet when this one
   * is.
   */
  private _reload = () => this.chatChannelList(0)
  private _isLoading = false
  private _hasFailed = false

  /** The categories of all channels that the last search has found, even while the list shows only one category. */
  foundTags: ChannelTag[] = []

  constructor(private readonly _chat: ChatController) {
    super()
  }

  private get _state() {
    return this._chat.state
  }

  async getListTabMenu() {
    const state = this._state
    state.chatTabs = await ChatMessageRepository.getListTabMenu(session.user.tid)
    state.selectedSlug = 'Lobby'
    await this.getGameInfoByMerchantId([state.selectedSlug])
  }

  /** The categories of channels. The lobby is there from the start, so that the list below doesn't move later. */
  get tags() {
    return [LOBBY, ...this._state.chatTabs].map(tagOfTab)
  }

  async getGameInfoByMerchantId(tagSlugs: string[]) {
    const state = this._state
    // The tabs must have been loaded before. Without any, no games are requested.
    if (!state.chatTabs.length) return
    await this._newestGames(ChatMessageRepository.getGameInfoByMerchantId([], tagSlugs), (games) => {
      state.gameListBean = games
      state.tabGames = games.records ?? []
    })
  }

  channelGlobal = shared(async () => {
    this._state.globalChannel = await ChatMessageRepository.channelGlobal()
  })

  get viewState() {
    const { records } = this._state.channelListBean
    // Loading comes first, so a retry shows as busy although the failure is only cleared by the
    // next answer.
    if (this._isLoading) return ViewState.busy
    if (this._hasFailed) return ViewState.error
    return records?.length ? ViewState.idle : ViewState.empty
  }

  /**
   * Looks up `_reload` at the time of the call, and so repeats the latest load rather than the
   * first.
   */
  retry = () => this._reload()

  /** Loads the list of channels. `use` is called with the channels, and returns `false` if they are outdated. */
  private async _fill(
    load: () => Promise<ChannelListRecords[]>,
    use: (channels: ChannelListRecords[]) => boolean | void = () => {},
  ) {
    // Stored before the request starts, so that a load that fails can be repeated. This is why
    // `load` is a function and not a promise.
    this._reload = () => this._fill(load, use)
    this._isLoading = true
    let isNewest = true
    try {
      isNewest = await this._newestList(load(), (channels) => {
        this._hasFailed = false
        // Only an explicit `false` rejects the channels; a `use` that returns nothing accepts
        // them. A rejected answer leaves the old list in place.
        if (use(channels) === false) return
        this._state.channelListBean = new ChannelRecordsBean({ records: channels })
      })
    } catch (error) {
      reportError(error)
      this._hasFailed = true
    } finally {
      // An overtaken load must not end the busy state of the newer one.
      if (isNewest) this._isLoading = false
    }
  }

  /** Loads the channels of a category; 0 stands for all categories. */
  chatChannelList = (tagId: number) =>
    this._fill(async () => {
      // The global channel is requested only for all categories. Its failure is caught separately,
      // so the other channels still appear.
      const [{ records }] = await Promise.all([
        ChatMessageRepository.chatChannelList(String(session.user.tid), tagId),
        tagId === 0 && this.channelGlobal().catch(reportError),
      ])
      const { globalChannel } = this._state
      const found = (records ?? []).filter(({ type }) => type !== 2)
      // Puts the global channel first, but only once it has an id.
      const channels = tagId === 0 && globalChannel.id !== null ? [globalChannel, ...found] : found
      // Set to true or false on every load, because the global channel is one object in the state
      // and could carry an old mark.
      for (const channel of channels) channel.isCurrent = channel.id === this._chat.channelId
      return channels
    })

  private async _search(
    search: string,
    within: Parameters<typeof ChatMessageRepository.chatChannelListSearch>[2],
  ) {
    const tid = String(session.user.tid)
    return (await ChatMessageRepository.chatChannelListSearch(tid, search, within)).records ?? []
  }

  chatChannelListSearch = (search: string, tagId: number) =>
    this._fill(() => this._search(wordsIn(search), { tagId }))

  private _showMessage(message: string) {
    assign(this._state, { showSearchMessage: true, searchMessage: message })
  }

  /** Searches once the player has stopped typing. */
  onSearchChanged(text: string) {
    this._state.searchEmpty = text === ''
    // Each change restarts the wait, so only the last text is searched.
    this._searchTimer()
    this._searchTimer = this.after(TYPING, () => {
      if (text === '') this._showMessage('Search requires at least 1 characters')
      else void this.searchGameByKeyWord(text)
    })
  }

  async searchGameByKeyWord(term: string) {
    // A search that starts directly replaces the waiting one, which would otherwise send a second
    // request.
    this._searchTimer()
    const state = this._state
    const words = wordsIn(term)
    if (!words)
      return this._showMessage(
        term
          ? 'Search terms cannot be empty or consist of only spaces'
          : 'Search terms need to be larger than 3 bytes',
      )
    state.showSearchMessage = false
    await this._fill(
      () => this._search(words, { channelId: words, gameName: words }),
      (channels) => {
        // Compares with the raw term, not the trimmed words. If "turma" has become "turma d" in
        // the meantime, the list, the tags and `searchDone` stay untouched.
        if (state.searchController.text !== term) return false
        state.searchDone = true
        // Kept apart from the list, which a later choice of category replaces.
        this.foundTags = tagsOf(channels)
        if (!channels.length) this._showMessage(`No Search Result by ${words}`)
      },
    )
  }

  /** Clears the search, so that the page shows the channels by category again. */
  clearSearch() {
    // Stops a waiting search from starting after the reset. One already on its way is rejected
    // when it arrives, as its term no longer matches the empty field.
    this._searchTimer()
    this._state.searchController.clear()
    assign(this._state, { searchEmpty: true, searchDone: false })
  }
}
