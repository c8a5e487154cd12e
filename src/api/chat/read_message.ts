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
/** The codes of live games. Bets on these games are hidden from other players until the game has ended. */
const LIVE_GAMES = ['2028', '2029', '2039', '2040']

/**
 * Sets the kind and the text of a message. A text that starts with "GIF:" is a GIF if it has at least `shortestGif`
 * characters.
 */
export function updateBean(message: ChatMessageBean, shortestGif = 6) {
  if (message.type !== 'chat_message_text') {
    message.messageType = KINDS[message.type ?? ''] ?? message.messageType
    return
  }
  const text = (message.text ??= message.payload?.data?.message ?? '')
  const isGif = text.startsWith('gif:') || (text.startsWith('GIF:') && text.length >= shortestGif)
  message.messageType = isGif ? MessageType.gif : MessageType.text
}

/** Adds the time and the author to a message. Throws if its time can't be read. */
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

/**
 * Whether the live game that a player has bet on is still running. Returns `withoutInfo` if the bet has no details.
 */
export function isRunning({ payload }: ChatMessageBean, withoutInfo: boolean) {
  const { gameCode, betInfo } = payload?.data ?? {}
  if (!LIVE_GAMES.includes(String(gameCode))) return false
  if (!betInfo) return withoutInfo
  const end = Number((readJson(betInfo) as Json).endTime)
  if (!Number.isInteger(end)) throw new TypeError('"endTime" is no whole number')
  return end * 1000 > serverNow()
}

/**
 * Reads the messages of a room, in the server's order. Leaves out unreadable messages, and bets on live games that
 * are still running.
 */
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
