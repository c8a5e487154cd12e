import { assign } from '@/kernel/assign'
import { markRaw, reactive } from 'vue'
import { ChatManagerBean } from '@/api/chat/chat_beans'
import { type ChatMessageBean, ChatUser } from '@/api/chat/chat_message_bean'
import { ChatMessageRepository } from '@/api/chat/chat_message_repository'
import { ViewState } from '@/common/status/view_state'
import { KxToastWidget } from '@/common/toasts/kx_toast_widget'
import { onceMoving } from '@/kernel/after_frame'
import { Controller } from '@/kernel/controller'
import { EventBusUtils } from '@/kernel/event_bus'
import { locator } from '@/kernel/locator'
import { reportError } from '@/kernel/logger'
import { navigator } from '@/kernel/navigator'
import { inBackground, latest, shared, oneAtATime } from '@/kernel/requests'
import { askBriefly } from '@/network/attempt'
import { isRefusal } from '@/network/response'
import { WebSocketManager } from '@/network/web_socket_manager'
import { onPlayerReset, session } from '@/session/session'
import { ChannelCreation } from './channels/channel_creation'
import { ChannelDiscovery } from './channels/channel_discovery'
import { Subscriptions } from './channels/subscriptions'
import { ChatState } from './chat_state'
import { MessageInputController } from './input/message_input_controller'
import { catchUp, idOf, SHOWN } from './messages/catch_up'
import { getStrategyStatus } from './room/chat_switches'
import { Muting } from './room/muting'
import { joinRoom, leaveRoom } from './room/room_line'
import { say } from './room/say'
import { GLOBAL, type RoomPick, storedChannelInfo, updateStoredChannelInfo } from './room/stored_room'

/** How long the chat's other requests wait at most, so that the room's messages load first. */
const HEAD_START = 1000

declare module '@/kernel/locator' {
  interface Controllers {
    ChatController: ChatController
  }
}

/** The player's current chat room. It stays in memory after the chat is closed, and keeps receiving messages. */
export class ChatController extends Controller {
  readonly state = new ChatState()
  readonly discovery = this.part(new ChannelDiscovery(this))
  readonly subscriptions = new Subscriptions(this)
  readonly creation = new ChannelCreation(this)
  readonly muting = new Muting(this)

  viewState = ViewState.initializing
  channelId = GLOBAL.channelId
  /** Games for the form of a new channel are being loaded. */
  gameLoading = false
  // Replace the next two lists instead of changing them: only the messages in them are reactive, not the arrays.
  /** The messages in the list, newest first. */
  messages: ChatMessageBean[] = markRaw([])
  /** Messages that have arrived while the player was reading older ones; oldest first. */
  pendingMessages: ChatMessageBean[] = markRaw([])
  /** No message has been shown since the app started. */
  isFirstLoad = true
  /** Controls the input bar. */
  msgController!: MessageInputController

  private _selected: ChatMessageBean | null = null
  private readonly _newestHistory = latest()
  /** Loads the first messages. Closing and reopening the chat meanwhile doesn't send a second request. */
  private readonly _firstHistory = shared(() => this._loadHistory())
  /** How many requests for the room's history of messages have been sent. */
  private _requestCount = 0
  private readonly _newestCount = latest()
  private readonly _newestManager = latest()
  private readonly _retryHistory = oneAtATime()
  /** Rooms that the player has left. Messages that still arrive from them are dropped. */
  private readonly _leftRooms = new Set<number>()
  /** Ids of the messages in the last history. If the server also pushes one of these messages, it is ignored. */
  private _historyIds = new Set<string>()

  override onInit() {
    this.getStoredChannelInfo()
    this.msgController = locator.put(
      'MessageInputController',
      () => new MessageInputController(this.channelId),
    )
    void this.load()
    onPlayerReset(() => this._reset())
    EventBusUtils.listen({ login: () => this._onLogin() })
    // Reloads the messages after a reconnection, because some may have been missed.
    this.watch(
      () => WebSocketManager.instace.isConnected,
      (isConnected) => {
        if (isConnected) void this.getLastMessageList()
      },
    )
  }

  private _onLogin() {
    // Guests have no subscriptions. Those of the player are unknown until they have loaded.
    this.state.subscribedChannels = null
    void this.load()
  }

  async load() {
    await this.refresh()
    const { discovery } = this
    inBackground(discovery.getListTabMenu(), discovery.channelGlobal(), discovery.chatChannelList(0))
  }

  /** Reloads what may have changed while the chat was closed or the phone offline. */
  async refresh() {
    await this._loadRoom()
    this.msgController.initChannel()
    inBackground(getStrategyStatus(this.state))
  }

