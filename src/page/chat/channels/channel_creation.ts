import { ChatMessageRepository } from '@/api/chat/chat_message_repository'
import { SlugIdBean } from '@/api/home/small_home_beans'
import { KxToastWidget } from '@/common/toasts/kx_toast_widget'
import { reportError } from '@/kernel/logger'
import { latest } from '@/kernel/requests'
import type { ChatController } from '../chat_controller'
import { updateStoredChannelInfo } from '../room/stored_room'

/** The form for a new channel. */
export class ChannelCreation {
  private readonly _newestGames = latest()
  private readonly _newestSlugs = latest()

  constructor(private readonly _chat: ChatController) {}

  async getRemainChannelCount() {
    this._chat.state.remainChannelCount = await ChatMessageRepository.getRemainChannelCount()
  }

  async getListTabForCreate() {
    const { state } = this._chat
    state.createTabMenus = await ChatMessageRepository.getListTabForCreate()
    state.createCategories = state.createTabMenus
      .filter(({ lobbyShow }) => lobbyShow === 1)
      .flatMap(({ id, baseId, slug, nameList }) =>
        (nameList ?? []).map(({ name }) => new SlugIdBean(name ?? '', slug ?? '', id ?? baseId ?? -1)),
      )
    this.getGameInfoByMerchantIdCreate(state.selectedSlug).catch(reportError)
    state.selectedCategories = [...state.createCategories]
    const [first] = state.createCategories
    if (first) Object.assign(state, { selectedSlug: first.slug, selectedTagId: first.id })
  }

  async getGameInfoByMerchantIdCreate(tagSlug: string) {
    const { state } = this._chat
    this._chat.gameLoading = true
    const games = ChatMessageRepository.getGameInfoByMerchantIdCreate(tagSlug)
    let isNewest = true
    try {
      isNewest = await this._newestGames(games, (games) => {
        state.gameListBean = games
        state.tabGames = games.records ?? []
        state.selectedGameId = Math.trunc(state.tabGames[0]?.baseId ?? 0)
      })
    } finally {
      if (isNewest) this._chat.gameLoading = false
    }
  }

  /** Offers the categories of a game alone. */
  async getTagSlugByGameIds(gameId: string) {
    try {
      await this._newestSlugs(ChatMessageRepository.getTagSlugByGameIds([gameId]), (slugs) => {
        this._chat.state.clickSlugList = slugs
        this.updateCombinedDataList()
      })
    } catch (error) {
      reportError(error)
    }
  }

  updateCombinedDataList() {
    const { state } = this._chat
    if (!state.clickSlugList.length) return
    const before = state.selectedCategories
    state.selectedCategories = state.clickSlugList.flatMap(
      (wanted) => state.createCategories.find(({ slug }) => slug === wanted) ?? [],
    )
    const isOther = state.selectedCategories.some(({ slug }, i) => before[i] && before[i].slug !== slug)
    if (isOther) KxToastWidget.showPrompt('Channel Category has been modified')
  }

  /**
   * Makes a channel and moves into it. Gives what the page closes with; fails with what the server says when it refuses.
   */
  async createChatChannel(name: string, gameId: number, tagId: number) {
    const channelId = await ChatMessageRepository.createChatChannel(name, gameId, tagId)
    KxToastWidget.showSuccess('创建成功')
    const { state } = this._chat
    state.createNameController.clear()
    state.selectedGameIndex = -1
    const room = { name, onlineCount: 1, channelId }
    updateStoredChannelInfo(room)
    this._chat.callBackArguments(room)
    return room
  }
}
