import { ChannelListRecords, ChannelRecordsBean } from '@/api/chat/channel_beans'
import { ChatMessageRepository } from '@/api/chat/chat_message_repository'
import { ViewState } from '@/common/status/view_state'
import { KxToastWidget } from '@/common/toasts/kx_toast_widget'
import { reportError } from '@/kernel/logger'
import { latest, oneRowAtATime } from '@/kernel/requests'
import { kxErrorMessage } from '@/network/response'
import { withRetries } from '@/network/with_retries'
import { session, watchPlayer } from '@/session/session'
import type { ChatController } from '../chat_controller'
import { leaveRoom } from '../room/room_line'
import { GLOBAL, type RoomPick, updateStoredChannelInfo } from '../room/stored_room'

/** The chat channels that the player has subscribed to. */
export class Subscriptions {
  private readonly _newest = latest()
  /** Subscribes or unsubscribes. Waits a little afterwards, because the room's bell then does the opposite. */
  readonly changing = oneRowAtATime<number>()

  constructor(private readonly _chat: ChatController) {}

  async subscribeChannelList() {
    const { state } = this._chat
    state.haveSubscriptionsFailed = false
    // Guests get an empty list. After a logout, this also drops an answer that is still pending.
    const list = session.isLoggedIn
      ? withRetries(() => ChatMessageRepository.subscribeChannelList())
      : Promise.resolve(new ChannelRecordsBean())
    try {
      await this._newest(list, ({ records }) => (state.subscribedChannels = records ?? []))
    } catch (error) {
      reportError(error)
      state.haveSubscriptionsFailed = true
    }
  }

  get viewState() {
    const { subscribedChannels, haveSubscriptionsFailed } = this._chat.state
    if (subscribedChannels) return ViewState.idle
    return haveSubscriptionsFailed ? ViewState.error : ViewState.busy
  }

  /**
   * Whether the player has subscribed to the current room; `null` until that is known. If it can't be found out, he must
   * still be able to subscribe.
   */
  get isSubscribed() {
    const { state, channelId } = this._chat
    const isListed = state.subscribedChannels?.some(({ id }) => id === channelId)
    return isListed ?? (state.haveSubscriptionsFailed ? false : null)
  }

  /** Subscribes to a channel, or unsubscribes from it. Resolves to whether that worked. */
  private async _change(channelId: number, wanted: boolean) {
    const { subscribeChannel, unsubscribeChannel, subscribeChannelList } = ChatMessageRepository
    try {
      await (wanted ? subscribeChannel : unsubscribeChannel)(channelId)
    } catch (error) {
      // Checks the list of subscriptions: despite the error, it may already be as the player wants it.
      const isThere = await subscribeChannelList().then(
        ({ records }) => !!records?.some(({ id }) => id === channelId),
        () => !wanted,
      )
      if (isThere !== wanted) {
        KxToastWidget.showError(kxErrorMessage(error))
        return false
      }
    }
    KxToastWidget.showSuccess(wanted ? 'Subscription successful' : 'Unsubscription successful')
    return true
  }

  subscribeChannel = (channelId: number) => this._change(channelId, true)
  unsubscribeChannel = (channelId: number) => this._change(channelId, false)

  isGlobal = ({ id }: ChannelListRecords) => id === GLOBAL.channelId

  /** Two lists: the official channels, beginning with the global room, and the private ones. */
  get groups() {
    const { state, channelId } = this._chat
    const isThere = channelId === GLOBAL.channelId
    const global = new ChannelListRecords({
      id: GLOBAL.channelId,
      type: 1,
      name: GLOBAL.name,
      onlineCount: isThere ? state.onlineCount : state.globalChannel.onlineCount,
    })
    const ofType = (wanted: number) => (state.subscribedChannels ?? []).filter(({ type }) => type === wanted)
    return [[global, ...ofType(1)], ofType(2)]
  }

  /** Opens a channel, and stores it. The next visit to the chat begins in this channel. */
  enter({ id: channelId, name, onlineCount }: ChannelListRecords): RoomPick {
    const room = { name, onlineCount, channelId }
    updateStoredChannelInfo(room)
    this._chat.callBackArguments(room)
    return room
  }

  /** Removes a channel from the list of subscriptions. */
  removeChannel(channelId: number) {
    const { state } = this._chat
    state.subscribedChannels = state.subscribedChannels?.filter(({ id }) => id !== channelId) ?? null
  }

  /** Unsubscribes the player from a channel. */
  leave = (channelId: number) =>
    this.changing(channelId, async () => {
      const isSamePlayer = watchPlayer()
      if (!(await this.unsubscribeChannel(channelId)) || !isSamePlayer()) return
      // Stops the messages of the channel, unless it is on screen: there, the player must still see new ones.
      if (channelId !== this._chat.channelId) leaveRoom(channelId)
      updateStoredChannelInfo(GLOBAL)
      this.removeChannel(channelId)
      // Reloads the list: a pending answer may still contain the channel.
      void this.subscribeChannelList()
    })

  /** Subscribes to the current room, or unsubscribes from it. */
  toggle() {
    const { state, channelId } = this._chat
    return this.changing(channelId, async () => {
      const { isSubscribed } = this
      const { channelName: name, onlineCount } = state
      const change = isSubscribed ? this.unsubscribeChannel : this.subscribeChannel
      const isSamePlayer = watchPlayer()
      if (!(await change(channelId)) || !isSamePlayer()) return
      // Stores nothing if the player has changed rooms meanwhile: his next visit begins in the new room.
      if (channelId === this._chat.channelId)
        updateStoredChannelInfo(isSubscribed ? GLOBAL : { channelId, name, onlineCount })
      if (isSubscribed) this.removeChannel(channelId)
      else state.subscribedChannels?.push(new ChannelListRecords({ id: channelId, name, onlineCount }))
      void this.subscribeChannelList()
    })
  }
}
