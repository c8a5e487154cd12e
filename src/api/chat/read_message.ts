import { readIsoDate } from '@/common/dates/date_texts'
import { readJson } from '@/kernel/json'
import { reportError } from '@/kernel/logger'
import { number, textForm } from '@/kernel/record'
import { serverNow } from '@/kernel/server_time'
import { ChatMessageBean, ChatUser, MessageType } from './chat_message_bean'

type Json = Record<string, unknown>

const KINDS: Record<string, MessageType> = {
  chat_tip: MessageType.tip,
  chat_rain: MessageType.rain,
  chat_game_bet: MessageType.gameBet,
  chat_gif: MessageType.gif,
  chat_jackpot_share: MessageType.jackpotCard,
}
/** Live games, whose bets may not be seen before the round has ended. */
const LIVE_GAMES = ['2028', '2029', '2039', '2040']

/** Finds out how a message is shown. Pushes ask for longer texts after "GIF:" than the history does. */
export function updateBean(message: ChatMessageBean, shortestGif = 6) {
  if (message.type !== 'chat_message_text') {
    message.messageType = KINDS[message.type ?? ''] ?? message.messageType
    return
  }
  const text = (message.text ??= message.payload?.data?.message ?? '')
  const isGif = text.startsWith('gif:') || (text.startsWith('GIF:') && text.length >= shortestGif)
  message.messageType = isGif ? MessageType.gif : MessageType.text
}

/** Adds when it was said and by whom; fails without a readable time. */
export function completeMessage(message: ChatMessageBean, payload: Json) {
  readIsoDate(message.payload?.createTime ?? '')
  message.utcTime = number(payload.utcTime, 'utcTime')
  message.user = ChatUser.fromJson({
    ...payload,
    playerId: String(textForm(payload.playerId, 'playerId')),
    playerHeadImg: payload.playerHeadImg ?? payload.headImg,
    playerUsername: payload.playerUsername ?? payload.nickname,
  })
}

/** Whether the round of a bet is still being played. */
export function isRunning({ payload }: ChatMessageBean, withoutInfo: boolean) {
  const { gameCode, betInfo } = payload?.data ?? {}
  if (!LIVE_GAMES.includes(String(gameCode))) return false
  if (!betInfo) return withoutInfo
  const end = Number((readJson(betInfo) as Json).endTime)
  if (!Number.isInteger(end)) throw new TypeError('"endTime" is no whole number')
  return end * 1000 > serverNow()
}

/** Reads what was said in a room, in the server's order. One message that can't be read takes no other with it. */
export function readHistory(rows: unknown[]): ChatMessageBean[] {
  return rows.flatMap((row) => {
    try {
      const message = ChatMessageBean.fromJson(row)
      updateBean(message)
      completeMessage(message, (row as { payload: Json }).payload)
      return message.type === 'chat_game_bet' && isRunning(message, false) ? [] : message
    } catch (error) {
      reportError(error)
      return []
    }
  })
}
