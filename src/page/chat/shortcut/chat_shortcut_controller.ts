import type { ChatCommandBean } from '@/api/chat/chat_beans'
import { ChatShortcutRequest } from '@/api/chat/chat_shortcut_request'
import { withoutBlanks } from '@/common/inputs/form_filters'
import { ViewState } from '@/common/status/view_state'
import { KxToastWidget } from '@/common/toasts/kx_toast_widget'
import { Controller } from '@/kernel/controller'
import { locator } from '@/kernel/locator'
import { reportError } from '@/kernel/logger'
import { latest } from '@/kernel/requests'
import { toBetDialog } from '../cards/to_bet_dialog'
import { type Command, commandsOf } from './commands'
import { openMoneyRain } from './money/open_money'

declare module '@/kernel/locator' {
  interface Controllers {
    ChatShortcutController: ChatShortcutController
  }
}

/** Commands that need a player's name, and show an error without it. */
const BARE = ['/user', '/ignore', '/unignore']
const WITH_ARGUMENT = ['/bet', '/tip', ...BARE]

/** The slash commands of the chat: suggests those that the server offers in the room, and runs them. */
export class ChatShortcutController extends Controller {
  viewState = ViewState.initializing
  private _rows: ChatCommandBean[] = []
  /** The player has closed the suggestions, and has not typed since. */
  private _isPutAway = false

  private readonly _input = locator.find('MessageInputController')
  private readonly _commands = commandsOf(() => this._input.channelId)
  private readonly _newestList = latest()

  override onInit() {
    this.watch(
      () => this._input.inputText,
      () => (this._isPutAway = false),
      { flush: 'sync' },
    )
    this.watch(
      () => this._input.channelId,
      () => {
        // Keeps the suggestions closed, even if the room still has an unsent command from the last visit.
        this.putAway()
        void this.requestCmdList()
      },
      { immediate: true },
    )
  }

  override onReturn() {
    if (this.viewState === ViewState.error) return this.requestCmdList()
  }

  async requestCmdList() {
    this.viewState = ViewState.initializing
    try {
      const list = ChatShortcutRequest.fetchChatCmdList(String(this._input.channelId))
      await this._newestList(list, (rows) => {
        this._rows = rows.sort((a, b) => (b.serialNum ?? 0) - (a.serialNum ?? 0))
        this.viewState = ViewState.idle
      })
    } catch (error) {
      reportError(error)
      this.viewState = ViewState.error
    }
  }

  /** The commands that begin with the typed text. */
  get dataSource() {
    const typed = this._input.inputText.slice(1).toLowerCase()
    return this._rows.filter(({ name }) => name?.toLowerCase().startsWith(typed))
  }

  get isShowChatCmd() {
    const { inputText, isBanned } = this._input
    if (isBanned || this._isPutAway) return false
    return inputText.startsWith('/') && (inputText === '/' || this.dataSource.length > 0)
  }

  /** Closes the suggestions, and removes a "/" that only served to open them. */
  putAway() {
    if (this._input.inputText === '/') this._input.setTextReplaceAll('')
    this._isPutAway = true
  }

  onSelectedCmd(name: string) {
    this._input.setTextReplaceAll(`/${name} `)
    if (WITH_ARGUMENT.includes(`/${name}`)) this._input.editFocus(true)
  }

  /**
   * Runs a text if it is a command, and resolves to whether it was one. Loads the commands first if needed. `null`:
   * loading them has failed, or the player has left the chat. Then nothing is sent, and the text stays in the field.
   */
  async runCommand(text: string, isStillHere: () => boolean): Promise<boolean | null> {
    if (!text.startsWith('/')) return false
    if (this.viewState !== ViewState.idle) await this.requestCmdList()
    if (!isStillHere()) return null
    if (this.viewState === ViewState.idle) return this.validInputCommand(text)
    KxToastWidget.showError('popup_newWork_toast')
    return null
  }

  /** Runs the command that a text begins with. Returns `false` if there is none, so the text is a message. */
  validInputCommand(text: string): boolean {
    // Returns `true`, so that a lone "/" isn't sent as a message.
    if (text === '/') return true
    const typed = text.toLowerCase()
    const begins = (command: string) => typed.startsWith(command)
    const known = this._rows.filter(({ name }) => name)

    const plain = known.find(({ name, paramTip }) => !paramTip && begins(`/${name!.toLowerCase()}`))
    if (plain) return this._run(this._commands.plain.get(plain.name!.toLowerCase()))

    const takes = ({ name, paramTip }: ChatCommandBean) =>
      paramTip && begins(`/${name!.toLowerCase()}${/^tip/i.test(name!) ? '' : ' '}`)
    if (known.some(takes)) {
      const [command = '', second = ''] = text.split(' ')
      const argument = withoutBlanks(second.replace('@', ''))
      if (!argument && typed !== '/tip') return false
      return this._run(this._commands.withArgument.get(command.slice(1).toLowerCase()), argument)
    }

    if (BARE.includes(text)) KxToastWidget.showError('chat_player_not_found')
    else if (text === '/bet') void toBetDialog('')
    else return false
    return true
  }

  private _run(run: Command | undefined, argument = '') {
    if (run) void run(argument)
    else KxToastWidget.showSuccess('chat_multiple_coming_soon')
    return true
  }

  toRainMoney = () => openMoneyRain(this._input.channelId)
}
