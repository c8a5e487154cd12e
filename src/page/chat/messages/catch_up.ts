import type { ChatMessageBean } from '@/api/chat/chat_message_bean'

/** How many messages the list keeps. */
export const SHOWN = 200

/** The id of a message; if the server has given none, the key of its row. */
export const idOf = ({ payload, key }: ChatMessageBean) => String(payload?.id ?? `row ${key}`)

/**
 * Merges a new history with the messages that the phone already has: `since` arrived after the history was requested,
 * `before` earlier. Messages that are already in the list keep their rows. All lists begin with the newest message.
 */
export function catchUp(
  history: ChatMessageBean[],
  since: ChatMessageBean[],
  before: ChatMessageBean[],
  isReading: boolean,
) {
  const historyIds = new Set(history.map(idOf))
  const isInHistory = (message: ChatMessageBean) => historyIds.has(idOf(message))
  const rows = new Map([...since, ...before].map((message) => [idOf(message), message]))
  const first = before.findIndex(isInHistory)
  // If the history doesn't reach back to the older messages, some in between are missing. Then the older ones are
  // dropped, unless the player is reading them.
  const reachesBack = first >= 0 || isReading
  return [
    ...since.filter((message) => !isInHistory(message)),
    ...before.slice(0, Math.max(0, first)),
    ...history.map((message) => rows.get(idOf(message)) ?? message),
    ...(reachesBack ? before.slice(before.findLastIndex(isInHistory) + 1) : []),
  ]
}