  /** Loads the messages first and the rest later: a browser sends only a few requests at a time. */
  private async _loadRoom() {
    const isNew = this.viewState === ViewState.initializing
    const history = isNew ? this._firstHistory() : Promise.resolve()
    const asked = this._requestCount
    void this.subscriptions.subscribeChannelList()
    if (isNew) {
      await Promise.race([history, new Promise((done) => setTimeout(done, HEAD_START))])
      await new Promise<void>(onceMoving)
    }
    // Loads the history again, unless a newer request has done so: the first answer can lack messages that were sent
    // just before the server began to push new ones.
    const whole = history.then(() => (asked === this._requestCount ? this.getLastMessageList() : undefined))
    inBackground(whole, this.getOnlineCount(), this.getChatManagerData())
  }

  /** The player as the author of a message. */
  get currentUser() {
    const { id, username } = session.user
    return new ChatUser({ playerId: String(id), playerUsername: username })
  }

  isOwn = ({ user }: ChatMessageBean) => session.isLoggedIn && user?.playerId === this.currentUser.playerId

  /** Enters the chat room that the device has stored. */
  getStoredChannelInfo() {
    const { channelId, name, onlineCount } = storedChannelInfo()
    this.channelId = channelId ?? this.channelId
    this.state.channelName = name ?? this.state.channelName
    if (this.state.channelName !== GLOBAL.name) this.state.onlineCount = onlineCount ?? 0
    joinRoom(this.channelId)
  }

  /** Moves the player into another room. */
  callBackArguments({ channelId, name, gameName, onlineCount }: RoomPick) {
    assign(this.state, { channelName: name ?? '', gameName: gameName ?? '' })
    if (channelId === this.channelId) return joinRoom(channelId)
    this._moveTo(channelId ?? 0)
    if (name !== GLOBAL.name) this.state.onlineCount = onlineCount ?? 0
    void this._loadRoom()
  }

  private _moveTo(room: number) {
    if (room !== this.channelId) leaveRoom(this.channelId)
    this._leftRooms.add(this.channelId).delete(room)
    this._firstHistory.drop()
    // Drops pending answers about the old room, which would otherwise be shown for the new one.
    this._newestCount.drop()
    this._newestManager.drop()
    this.channelId = room
    this.messages = markRaw([])
    this.pendingMessages = markRaw([])
    this.viewState = ViewState.initializing
    assign(this.state, {
      showJumpButton: false,
      holdNewMessages: false,
      onlineCount: 0,
      managerBean: new ChatManagerBean(),
    })
    joinRoom(room)
    this.switchChannel()
  }

  /** Clears the chat after a login or logout, and loads it again. */
  private _reset() {
    assign(this.state, new ChatState())
    this._moveTo(GLOBAL.channelId)
    void this.load()
  }

  /** Switches the input bar to the current room. */
  switchChannel() {
    this.msgController.switchChannel(this.channelId)
  }

  async getOnlineCount() {
    const count = ChatMessageRepository.getOnlineCount(this.channelId)
    await this._newestCount(count, (count) => (this.state.onlineCount = Math.trunc(count)))
  }

  async getChatManagerData() {
    const record = session.isLoggedIn
      ? ChatMessageRepository.getChatManager(this.channelId).catch((error: unknown) =>
          // A refusal means that the player doesn't manage this room. If there is no answer, nothing changes.
          isRefusal(error) ? new ChatManagerBean() : this.state.managerBean,
        )
      : Promise.resolve(new ChatManagerBean())
    await this._newestManager(record, (record) => (this.state.managerBean = record))
  }

  /** All messages of the room, including those that have arrived but aren't shown yet (`pendingMessages`). */
  private get _allMessages() {
    return [...[...this.pendingMessages].reverse(), ...this.messages]
  }

  /** Loads the room's latest messages. */
  getLastMessageList() {
    // Waits until the server pushes the room's messages, so that none is missed between the history and the pushes.
    return this._loadHistory(WebSocketManager.instace.settled())
  }

  private async _loadHistory(moment?: Promise<void>) {
    this._requestCount++
    const [newest] = this._allMessages
    const ask = async () => {
      if (moment) await moment
      return ChatMessageRepository.getLastMessageList(this.channelId)
    }
    try {
      await this._newestHistory(ask(), (history) => {
        this._addHistory(history, newest)
        this.viewState = this.messages.length ? ViewState.idle : ViewState.empty
      })
    } catch (error) {
      reportError(error)
      this.viewState = ViewState.error
      if (isRefusal(error) && !this._allMessages.length && this.channelId !== GLOBAL.channelId)
        this._leaveClosedRoom(error.message)
    }
  }

