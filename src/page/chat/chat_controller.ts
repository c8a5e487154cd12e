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

/** How long all else waits for what was said last. */
const FIRST = 1000

declare module '@/kernel/locator' {
  interface Controllers {
    ChatController: ChatController
  }
}

/** The chat room that the player is in. Once made it stays, so that nothing said meanwhile is missed. */
export class ChatController extends Controller {
  readonly state = new ChatState()
  readonly discovery = this.part(new ChannelDiscovery(this))
  readonly subscriptions = new Subscriptions(this)
  readonly creation = new ChannelCreation(this)
  readonly muting = new Muting(this)

  viewState = ViewState.initializing
  channelId = GLOBAL.channelId
  /** Games for the form of a new channel are on their way. */
  gameLoading = false
  // Both lists are replaced, not changed: each message is observed by its row, and the lists as such.
  /** The newest first. */
  messages: ChatMessageBean[] = markRaw([])
  /** What has arrived while the player read older messages; the oldest first. */
  pendingMessages: ChatMessageBean[] = markRaw([])
  /** Nothing has been shown yet. */
  isFirstLoad = true
  /** Of the input bar. */
  msgController!: MessageInputController

  private _selected: ChatMessageBean | null = null
  private readonly _newestHistory = latest()
  /** Who closes a chat that is slow to come, and opens it again, doesn't wait from the beginning. */
  private readonly _firstHistory = shared(() => this._askHistory())
  /** How often a history has been asked for. */
  private _asked = 0
  private readonly _newestCount = latest()
  private readonly _newestManager = latest()
  private readonly _historyAgain = oneAtATime()
  /** What is still on its way from there belongs to nobody. */
  private readonly _left = new Set<number>()
  /** What the history has brought before the push channel did. */
  private _told = new Set<string>()

  override onInit() {
    this.getStoredChannelInfo()
    this.msgController = locator.put(
      'MessageInputController',
      () => new MessageInputController(this.channelId),
    )
    void this.load()
    onPlayerReset(() => this._forget())
    EventBusUtils.listen({ login: () => void this.load() })
    // What was said while the line was down comes with the history.
    this.watch(
      () => WebSocketManager.instace.isConnected,
      (isConnected) => {
        if (isConnected) void this.getLastMessageList()
      },
    )
  }

  async load() {
    await this.refresh()
    const { discovery } = this
    inBackground(discovery.getListTabMenu(), discovery.channelGlobal(), discovery.chatChannelList(0))
  }

  /** Asks anew for whatever can have changed while the chat was not on screen, or the line away. */
  async refresh() {
    await this._loadRoom()
    this.msgController.initChannel()
    inBackground(getStrategyStatus(this.state))
  }

  /** What was said comes first: a browser asks few questions at a time, and the others would take its place. */
  private async _loadRoom() {
    const isNew = this.viewState === ViewState.initializing
    const history = isNew ? this._firstHistory() : Promise.resolve()
    const asked = this._asked
    inBackground(this.subscriptions.subscribeChannelList())
    if (isNew) {
      await Promise.race([history, new Promise((done) => setTimeout(done, FIRST))])
      await new Promise<void>(onceMoving)
    }
    // The room has been asked before the server pushes what is said there: the second answer has what lies between.
    // Whoever has asked since gets it, too, and would only wait longer for his.
    const whole = history.then(() => (asked === this._asked ? this.getLastMessageList() : undefined))
    inBackground(whole, this.getOnlineCount(), this.getChatManagerData())
  }

  /** The player as one who takes part. */
  get currentUser() {
    const { id, username } = session.user
    return new ChatUser({ playerId: String(id), playerUsername: username })
  }

  isOwn = ({ user }: ChatMessageBean) => session.isLoggedIn && user?.playerId === this.currentUser.playerId

  // The room

  /** Goes back to the room of the last visit. */
  getStoredChannelInfo() {
    const { channelId, name, onlineCount } = storedChannelInfo()
    this.channelId = channelId ?? this.channelId
    this.state.channelName = name ?? this.state.channelName
    if (this.state.channelName !== GLOBAL.name) this.state.onlineCount = onlineCount ?? 0
    joinRoom(this.channelId)
  }

  /** Moves into another room. */
  callBackArguments({ channelId, name, gameName, onlineCount }: RoomPick) {
    assign(this.state, { channelName: name ?? '', gameName: gameName ?? '' })
    if (channelId === this.channelId) return joinRoom(channelId)
    this._moveTo(channelId ?? 0)
    if (name !== GLOBAL.name) this.state.onlineCount = onlineCount ?? 0
    void this._loadRoom()
  }

