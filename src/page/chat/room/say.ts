/*
 * Sends a chat message and turns each refusal into something the player can understand. `say`
 * hands `attempt` the request, a way to find the message in the room, and `explain` for refusals.
 * Depending on the code, `explain` shows a toast, checks the mute again or leads to the turnover
 * dialog. Player and place are watched across the waiting, so that a late answer doesn't open a
 * dialog in the wrong situation.
 */
import type { ChatMessageBean } from '@/api/chat/chat_message_bean'
import { ChatMessageRepository } from '@/api/chat/chat_message_repository'
import { KxDialogType, KxDialogWidget } from '@/common/dialogs/kx_dialog_widget'
import { KxToastWidget } from '@/common/toasts/kx_toast_widget'
import { locator } from '@/kernel/locator'
import { navigator } from '@/kernel/navigator'
import { isAfter } from '@/kernel/server_time'
import { AnswerCode } from '@/network/answer_code'
import { attempt } from '@/network/attempt'
import { kxErrorMessage, NotSuccessException } from '@/network/response'
import { session, watchPlayer, watchPlace } from '@/session/session'
import { tr, trNamed } from '@/translation/message'
import { idOf } from '../messages/catch_up'

function askForTurnover(limitAmount: string, isStillHere: boolean) {
  // Without a known amount there is nothing to tell the player, so neither dialog nor toast
  // appears.
  if (!limitAmount) return
  const baseCurrency = session.site.currency ?? ''
  const reason = trNamed('chat_chat_limit_reached', {
    baseCurrency,
    limitAmount,
  })
  // Once the player has gone elsewhere, a toast is enough; a dialog would cover what he is doing
  // now.
  if (!isStillHere) return KxToastWidget.showWarning(reason)
  const { layer } = KxDialogWidget.showDialog(reason, 'common_tip', KxDialogType.typeDefault, {
    leftBtnString: 'chat_get_turnover',
    // The cancel button is the one that leads on: it closes the dialog before opening the
    // recommendation page.
    cancelTap() {
      layer.close()
      navigator.toNamed('/recommend', { type: 2, title: tr('home_recommended') })
    },
    confirmTap: () => layer.close(),
  })
}

/** Shows the player why his message was refused. */
async function explain(error: unknown, needWater: () => Promise<string>, isStillHere: () => boolean) {
  // Errors that aren't refusals by the server count as code 0.
  const code = error instanceof NotSuccessException ? error.code : 0
  if (code === AnswerCode.chatNeedsTurnover) {
    // Starts watching before the wait, because another player may be logged in by the time the
    // amount is there. He must not see this message.
    const isSamePlayer = watchPlayer()
    const needed = await needWater()
    return !isSamePlayer() ? undefined : askForTurnover(needed, isStillHere())
  }
  if (code === AnswerCode.chatTooFast) return KxToastWidget.showWarning('chat_too_fast')
  if (code === AnswerCode.chatWarning) return KxToastWidget.showWarning(kxErrorMessage(error))
  // Updates the input bar, which may not know of the mute yet. The error is shown as well.
  if (code === AnswerCode.muted) void locator.find('MessageInputController').checkBanned()
  KxToastWidget.showError(kxErrorMessage(error))
}

/**
 * Sends a message to a room, and resolves to whether it arrived. If the server's answer gets lost, the message is
 * looked for in the room, so that the player doesn't send it twice.
 */
export async function say(
  text: string,
  channelId: number,
  earlier: ChatMessageBean[],
  needWater: () => Promise<string>,
) {
  const { id, tid } = session.user
  // The ids from before sending tell this message from an equal one: if the player said "ok" a
  // minute ago, that older "ok" doesn't count as arrived.
  const known = earlier.map(idOf)
  const isSent = (message: ChatMessageBean) =>
    message.text === text && message.user?.playerId === String(id) && !known.includes(idOf(message))
  // Must be taken before the request, while the player is still in the room.
  const isStillHere = watchPlace()
  const ending = await attempt({
    key: `say ${channelId} ${text}`,
    send: () => ChatMessageRepository.sendTextMessage(text, channelId, id, tid),
    isDone: async (since) =>
      (await ChatMessageRepository.getLastMessageList(channelId)).some(
        (message) => isSent(message) && isAfter(message.utcTime ?? since, since),
      ),
    onDone() {},
    onRefused: (error) => explain(error, needWater, isStillHere),
  })
  // Any other ending, such as a refusal that has just been explained, gives `false`.
  return ending === 'done'
}
