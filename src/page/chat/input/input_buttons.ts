import { locator } from '@/kernel/locator'
import { navigator } from '@/kernel/navigator'
import { session } from '@/session/session'
import { ChatTranslate } from '../translation/chat_translate'
import type { MessageInputController } from './message_input_controller'

/** The actions of the input bar's buttons, except sending. */
export class InputButtons {
  constructor(private readonly _input: MessageInputController) {}

  /** Hides the keyboard. Returns whether the player is logged in and not muted. Guests get the login page. */
  private _mayOpen() {
    this._input.editFocus(false)
    return this._input.checkTheLogin() && !this._input.isBanned
  }

  onClickEmoticon() {
    if (!this._mayOpen()) return
    navigator.dialog(
      () => import('./emoji_dialog.vue'),
      { field: this._input.textController },
      // The dialog darkens the page only slightly, so that the typed text stays readable.
      { mask: '#0004' },
    )
  }

  async onClickGif() {
    if (!this._mayOpen()) return
    const id = await navigator.sheet(() => import('./gif_picker.vue'))
    if (id) await locator.find('ChatController').sendTextMessage(`gif:${id}`)
  }

  /** Types "/", which opens the list of commands; a second tap removes it. */
  onClickRule() {
    if (!session.isLoggedIn) return void navigator.toNamed('/login')
    if (!this._input.isBanned) this._input.setTextReplaceAll(this._input.inputText === '/' ? '' : '/')
  }

  onClickRain() {
    this._input.editFocus(false)
    locator.find('ChatShortcutController').toRainMoney()
  }

  onClickTranslate() {
    if (this._mayOpen()) ChatTranslate.showChatBottomSheet(false)
  }

  onClickSwitchChannel() {
    this._input.editFocus(false)
    if (!this._input.checkTheLogin()) return
    void locator.find('ChatController').subscriptions.subscribeChannelList()
    navigator.sheet(() => import('./subscribed_rooms.vue'))
  }
}