  private _moveTo(room: number) {
    if (room !== this.channelId) leaveRoom(this.channelId)
    this._left.add(this.channelId).delete(room)
    this._firstHistory.drop()
    // Both are asked for only after the history.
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
      isSubscribed: this.state.subscribedChannels.some(({ id }) => id === room),
    })
    joinRoom(room)
    this.switchChannel()
  }

  /** The next player finds nothing of the last. */
  private _forget() {
    assign(this.state, new ChatState())
    this._moveTo(GLOBAL.channelId)
    void this.load()
  }

  /** Tells the input bar. */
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
          // Without an answer he manages what he did before.
          isRefusal(error) ? new ChatManagerBean() : this.state.managerBean,
        )
      : Promise.resolve(new ChatManagerBean())
    await this._newestManager(record, (record) => (this.state.managerBean = record))
  }

  // Messages

  /** All that the phone has of the room, the newest first. */
  private get _heard() {
    return [...[...this.pendingMessages].reverse(), ...this.messages]
  }

  /** What was said last in the room. */
  getLastMessageList() {
    // Else what is said before the server pushes it here would be missing.
    return this._askHistory(WebSocketManager.instace.settled())
  }

  private async _askHistory(moment?: Promise<void>) {
    this._asked++
    const [newest] = this._heard
    const ask = async () => {
      if (moment) await moment
      return ChatMessageRepository.getLastMessageList(this.channelId)
    }
    try {
      await this._newestHistory(ask(), (history) => {
        this._take(history, newest)
        this.viewState = this.messages.length ? ViewState.idle : ViewState.empty
      })
    } catch (error) {
      reportError(error)
      this.viewState = ViewState.error
      if (isRefusal(error) && !this._heard.length && this.channelId !== GLOBAL.channelId)
        this._turnAway(error.message)
    }
  }

  /**
   * From time to time while the room is on screen. A history that has failed comes after all: as soon as somebody speaks,
   * the button that asks for it again is gone.
   */
  keepUp() {
    // A count that fails is followed by the next.
    this.getOnlineCount().catch(() => {})
    if (this.viewState === ViewState.error) void this._historyAgain(() => this.getLastMessageList())
  }

  /** The room has been closed since the player was there last: trying again would lead nowhere. */
  private _turnAway(reason: string) {
    KxToastWidget.showError(reason)
    updateStoredChannelInfo(GLOBAL)
    this.callBackArguments(GLOBAL)
  }

  /** `newest` is the one that the phone had when it asked. */
  private _take(history: ChatMessageBean[], newest: ChatMessageBean | undefined) {
    this._told = new Set(history.map(idOf))
    const heard = this._heard
    const asked = heard.indexOf(newest!)
    const since = heard.splice(0, asked < 0 ? heard.length : asked)
    const isReading = this.state.holdNewMessages
    const said = history.map((message) => reactive(message))
    const all = catchUp(said, since, heard, isReading)
    // Who reads older messages keeps his place: what is newer than his list waits.
    const shown = new Set(this.messages)
    const place = all.findIndex((message) => shown.has(message))
    const at = isReading ? Math.max(0, place) : 0
    this.messages = markRaw(all.slice(at, at + SHOWN))
    this.pendingMessages = markRaw(all.slice(0, at).reverse())
  }

  addReceiverMessage(message: ChatMessageBean) {
    if (this._left.has(message.payload?.channelsId ?? -1) || this._told.delete(idOf(message))) return
    const said = reactive(message)
    if (this.state.holdNewMessages)
      // No more than the list will take.
      this.pendingMessages = markRaw([...this.pendingMessages, said].slice(-2 * SHOWN))
    else this.messages = markRaw([said, ...this.messages.slice(0, SHOWN - 1)])
    if (this.viewState === ViewState.empty) this.viewState = ViewState.idle
  }

  /** Of somebody whom the player ignores from now on. */
  removeMessagesOf(name: string) {
    const isOther = ({ user }: ChatMessageBean) => user?.playerUsername?.toLowerCase() !== name.toLowerCase()
    this.messages = markRaw(this.messages.filter(isOther))
    this.pendingMessages = markRaw(this.pendingMessages.filter(isOther))
    // A history that is on its way was asked for before, and holds them still.
    void this.getLastMessageList()
  }

  getNewMessageLength = () => this.pendingMessages.length

  /** Shows what has arrived while the player read older messages. */
  tapScrollToBottom() {
    if (!this.pendingMessages.length) return
    this.messages = markRaw([...[...this.pendingMessages].reverse(), ...this.messages].slice(0, SHOWN))
    this.pendingMessages = markRaw([])
  }

  /** The next visit begins with the newest message. */
  stopReading() {
    assign(this.state, { holdNewMessages: false, showJumpButton: false, autoScrolling: false })
    this.tapScrollToBottom()
  }

  /** Tells whether the message stands in the room; if not, the player has been told why. */
  sendTextMessage = (text: string) =>
    say(text, this.channelId, [...this.pendingMessages, ...this.messages], async () => {
      // It may have been raised since the chat was opened.
      await getStrategyStatus(this.state).catch(reportError)
      return this.state.needWater
    })

  /** Shows the tools over a message; a second tap puts them away. */
  async selectMessage(message: ChatMessageBean) {
    const isOther = this._selected !== message
    if (this._selected) this._selected.isSelected = false
    this._selected = isOther ? message : null
    if (!isOther) return
    message.isSelected = true
    if (!this.state.isManage) return void (message.muteState = 2)
    if (message.muteState === 2) message.muteState = 0
    const seconds = await this.muting.getMuteTime(message.user?.playerUsername ?? '')
    if (seconds !== null) message.muteState = seconds > 0 ? 1 : 0
  }

  /** Opens or closes the receivers of a money rain. */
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
