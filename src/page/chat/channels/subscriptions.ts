import { ChannelListRecords, ChannelRecordsBean } from '@/api/chat/channel_beans'
import { ChatMessageRepository } from '@/api/chat/chat_message_repository'
import { KxToastWidget } from '@/common/toasts/kx_toast_widget'
import { latest, oneAtATime } from '@/kernel/requests'
import { kxErrorMessage } from '@/network/response'
import { session, watchPlayer } from '@/session/session'
import type { ChatController } from '../chat_controller'
import { leaveRoom } from '../room/room_line'
import { GLOBAL, type RoomPick, updateStoredChannelInfo } from '../room/stored_room'

/** The channels that the player has subscribed to. */
export class Subscriptions {
  private readonly _newest = latest()
  private readonly _once = oneAtATime()

  constructor(private readonly _chat: ChatController) {}

  async subscribeChannelList() {
    // A guest has none, and a list of the last player that is still on its way isn't his.
    const list = session.isLoggedIn
      ? ChatMessageRepository.subscribeChannelList()
      : Promise.resolve(new ChannelRecordsBean())
    await this._newest(list, ({ records }) => this._show(records ?? []))
  }

  private _show(channels: ChannelListRecords[]) {
    const { state, channelId } = this._chat
    state.subscribedChannels = channels
    state.isSubscribed = channels.some(({ id }) => id === channelId)
  }

  /** Tells whether it is as the player wants it. */
  private async _change(channelId: number, wanted: boolean) {
    const { subscribeChannel, unsubscribeChannel, subscribeChannelList } = ChatMessageRepository
    try {
      await (wanted ? subscribeChannel : unsubscribeChannel)(channelId)
    } catch (error) {
      // The answer may have got lost, or another phone was quicker.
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

  /** Official and private channels; the global room comes first. */
  get groups() {
    const { state, channelId } = this._chat
    const isThere = channelId === GLOBAL.channelId
    const global = new ChannelListRecords({
      id: GLOBAL.channelId,
      type: 1,
      name: GLOBAL.name,
      onlineCount: isThere ? state.onlineCount : state.globalChannel.onlineCount,
    })
    const ofType = (wanted: number) => state.subscribedChannels.filter(({ type }) => type === wanted)
    return [[global, ...ofType(1)], ofType(2)]
  }

  /** Moves the player into one of the channels, for the next visit too. */
  enter({ id: channelId, name, onlineCount }: ChannelListRecords): RoomPick {
    const room = { name, onlineCount, channelId }
    updateStoredChannelInfo(room)
    this._chat.callBackArguments(room)
    return room
  }

  /** Takes a channel out of the list. */
  removeChannel(channelId: number) {
    const { state } = this._chat
    if (channelId === this._chat.channelId) state.isSubscribed = false
    state.subscribedChannels = state.subscribedChannels.filter(({ id }) => id !== channelId)
  }

  /** Takes the player out of a channel. */
  async leave(channelId: number) {
    const isSamePlayer = watchPlayer()
    if (!(await this.unsubscribeChannel(channelId)) || !isSamePlayer()) return
    // What is said in the room on screen still shows, the player's own words before all.
    if (channelId !== this._chat.channelId) leaveRoom(channelId)
    updateStoredChannelInfo(GLOBAL)
    this.removeChannel(channelId)
  }

  /** The bell of the current room. */
  toggle = () =>
    this._once(async () => {
      const { state, channelId } = this._chat
      const { isSubscribed, channelName: name, onlineCount } = state
      const change = isSubscribed ? this.unsubscribeChannel : this.subscribeChannel
      const isSamePlayer = watchPlayer()
      if (!(await change(channelId)) || !isSamePlayer()) return
      // Who has moved on meanwhile comes back to where he went.
      if (channelId === this._chat.channelId) {
        state.isSubscribed = !isSubscribed
        updateStoredChannelInfo(isSubscribed ? GLOBAL : { channelId, name, onlineCount })
      }
      await this.subscribeChannelList()
    })
}
