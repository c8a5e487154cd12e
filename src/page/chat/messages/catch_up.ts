import type { ChatMessageBean } from '@/api/chat/chat_message_bean'

/** How many messages the list keeps. */
export const SHOWN = 200

/** One without an id is like no other. */
export const idOf = ({ payload, key }: ChatMessageBean) => String(payload?.id ?? `row ${key}`)

/**
 * The messages of a room after its history has come. What the phone has heard `since` it asked, or the history doesn't
 * know yet, stays before it; what is older than the history stays behind it. Whatever stands in the list already keeps
 * its row. All lists begin with the newest.
 */
export function catchUp(
  history: ChatMessageBean[],
  since: ChatMessageBean[],
  before: ChatMessageBean[],
  isReading: boolean,
) {
  const told = new Set(history.map(idOf))
  const isTold = (message: ChatMessageBean) => told.has(idOf(message))
  const rows = new Map([...since, ...before].map((message) => [idOf(message), message]))
  const first = before.findIndex(isTold)
  // Between the history and older messages something may be missing. Only who is reading there gets to see them.
  const reachesBack = first >= 0 || isReading
  return [
    ...since.filter((message) => !isTold(message)),
    ...before.slice(0, Math.max(0, first)),
    ...history.map((message) => rows.get(idOf(message)) ?? message),
    ...(reachesBack ? before.slice(before.findLastIndex(isTold) + 1) : []),
  ]
}
