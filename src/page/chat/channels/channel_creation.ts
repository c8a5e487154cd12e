/*
 * Fills the form for a new chat channel and sends it. Opening the form loads the categories, the
 * games and the number of channels that are left; picking a game then narrows the categories to
 * those of the game. The values live in the state of the chat controller, which other code can
 * read and change too, so answers that come too late must not overwrite what the player has picked
 * since.
 */
import { assign } from '@/kernel/assign'
import { ChatMessageRepository } from '@/api/chat/chat_message_repository'
import { SlugIdBean } from '@/api/home/small_home_beans'
import type { HomeGameBean } from '@/api/lobby/home_game_bean'
import { recordMoment } from '@/common/dates/date_texts'
import { wordsIn } from '@/common/inputs/form_filters'
import { KxToastWidget } from '@/common/toasts/kx_toast_widget'
import { reportError } from '@/kernel/logger'
import { latest } from '@/kernel/requests'
import { isAfter } from '@/kernel/server_time'
import { attempt } from '@/network/attempt'
import { session } from '@/session/session'
import type { ChatController } from '../chat_controller'
import type { RoomPick } from '../room/stored_room'

/** The form for a new chat channel. */
export class ChannelCreation {
  /**
   * Games and categories have separate guards, so a new request for one doesn't outdate a pending
   * request for the other.
   */
  private readonly _newestGames = latest()
  private readonly _newestSlugs = latest()

  constructor(private readonly _chat: ChatController) {}

  async getRemainChannelCount() {
    this._chat.state.remainChannelCount = await ChatMessageRepository.getRemainChannelCount()
  }

  async getListTabForCreate() {
    const { state } = this._chat
    state.createTabMenus = await ChatMessageRepository.getListTabForCreate()
    // Only tabs with a name that are marked for the lobby become categories. The id falls back to
    // `baseId`, and then to -1.
    state.createCategories = state.createTabMenus
      .filter(({ lobbyShow, name }) => lobbyShow === 1 && name)
      .map(({ id, baseId, slug, name }) => new SlugIdBean(name, slug ?? '', id ?? baseId ?? -1))
    // Not awaited: a slow or failed list of games neither holds up the categories nor makes
    // `open()` fail.
    this.getGameInfoByMerchantIdCreate(state.selectedSlug).catch(reportError)
    state.selectedCategories = [...state.createCategories]
    state.selectedSlug = state.createCategories[0]?.slug ?? state.selectedSlug
  }

  async getGameInfoByMerchantIdCreate(tagSlug: string) {
    const { state } = this._chat
    this._chat.gameLoading = true
    const games = ChatMessageRepository.getGameInfoByMerchantIdCreate(tagSlug)
    // Stays true if the request throws, so that the loading sign also ends after an error.
    let isNewest = true
    try {
      isNewest = await this._newestGames(games, (games) => {
        state.gameListBean = games
        state.tabGames = games.records ?? []
        // The first game is selected in advance, or 0 if the list is empty.
        state.selectedGameId = Math.trunc(state.tabGames[0]?.baseId ?? 0)
      })
    } finally {
      // A request that was overtaken leaves the loading sign to the newer one.
      if (isNewest) this._chat.gameLoading = false
    }
  }

  /** Loads the categories of a game, and offers only these in the form. */
  async getTagSlugByGameIds(gameId: string) {
    try {
      await this._newestSlugs(ChatMessageRepository.getTagSlugByGameIds([gameId]), (slugs) => {
        this._chat.state.clickSlugList = slugs
        this.updateCombinedDataList()
      })
    } catch (error) {
      // After an error, the categories on offer stay as they were.
      reportError(error)
    }
  }

  /** Offers the categories of the picked game, or all if it has none. Shows a message if they have changed. */
  updateCombinedDataList() {
    const { state } = this._chat
    const before = state.selectedCategories
    // Keeps the order of the game's slugs and skips those that aren't on offer. With slots, crash
    // and bingo on offer, the slugs bingo and crash give bingo, crash.
    const found = state.clickSlugList.flatMap(
      (wanted) => state.createCategories.find(({ slug }) => slug === wanted) ?? [],
    )
    state.selectedCategories = found.length ? found : [...state.createCategories]
    // Compares place by place: slots, crash, bingo turning into bingo, crash differs at the first
    // place. Places that only one of the lists has don't count.
    const isOther = state.selectedCategories.some(({ slug }, i) => before[i] && before[i].slug !== slug)
    if (isOther) KxToastWidget.showPrompt('chat_category_modified')
  }

  /** Clears the form, and loads the categories and how many channels the player may still create. */
  async open() {
    const { state } = this._chat
    state.createNameController.clear()
    assign(state, { pickedGameName: '', selectedCategorySlug: '' })
    await Promise.all([this.getListTabForCreate(), this.getRemainChannelCount()])
  }

  pickGame({ baseId, gameName }: HomeGameBean) {
    // A list of games that is still on its way would select its own first game in place of the
    // picked one. Once dropped, that request no longer ends the loading sign, so this is done
    // here.
    this._newestGames.drop()
    this._chat.gameLoading = false
    assign(this._chat.state, { pickedGameName: gameName ?? '', selectedGameId: baseId ?? 0 })
    void this.getTagSlugByGameIds(String(baseId ?? 0))
  }

  /** Whether a field is still empty, or the player may create no more channels. */
  get isIncomplete() {
    const { remainChannelCount, pickedGameName, createNameController, selectedCategory } = this._chat.state
    return (
      remainChannelCount <= 0 || !pickedGameName || !wordsIn(createNameController.text) || !selectedCategory
    )
  }

  /** Creates a chat channel, and calls `onCreated` with it. */
  createChatChannel(name: string, gameId: number, tagId: number, onCreated: (room: RoomPick) => void) {
    // Set by `send` or by `isDone`, whichever finds the id, and read by `onDone`.
    let channelId: number | null | undefined
    return attempt({
      key: `create the channel ${name}`,
      send: async () => (channelId = await ChatMessageRepository.createChatChannel(name, gameId, tagId)),
      // Asks the server's list whether the channel exists, and takes its id from there. No match
      // counts as not done.
      isDone: async (since) => !!(channelId = await this._findOwnChannel(name, since)),
      onDone() {
        KxToastWidget.showSuccess('chat_create_channel_success')
        onCreated({ name, onlineCount: 1, channelId: channelId! })
      },
    })
  }

  private async _findOwnChannel(wanted: string, since: number) {
    const { id: player, tid } = session.user
    const { records } = await ChatMessageRepository.chatChannelListSearch(String(tid), wanted)
    // The search may return other channels too. The name must match exactly, the creator must be
    // this player, and the time must be after `since`; otherwise an older channel of the same name
    // would pass for the new one. Ids are compared as texts, whether they come as numbers or
    // strings.
    return records?.find(
      ({ name, playerId, createTime }) =>
        name === wanted && String(playerId) === String(player) && isAfter(recordMoment(createTime), since),
    )?.id
  }
}
