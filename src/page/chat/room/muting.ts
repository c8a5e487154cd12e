import type { ChatUser } from '@/api/chat/chat_message_bean'
import { ChatMessageRepository } from '@/api/chat/chat_message_repository'
import { PersonalCenterRepository } from '@/api/personal/personal_center_repository'
import { KxToastWidget } from '@/common/toasts/kx_toast_widget'
import { NotSuccessException } from '@/network/response'
import { withRetries } from '@/network/with_retries'

async function showResult(change: Promise<void>, success: string) {
  try {
    await change
    KxToastWidget.showSuccess(success)
    return true
  } catch (error) {
    KxToastWidget.showWarning(error instanceof NotSuccessException ? error.message : 'Commit failure')
    return false
  }
}

/** Lets a manager mute and unmute the players in his room. */
export class Muting {
  constructor(private readonly _room: { readonly channelId: number }) {}

  /** Resolves to whether the server has muted the player. */
  setMute = ({ playerId }: ChatUser, remark: string, timeType: number) =>
    showResult(
      ChatMessageRepository.chatMute(playerId ?? '', remark, this._room.channelId, timeType),
      'Mute successfully',
    )

  setUnMute = ({ playerId }: ChatUser, remark: string) =>
    showResult(
      ChatMessageRepository.chatUnMute(playerId ?? '', remark, this._room.channelId),
      'Unmute successfully',
    )

  /** How many seconds a player stays muted in the room; `null` if the request fails. */
  getMuteTime = (username: string): Promise<number | null> =>
    withRetries(() => PersonalCenterRepository.playerMuteEndTime(this._room.channelId, username)).catch(
      () => null,
    )
}
