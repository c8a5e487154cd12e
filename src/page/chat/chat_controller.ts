import { type ChatMessageBean, ChatUser } from '@/api/chat/chat_message_bean'
import { ChatMessageRepository } from '@/api/chat/chat_message_repository'
import { ViewState } from '@/common/status/view_state'
import { Controller } from '@/kernel/controller'
import { EventBusUtils } from '@/kernel/event_bus'
import { locator } from '@/kernel/locator'
import { reportError } from '@/kernel/logger'
import { navigator } from '@/kernel/navigator'
import { KxSharedPrefsUtil } from '@/kernel/preferences'
import { latest } from '@/kernel/requests'
import { WebSocketManager } from '@/network/web_socket_manager'
import { onPlayerReset, session } from '@/session/session'
import { ChannelCreation } from './channels/channel_creation'
import { ChannelDiscovery } from './channels/channel_discovery'
import { Subscriptions } from './channels/subscriptions'
import { ChatState } from './chat_state'
import { MessageInputController } from './message_input_controller'
import { catchUp, SHOWN } from './messages/catch_up'
import { ChatRules } from './room/chat_rules'
import { ChatSwitches } from './room/chat_switches'
import { Muting } from './room/muting'
import { say } from './room/say'
import { GLOBAL, type Pick } from './room/stored_room'

declare module '@/kernel/locator' {
  interface Controllers {
    ChatController: ChatController
  }
}

/** The chat room that the player is in. Once made it stays, so that nothing said meanwhile is missed. */
export class ChatController extends Controller {
  readonly state = new ChatState()
  readonly discovery = this.part(new ChannelDiscovery(this))
  readonly subscriptions = this.part(new Subscriptions(this))
  readonly creation = this.part(new ChannelCreation(this))
  readonly switches = this.part(new ChatSwitches(this.state))
  readonly muting = this.part(new Muting(this))
  readonly rules = this.part(new ChatRules())

  viewState = ViewState.initializing
  channelId = GLOBAL.channelId
  /** The newest first. */
  messages: ChatMessageBean[] = []
  /** What has arrived while the player read older messages; the oldest first. */
  pendingMessages: ChatMessageBean[] = []
}
