import { assign } from '@/kernel/assign'
import { ChatMessageRepository } from '@/api/chat/chat_message_repository'
import { SlugIdBean } from '@/api/home/small_home_beans'
import type { HomeGameBean } from '@/api/lobby/home_game_bean'
import { wordsIn } from '@/common/inputs/form_filters'
import { KxToastWidget } from '@/common/toasts/kx_toast_widget'
import { reportError } from '@/kernel/logger'
import { latest } from '@/kernel/requests'
import { attempt } from '@/network/attempt'
import { session } from '@/session/session'
import type { ChatController } from '../chat_controller'
import type { RoomPick } from '../room/stored_room'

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
    // The server names a tab in every language.
    state.createCategories = state.createTabMenus
      .filter(({ lobbyShow, name }) => lobbyShow === 1 && name)
      .map(({ id, baseId, slug, name }) => new SlugIdBean(name, slug ?? '', id ?? baseId ?? -1))
    this.getGameInfoByMerchantIdCreate(state.selectedSlug).catch(reportError)
    state.selectedCategories = [...state.createCategories]
    state.selectedSlug = state.createCategories[0]?.slug ?? state.selectedSlug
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

  /** The chosen category stays chosen if the game is in it. */
  updateCombinedDataList() {
    const { state } = this._chat
    const before = state.selectedCategories
    const found = state.clickSlugList.flatMap(
      (wanted) => state.createCategories.find(({ slug }) => slug === wanted) ?? [],
    )
    state.selectedCategories = found.length ? found : [...state.createCategories]
    const isOther = state.selectedCategories.some(({ slug }, i) => before[i] && before[i].slug !== slug)
    if (isOther) KxToastWidget.showPrompt('chat_category_modified')
  }

  /** An empty form, with what the player can choose from. */
  async open() {
    const { state } = this._chat
    state.createNameController.clear()
    assign(state, { pickedGameName: '', selectedCategorySlug: '' })
    await Promise.all([this.getListTabForCreate(), this.getRemainChannelCount()])
  }

  pickGame({ baseId, gameName }: HomeGameBean) {
    this._newestGames.drop()
    this._chat.gameLoading = false
    assign(this._chat.state, { pickedGameName: gameName ?? '', selectedGameId: baseId ?? 0 })
    void this.getTagSlugByGameIds(String(baseId ?? 0))
  }

  /** What the form still needs is not there. */
  get isIncomplete() {
    const { remainChannelCount, pickedGameName, createNameController, selectedCategory } = this._chat.state
    return (
      remainChannelCount <= 0 || !pickedGameName || !wordsIn(createNameController.text) || !selectedCategory
    )
  }

  /** Makes a channel; `made` hears where it is. */
  createChatChannel(name: string, gameId: number, tagId: number, made: (room: RoomPick) => void) {
    let channelId: number | null | undefined
    return attempt({
      key: `create the channel ${name}`,
      send: async () => (channelId = await ChatMessageRepository.createChatChannel(name, gameId, tagId)),
      isDone: async () => !!(channelId = await this._ownOfName(name)),
      onDone() {
        KxToastWidget.showSuccess('chat_create_channel_success')
        made({ name, onlineCount: 1, channelId: channelId! })
      },
    })
  }

  private async _ownOfName(wanted: string) {
    const { id: player, tid } = session.user
    const { records } = await ChatMessageRepository.chatChannelListSearch(String(tid), wanted)
    return records?.find(({ name, playerId }) => name === wanted && String(playerId) === String(player))?.id
  }
}
