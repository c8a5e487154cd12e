import { ChatMessageRepository } from '@/api/chat/chat_message_repository'
import { atMost } from '@/common/inputs/characters'
import { wordsIn } from '@/common/inputs/form_filters'
import { KxToastWidget } from '@/common/toasts/kx_toast_widget'
import { Controller } from '@/kernel/controller'
import { EventBusUtils } from '@/kernel/event_bus'
import { locator } from '@/kernel/locator'
import { reportError } from '@/kernel/logger'
import { navigator } from '@/kernel/navigator'
import { latest } from '@/kernel/requests'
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
/** What is still typed so soon after the tap belongs to the message. */
const GUARD = 200
/** How long a message waits for the line. */
const CONNECTION_LIMIT = 10_000

/** Whether a text was a command; `null` when nobody can tell yet. */
export type RunCommand = (text: string) => Promise<boolean | null>

/** What the player types into a chat room. */
export class MessageInputController extends Controller {
  readonly textController = new TextFieldController('', atMost(LONGEST))
  translator = new Translator()
  /** Those who take part in the room. */
  playerNameList: string[] = []
  /** He has closed the list of those who can be named, and not typed since. */
  private _arePutAway = false

  private readonly _mute: OwnMute
  private _drafts = new Drafts()
  /** The rooms that a message is on its way to. */
  private readonly _sendingTo = new Set<number>()
  private readonly _newestNames = latest()

  constructor(public channelId: number) {
    super()
    this._mute = this.part(new OwnMute(this))
  }

  override onInit() {
    this._takeUp()
    this.watch(
      () => this.inputText,
      (text) => {
        this._arePutAway = false
        this._drafts.keep(this.channelId, text)
      },
      { flush: 'sync' },
    )
    // Others may have come since the last one was named.
    this.watch(
      () => this.inputText.includes('@'),
      (isNaming) => isNaming && this._askForNames(),
    )
    onPlayerReset(() => this._forget())
    EventBusUtils.listen({ login: () => this._greet() })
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

  // The room and the player

  /** Who is muted there, and who can be named, changes while nobody looks. */
  initChannel() {
    void this.checkBanned()
    this._askForNames()
  }

  private _askForNames() {
    this._newestNames(ChatMessageRepository.fetchActivePlayerList(this.channelId), (names) => {
      this.playerNameList = names
    }).catch(reportError)
  }

  /** What was typed for the old room waits there. */
  switchChannel(channelId: number) {
    if (channelId === this.channelId) return
    this.channelId = channelId
    this._takeUp()
    this.initChannel()
  }

  /** What was typed here last time. No list of names covers the messages for it. */
  private _takeUp() {
    this.textController.write(this._drafts.of(this.channelId))
    this._arePutAway = true
  }

  checkBanned = () => this._mute.checkBanned()

  private _loadLanguage() {
    if (session.isLoggedIn) this.translator.fetchLanguageList().catch(reportError)
  }

  private _forget() {
    this._drafts = new Drafts(0)
    this.textController.write('')
    this.translator = new Translator()
  }

  /** A guest who logs in to send goes on with what he has typed. */
  private _greet() {
    const typed = this.inputText
    this._drafts.keep(this.channelId, '')
    this._drafts = new Drafts()
    if (typed) this._drafts.keep(this.channelId, typed)
    else this._takeUp()
    this._loadLanguage()
  }

  // Sending

  checkTheLogin() {
    if (session.isLoggedIn) return true
    navigator.back()
    navigator.toNamed('/login')
    return false
  }

  /** Whether the room can be heard. A line that is down gets some time to come back. */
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

  async sendMessage(runCommand: RunCommand) {
    const typed = this.inputText
    if (!this.cleanMultipleSpaces(typed)) return this.textController.write('')
    if (!this.checkTheLogin() || this.isBanned || this.isSending) return
    const room = this.channelId
    /** Who has gone on typing while the message waited will send it when it is ready. */
    const isOther = () => room !== this.channelId || typed !== this.inputText
    this._sendingTo.add(room)
    try {
      if (!(await this.checkSocketStatus()) || isOther()) return
      const isCommand = await runCommand(this.cleanMultipleSpaces(typed))
      if (isCommand) return this._sent(room, typed)
      if (isCommand === null || isOther()) return
      await new Promise((done) => setTimeout(done, GUARD))
      const text = this.inputText
      const message = this.cleanMultipleSpaces(text)
      if (room !== this.channelId || !message) return
      if (await locator.find('ChatController').sendTextMessage(message)) this._sent(room, text)
    } finally {
      this._sendingTo.delete(room)
    }
  }

  cleanMultipleSpaces = wordsIn

  /** Leaves what has been typed since. */
  private _sent(room: number, text: string) {
    const typed = this._drafts.of(room)
    if (!typed.startsWith(text)) return
    const rest = typed.slice(text.length).trimStart()
    if (room === this.channelId) this.textController.write(rest)
    else this._drafts.keep(room, rest)
  }

  // What code does to the text

  setTextReplaceAll(text: string) {
    this.textController.write(text)
  }

  editFocus(on: boolean) {
    if (on && !this.isBanned) this.textController.focus()
    else this.textController.blur()
  }

  /** Offered while somebody is being named. */
  get matchedPlayerNames() {
    if (this.isBanned || this._arePutAway) return []
    return matchNames(this.inputText, this.playerNameList)
  }

  /** Closes that list until he types on; tells whether it was open. */
  putNamesAway() {
    const isOpen = this.matchedPlayerNames.length > 0
    if (isOpen) this._arePutAway = true
    return isOpen
  }

  onClickPlayerName(name: string) {
    this.setTextReplaceAll(completeName(this.inputText, name))
  }

  goTranslate = (text: string) => this.translator.goTranslate(text)
}
