import type { ChatMessageBean } from '@/api/chat/chat_message_bean'
import { Controller } from '@/kernel/controller'
import { locator } from '@/kernel/locator'
import { KxSharedPrefsUtil } from '@/kernel/preferences'
import { WebSocketManager } from '@/network/web_socket_manager'
import { onPlayerReset } from '@/session/session'
import { MessageInputController } from './message_input_controller'

declare module '@/kernel/locator' {
  interface Controllers {
    ChatController: ChatController
  }
}

export const GLOBAL_ROOM = 999999
const SHOWN = 200

/** The chat room that the player is in. */
export class ChatController extends Controller {
  channelId = GLOBAL_ROOM
  /** The newest first. */
  messages: ChatMessageBean[] = []
  /** What has arrived while the player read older messages; the oldest first. */
  pendingMessages: ChatMessageBean[] = []
  holdNewMessages = false

  override onInit() {
    const input = locator.put('MessageInputController', () => new MessageInputController(this.channelId))
    this.watch(
      () => this.channelId,
      (room) => input.switchChannel(room),
    )
    onPlayerReset(() => this.callBackArguments({ channelId: GLOBAL_ROOM }))
    this.getStoredChannelInfo()
  }

  addReceiverMessage(message: ChatMessageBean) {
    if (this.holdNewMessages) this.pendingMessages.push(message)
    else this.messages = [message, ...this.messages.slice(0, SHOWN - 1)]
  }

  /** Goes back to the room of the last visit. */
  getStoredChannelInfo() {
    this.channelId = KxSharedPrefsUtil.getInt('channelId') ?? this.channelId
    this._tell((channel) => channel.subcribeChannel(String(this.channelId)))
  }

  /** Moves into another room. */
  callBackArguments({ channelId = 0 }: { channelId?: number }) {
    const left = String(this.channelId)
    this.holdNewMessages = false
    this.pendingMessages = []
    this.messages = []
    this.channelId = channelId
    this._tell((channel) => channel.unSucribeChannel(left))
    this._tell((channel) => channel.subcribeChannel(String(channelId)))
  }

  /** While the line is down this says nothing: once it is back, the channel joins the last room by itself. */
  private _tell(say: (channel: WebSocketManager) => void) {
    try {
      say(WebSocketManager.instace)
    } catch {
      // See above.
    }
  }
}
