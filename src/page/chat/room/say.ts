import type { ChatMessageBean } from '@/api/chat/chat_message_bean'
import { ChatMessageRepository } from '@/api/chat/chat_message_repository'
import { KxDialogType, KxDialogWidget } from '@/common/dialogs/kx_dialog_widget'
import { KxToastWidget } from '@/common/toasts/kx_toast_widget'
import { locator } from '@/kernel/locator'
import { navigator } from '@/kernel/navigator'
import { isSince } from '@/kernel/server_time'
import { place } from '@/network/orders'
import { kxErrorMessage, NotSuccessException } from '@/network/response'
import { session, whileHere, whileOnTop } from '@/session/session'
import { tr, trNamed } from '@/translation/message'
import { idOf } from '../messages/catch_up'

const MUTED = 10021002
const TOO_FAST = 10021003
const NEEDS_TURNOVER = 10021000
const WARNING = 10021026

function askForTurnover(limitAmount: string, isStillHere: boolean) {
  if (!limitAmount) return
  const baseCurrency = session.site.currency ?? ''
  const reason = trNamed('chat_chat_limit_reached', {
    baseCurrency,
    limitAmount,
  })
  if (!isStillHere) return KxToastWidget.showWarning(reason)
  const { layer } = KxDialogWidget.showDialog(reason, 'common_tip', KxDialogType.typeDefault, {
    leftBtnString: 'chat_get_turnover',
    cancelTap() {
      layer.close()
      navigator.toNamed('/recommend', { type: 2, title: tr('home_recommended') })
    },
    confirmTap: () => layer.close(),
  })
}

/** Tells why a message was refused. */
async function explain(error: unknown, needWater: () => Promise<string>, isStillHere: () => boolean) {
  const code = error instanceof NotSuccessException ? error.code : 0
  if (code === NEEDS_TURNOVER) {
    const hasLeft = whileHere()
    const needed = await needWater()
    return hasLeft() ? undefined : askForTurnover(needed, isStillHere())
  }
  if (code === TOO_FAST) return KxToastWidget.showWarning('chat_too_fast')
  if (code === WARNING) return KxToastWidget.showWarning(kxErrorMessage(error))
  if (code === MUTED) void locator.find('MessageInputController').checkBanned()
  KxToastWidget.showError(kxErrorMessage(error))
}

/**
 * Says something in a room; tells whether it stands there. An answer can get lost after the room has heard the message:
 * it is looked for among what was said, so that nobody says it twice.
 */
export async function say(
  text: string,
  channelId: number,
  heard: ChatMessageBean[],
  needWater: () => Promise<string>,
) {
  const { id, tid } = session.user
  const isIt = (message: ChatMessageBean) => message.text === text && message.user?.playerId === String(id)
  const since = Date.now()
  const isStillHere = whileOnTop()
  const ending = await place({
    wish: `say ${channelId} ${text}`,
    send: () => ChatMessageRepository.sendTextMessage(text, channelId, id, tid),
    known: heard.filter(isIt).map(idOf),
    look: async () =>
      (await ChatMessageRepository.getLastMessageList(channelId))
        .filter(isIt)
        .map((message) => ({ key: idOf(message), time: message.utcTime ?? since, result: undefined }))
        // Equal words from before aren't it, though this phone may not have heard them yet.
        .filter(({ time }) => isSince(time, since)),
    // Said twice is better than kept from talking for a minute.
    repeats: 'once',
    done() {},
    refused: (error) => explain(error, needWater, isStillHere),
  })
  return ending === 'done'
}
