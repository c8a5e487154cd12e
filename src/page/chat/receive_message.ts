import { ChatMessageBean } from '@/api/chat/chat_message_bean'
import { completeMessage, isRunning, updateBean } from '@/api/chat/read_message'
import { locator } from '@/kernel/locator'
import { ChatController } from './chat_controller'

/** How many characters a pushed text with "GIF:" at its start needs to count as a GIF. In histories, 6 are enough. */
const SHORTEST_GIF = 11

/** Adds a pushed message to the chat. */
export function receiveMessage(frame: { type: string; payload: Record<string, unknown> }) {
  const message = ChatMessageBean.fromJson(frame)
  if (isRunning(message, true)) return
  const { data } = message.payload!
  updateBean(message, SHORTEST_GIF)
  completeMessage(message, frame.payload)
  message.text = data?.message ?? ''
  message.type = data?.type ?? ''
  locator.put('ChatController', () => new ChatController()).addReceiverMessage(message)
}
