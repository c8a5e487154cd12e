import type { ChannelListRecords } from '@/api/chat/channel_beans'
import { ChatMessageRepository } from '@/api/chat/chat_message_repository'
import { KxToastWidget } from '@/common/toasts/kx_toast_widget'
import { latest, single } from '@/kernel/requests'
import { kxErrorMessage } from '@/network/response'
import { session } from '@/session/session'
import type { ChatController } from '../chat_controller'
import { joinRoom, leaveRoom } from '../room/room_line'
import { GLOBAL, updateStoredChannelInfo } from '../room/stored_room'

async function told(change: Promise<void>, success: string) {
  try {
    await change
    KxToastWidget.showSuccess(success)
    return true
  } catch (error) {
    KxToastWidget.showError(kxErrorMessage(error))
    return false
  }
}

/** The channels that the player has subscribed to. */
export class Subscriptions {
  private readonly _newest = latest()
  private readonly _once = single()

  constructor(private readonly _chat: ChatController) {}

  async subscribeChannelList() {
    if (!session.isLoggedIn) return this._show([])
    await this._newest(ChatMessageRepository.subscribeChannelList(), ({ records }) => this._show(records ?? []))
  }

  private _show(channels: ChannelListRecords[]) {
    const { state, channelId } = this._chat
    state.subscribedChannels = channels
    state.isSubscribed = channels.some(({ id }) => id === channelId)
  }

  /** Tells whether the server has done it. */
  subscribeChannel = (channelId: number) =>
    told(ChatMessageRepository.subscribeChannel(channelId), 'Subscription successful')

  unsubscribeChannel = (channelId: number) =>
    told(ChatMessageRepository.unsubscribeChannel(channelId), 'Unsubscription successful')

  /** Takes a channel out of the list. */
  removeChannel(channelId: number) {
    const { state } = this._chat
    if (channelId === this._chat.channelId) state.isSubscribed = false
    state.subscribedChannels = state.subscribedChannels.filter(({ id }) => id !== channelId)
  }

  /** The bell of the current room. */
  toggle = () =>
    this._once(async () => {
      const { state, channelId } = this._chat
      const { isSubscribed, channelName: name, onlineCountOther: onlineCount } = state
      const change = isSubscribed ? this.unsubscribeChannel : this.subscribeChannel
      if (!(await change(channelId))) return
      updateStoredChannelInfo(isSubscribed ? GLOBAL : { channelId, name, onlineCount })
      if (channelId === this._chat.channelId) {
        state.isSubscribed = !isSubscribed
        if (isSubscribed) leaveRoom(channelId)
        else joinRoom(channelId)
      }
      await this.subscribeChannelList()
    })
}