  /**
   * Called every few seconds while the chat is open. If the messages could not be loaded, tries again, because the
   * retry button disappears as soon as a new message arrives.
   */
  keepUp() {
    // Errors are ignored, because `keepUp()` soon sends this request again.
    this.getOnlineCount().catch(() => {})
    if (this.viewState === ViewState.error) void this._retryHistory(() => this.getLastMessageList())
  }

  /** Moves the player to the global room, because his room no longer exists. */
  private _leaveClosedRoom(reason: string) {
    KxToastWidget.showError(reason)
    updateStoredChannelInfo(GLOBAL)
    this.callBackArguments(GLOBAL)
  }

  /** Adds loaded messages to the lists. `newest`: the latest message that the phone had when it sent the request. */
  private _addHistory(history: ChatMessageBean[], newest: ChatMessageBean | undefined) {
    this._historyIds = new Set(history.map(idOf))
    const heard = this._allMessages
    const asked = heard.indexOf(newest!)
    const since = heard.splice(0, asked < 0 ? heard.length : asked)
    const isReading = this.state.holdNewMessages
    const said = history.map((message) => reactive(message))
    const all = catchUp(said, since, heard, isReading)
    // While the player reads older messages, the list keeps its place, and newer messages are held back.
    const shown = new Set(this.messages)
    const place = all.findIndex((message) => shown.has(message))
    const at = isReading ? Math.max(0, place) : 0
    this.messages = markRaw(all.slice(at, at + SHOWN))
    this.pendingMessages = markRaw(all.slice(0, at).reverse())
  }

  addReceiverMessage(message: ChatMessageBean) {
    if (this._leftRooms.has(message.payload?.channelsId ?? -1) || this._historyIds.delete(idOf(message)))
      return
    const said = reactive(message)
    if (this.state.holdNewMessages)
      // Keeps only the newest of the waiting messages: the list couldn't show them all anyway.
      this.pendingMessages = markRaw([...this.pendingMessages, said].slice(-2 * SHOWN))
    else this.messages = markRaw([said, ...this.messages.slice(0, SHOWN - 1)])
    if (this.viewState === ViewState.empty) this.viewState = ViewState.idle
  }

  /** Removes the messages of somebody whom the player ignores from now on. */
  removeMessagesOf(name: string) {
    const isOther = ({ user }: ChatMessageBean) => user?.playerUsername?.toLowerCase() !== name.toLowerCase()
    this.messages = markRaw(this.messages.filter(isOther))
    this.pendingMessages = markRaw(this.pendingMessages.filter(isOther))
    // Loads the messages again. This drops a pending answer, which may still contain the removed messages.
    void this.getLastMessageList()
  }

  getNewMessageLength = () => this.pendingMessages.length

  /** Shows the messages that have arrived while the player was reading older ones. */
  tapScrollToBottom() {
    if (!this.pendingMessages.length) return
    this.messages = markRaw([...[...this.pendingMessages].reverse(), ...this.messages].slice(0, SHOWN))
    this.pendingMessages = markRaw([])
  }

  /** Called when the chat closes, so that the next visit begins with the newest message. */
  stopReading() {
    assign(this.state, { holdNewMessages: false, showJumpButton: false, autoScrolling: false })
    this.tapScrollToBottom()
  }

  /** Sends a message. Resolves to whether the room has received it; if not, the player has been shown why. */
  sendTextMessage = (text: string) =>
    say(text, this.channelId, [...this.pendingMessages, ...this.messages], async () => {
      // Reloads how much the player must bet before he may chat: the amount may have changed meanwhile.
      await getStrategyStatus(this.state).catch(reportError)
      return this.state.needWater
    })

  /** Shows the buttons for a message; a second tap hides them. */
  async selectMessage(message: ChatMessageBean) {
    const isOther = this._selected !== message
    if (this._selected) this._selected.isSelected = false
    this._selected = isOther ? message : null
    if (!isOther) return
    message.isSelected = true
    if (!this.state.isManage) return void (message.muteState = null)
    const seconds = await askBriefly(this.muting.getMuteTime(message.user?.playerUsername ?? ''))
    // If it can't be found out soon, the manager must still be able to mute the player.
    message.muteState = seconds === null ? (message.muteState ?? false) : seconds > 0
  }

  /** Shows all players who have received a part of a money rain, or only the first ones. */
  showRainMore(expanded: boolean, { payload }: ChatMessageBean) {
    if (payload) payload.isShowMore = expanded
  }

  onPressAvatar(user: ChatUser, { payload }: ChatMessageBean) {
    if (!session.isLoggedIn) return void navigator.toNamed('/login')
    navigator.toNamed('/personal_custom_page', {
      palyerId: user.playerId,
      chanenelId: payload?.channelsId ?? 0,
      isManage: this.state.isManage,
    })
  }
}
