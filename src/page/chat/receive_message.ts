import { ChatMessageBean, ChatUser, MessageType } from '@/api/chat/chat_message_bean'
import { readIsoDate } from '@/common/dates/date_texts'
import { readJson } from '@/kernel/json'
import { locator } from '@/kernel/locator'
import { KxSharedPrefsUtil } from '@/kernel/preferences'
import { textForm } from '@/kernel/record'
import { serverNow } from '@/kernel/server_time'
import { ChatController } from './chat_controller'

type Json = Record<string, unknown>

const KINDS: Record<string, MessageType> = {
  chat_tip: MessageType.tip,
  chat_rain: MessageType.rain,
  chat_game_bet: MessageType.gameBet,
  chat_jackpot_share: MessageType.jackpotCard,
}
/** Live games, whose bets may not be seen before the round has ended. */
const LIVE_GAMES = ['2028', '2029', '2039', '2040']

const isGif = (text: string) => text.startsWith('gif:') || (text.startsWith('GIF:') && text.length > 10)

function isRunning({ gameCode, betInfo }: Json) {
  if (!LIVE_GAMES.includes(gameCode as string)) return false
  return !betInfo || Number((readJson(betInfo as string) as Json).endTime) * 1000 > serverNow()
}

function readMessage(frame: { type: string; payload: Json }): ChatMessageBean {
  const { payload } = frame
  const message = ChatMessageBean.fromJson(frame)
  readIsoDate(message.payload!.createTime ?? '')
  message.text = message.payload!.data?.message ?? ''
  message.type = message.payload!.data?.type ?? ''
  message.messageType =
    frame.type === 'chat_message_text' && isGif(message.text)
      ? MessageType.gif
      : (KINDS[frame.type] ?? MessageType.text)
  message.utcTime = payload.utcTime as number | null
  message.user = ChatUser.fromJson({
    ...payload,
    playerId: textForm(payload.playerId, 'playerId') ?? '',
    playerHeadImg: payload.playerHeadImg ?? payload.headImg,
    playerUsername: payload.playerUsername ?? payload.nickname,
  })
  return message
}

/** Takes a pushed message to the chat room. */
export function receiveMessage(frame: { type: string; payload: Json }) {
  if (isRunning((frame.payload.data ?? {}) as Json)) return
  const message = readMessage(frame)
  void KxSharedPrefsUtil.setString('playerId', message.user!.playerId!)
  const chat = locator.isRegistered('ChatController')
    ? locator.find('ChatController')
    : locator.put('ChatController', () => new ChatController())
  chat.addReceiverMessage(message)
}
