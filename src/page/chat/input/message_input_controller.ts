import { ChatMessageRepository } from '@/api/chat/chat_message_repository'
import { atMost } from '@/common/inputs/characters'
import { wordsIn } from '@/common/inputs/form_filters'
import { KxToastWidget } from '@/common/toasts/kx_toast_widget'
import { Controller } from '@/kernel/controller'
import { EventBusUtils } from '@/kernel/event_bus'
import { locator } from '@/kernel/locator'
import { reportError } from '@/kernel/logger'
import { navigator } from '@/kernel/navigator'
import { latest, sleep } from '@/kernel/requests'
import { WebSocketManager } from '@/network/web_socket_manager'
import { onPlayerReset, session } from '@/session/session'
import { Translator } from '../translation/translator'
import { Drafts } from './drafts'
import { completeName, matchNames } from './mentions'
import { OwnMute } from './own_mute'
import { TextFieldController } from './text_field_controller'

declare module '@/kernel/locator' {
  interface Controllers {
    MessageInputController: MessageInputController
  }
}

const LONGEST = 160
/** Letters typed within this time after a tap on "send" still belong to the message. */
const LATE_TYPING = 200
/** How long a message waits for the WebSocket to reconnect. */
const CONNECTION_LIMIT = 10_000

/** Runs a text if it is a command. Resolves to whether it was one, or to `null` if that can't be decided now. */
export type RunCommand = (text: string) => Promise<boolean | null>

/** The input bar of the chat: unsent texts, names to mention, and sending. */
export class MessageInputController extends Controller {
  readonly textController = new TextFieldController('', atMost(LONGEST))
  translator = new Translator()
  /** The names of the players in the room. */
  playerNameList: string[] = []
  /** The player has closed the list of names to mention, and has not typed since. */
  private _areNamesHidden = false

  private readonly _mute: OwnMute
  private _drafts = new Drafts()
  /** The rooms to which a message is being sent. */
  private readonly _sendingTo = new Set<number>()
  private readonly _newestNames = latest()

  constructor(public channelId: number) {
    super()
    this._mute = this.part(new OwnMute(this))
  }

  override onInit() {
    this._restoreDraft()
    this.watch(
      () => this.inputText,
      (text) => {
        this._areNamesHidden = false
        this._drafts.keep(this.channelId, text)
      },
      { flush: 'sync' },
    )
    // When the player types "@", reloads the names that he can mention: others may have joined the room.
    this.watch(
      () => this.inputText.includes('@'),
      (isNaming) => isNaming && this._loadNames(),
    )
    onPlayerReset(() => this._reset())
    EventBusUtils.listen({ login: () => this._onLogin() })
  }

  override onReady() {
    this._loadLanguage()
  }

  get inputText() {
    return this.textController.text
  }
  get isBanned() {
    return this._mute.isBanned
  }
  get isSending() {
    return this._sendingTo.has(this.channelId)
  }

  /** Reloads whether the player is muted in the room, and whom he can mention there. */
  initChannel() {
    void this.checkBanned()
    this._loadNames()
  }

  private _loadNames() {
    this._newestNames(ChatMessageRepository.fetchActivePlayerList(this.channelId), (names) => {
      this.playerNameList = names
    }).catch(reportError)
  }

  /** Switches to another room. Text typed for the old room is kept for the next visit there. */
  switchChannel(channelId: number) {
    if (channelId === this.channelId) return
    this.channelId = channelId
    this._restoreDraft()
    this.initChannel()
  }

  /** Restores the unsent text of the room. An "@" in this text doesn't open the list of names. */
  private _restoreDraft() {
    this.textController.write(this._drafts.of(this.channelId))
    this._areNamesHidden = true
  }

  checkBanned = () => this._mute.checkBanned()

  private _loadLanguage() {
    if (session.isLoggedIn) this.translator.fetchLanguageList().catch(reportError)
  }

  private _reset() {
    this._drafts = new Drafts(0)
    this.textController.write('')
    this.translator = new Translator()
  }

  /** After a login, keeps what the player typed as a guest, or else restores his own unsent text. */
  private _onLogin() {
    const typed = this.inputText
    this._drafts.keep(this.channelId, '')
    this._drafts = new Drafts()
    if (typed) this._drafts.keep(this.channelId, typed)
    else this._restoreDraft()
    this._loadLanguage()
  }

  checkTheLogin() {
    if (session.isLoggedIn) return true
    navigator.back()
    navigator.toNamed('/login')
    return false
  }

  /** Resolves to whether the WebSocket is connected. If it isn't, first gives it some time to reconnect. */
  async checkSocketStatus() {
    const channel = WebSocketManager.instace
    if (channel.isConnected) return true
    channel.reconnect()
    await new Promise<void>((done) => {
      const end = () => {
        stopWatching()
        stopWaiting()
        done()
      }
      const stopWatching = this.watch(() => channel.isConnected, end)
      const stopWaiting = this.after(CONNECTION_LIMIT, end)
    })
    if (!channel.isConnected) KxToastWidget.showPrompt('chat_reconnecting')
    return channel.isConnected
  }

  /** Sends the typed text. `isWhole`: sends it at once, without waiting `LATE_TYPING` for more letters. */
  async sendMessage(runCommand: RunCommand, isWhole = false) {
    const typed = this.inputText
    if (!this.cleanMultipleSpaces(typed)) return this.textController.write('')
    if (!this.checkTheLogin() || this.isBanned || this.isSending) return
    const room = this.channelId
    /** Whether the player has changed the text or the room meanwhile. Then the message isn't sent. */
    const hasChanged = () => room !== this.channelId || typed !== this.inputText
    this._sendingTo.add(room)
    try {
      if (!(await this.checkSocketStatus()) || hasChanged()) return
      const isCommand = await runCommand(this.cleanMultipleSpaces(typed))
      if (isCommand) return this._removeSent(room, typed)
      if (isCommand === null || hasChanged()) return
      if (!isWhole) await sleep(LATE_TYPING)
      const text = this.inputText
      const message = this.cleanMultipleSpaces(text)
      if (room !== this.channelId || !message) return
      if (await locator.find('ChatController').sendTextMessage(message)) this._removeSent(room, text)
    } finally {
      this._sendingTo.delete(room)
    }
  }

  cleanMultipleSpaces = wordsIn

  /** Removes a sent text from the field, but keeps what the player has typed after it. */
  private _removeSent(room: number, text: string) {
    const typed = this._drafts.of(room)
    if (!typed.startsWith(text)) return
    const rest = typed.slice(text.length).trimStart()
    if (room === this.channelId) this.textController.write(rest)
    else this._drafts.keep(room, rest)
  }

  setTextReplaceAll(text: string) {
    this.textController.write(text)
  }

  editFocus(on: boolean) {
    if (on && !this.isBanned) this.textController.focus()
    else this.textController.blur()
  }

  /** The names to suggest while the player types one after an "@". */
  get matchedPlayerNames() {
    if (this.isBanned || this._areNamesHidden) return []
    return matchNames(this.inputText, this.playerNameList)
  }

  /** Closes the list of names until the player types again. Returns whether it was open. */
  putNamesAway() {
    const isOpen = this.matchedPlayerNames.length > 0
    if (isOpen) this._areNamesHidden = true
    return isOpen
  }

  onClickPlayerName(name: string) {
    this.setTextReplaceAll(completeName(this.inputText, name))
  }

  goTranslate = (text: string) => this.translator.goTranslate(text)
}
