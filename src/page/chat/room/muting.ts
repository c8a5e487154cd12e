import type { ChatUser } from '@/api/chat/chat_message_bean'
import { ChatMessageRepository } from '@/api/chat/chat_message_repository'
import { PersonalCenterRepository } from '@/api/personal/personal_center_repository'
import { KxToastWidget } from '@/common/toasts/kx_toast_widget'
import { NotSuccessException } from '@/network/response'

async function told(change: Promise<void>, success: string) {
  try {
    await change
    KxToastWidget.showSuccess(success)
    return true
  } catch (error) {
    KxToastWidget.showWarning(error instanceof NotSuccessException ? error.message : 'Commit failure')
    return false
  }
}

/** What a manager does to those who speak in his room. */
export class Muting {
  constructor(private readonly _room: { readonly channelId: number }) {}

  /** Tells whether the server has done it. */
  setMute = ({ playerId }: ChatUser, remark: string, timeType: number) =>
    told(
      ChatMessageRepository.chatMute(playerId ?? '', remark, this._room.channelId, timeType),
      'Mute successfully',
    )

  setUnMute = ({ playerId }: ChatUser, remark: string) =>
    told(
      ChatMessageRepository.chatUnMute(playerId ?? '', remark, this._room.channelId),
      'Unmute successfully',
    )

  /** How many seconds a player stays muted in the room; `null` when the server does not say. */
  getMuteTime = (username: string): Promise<number | null> =>
    PersonalCenterRepository.playerMuteEndTime(this._room.channelId, username).catch(() => null)
}
