import type { ChatMessageBean } from '@/api/chat/chat_message_bean'

/** How many messages the list keeps. */
export const SHOWN = 200

/** One without an id is like no other. */
export const idOf = ({ payload, key }: ChatMessageBean) => String(payload?.id ?? `row ${key}`)

/**
 * The messages of a room after its history has come: what was pushed while that was on its way stays before it, and
 * whatever stands in the list already keeps its row. All lists begin with the newest.
 */
export function catchUp(history: ChatMessageBean[], heard: ChatMessageBean[]) {
  const rows = new Map(heard.map((message) => [idOf(message), message]))
  const all = history.map((message) => rows.get(idOf(message)) ?? message)
  const told = new Set(history.map(idOf))
  const newest = history[0]?.utcTime ?? 0
  const since = heard.filter((message) => !told.has(idOf(message)) && (message.utcTime ?? 0) >= newest)
  return [...since, ...all].slice(0, SHOWN)
}
