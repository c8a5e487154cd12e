import { onBeforeUnmount, onMounted, type Ref, shallowRef, watch } from 'vue'
import type { ChatMessageBean } from '@/api/chat/chat_message_bean'
import { scrolling } from '@/common/lists/scrolling'
import type { ChatController } from '../chat_controller'

/** So many rows fill any phone. On the way to the newest message the list shows no more than these. */
const SCREENFUL = 12
/** Rows kept while the newest message is in sight, and how many of them go at a time. */
const KEPT = 24
const GOING = 8
/** Rows that come at once: a few cost the page hardly more than one. */
const TOGETHER = 3
/** Screens kept ready above the reader. */
const READY = 3

/**
 * The rows of the message list, the oldest first. They come a few a frame, so that neither a burst of messages nor a
 * fast finger holds up the list; what is said while a finger moves it comes after.
 */
export function useRows(chat: ChatController, list: Ref<HTMLElement | null>) {
  const rows = shallowRef<ChatMessageBean[]>([])
  /** Screens that lie ready above the reader. */
  let above = 0
  let frame = 0

  /** What the list shows next, the newest first. */
  function next(): ChatMessageBean[] {
    const { messages, state } = chat
    const standing = new Set(rows.value)
    const shown = messages.filter((message) => standing.has(message))
    if (!shown.length) return messages.slice(0, 4)

    const isAway = state.holdNewMessages
    const missed = messages.indexOf(shown[0]!)
    // Below somebody who reads older messages, a new row would push them away.
    if (missed && !scrolling.value && (!isAway || state.autoScrolling)) {
      const last = Math.min(missed, SCREENFUL)
      const kept = isAway || shown.length < KEPT ? shown : shown.slice(0, -GOING)
      return [...messages.slice(Math.max(0, last - TOGETHER), last), ...kept]
    }

    let whole = 1
    while (whole < shown.length && shown[whole] === messages[missed + whole]) whole++
    // Some were left out on the way to the newest.
    const hasGap = whole < shown.length
    if (hasGap && whole >= SCREENFUL) return shown.slice(0, whole)
    if (!hasGap && (above >= READY || (whole >= KEPT - GOING && !isAway))) return shown
    const before = messages.slice(missed + whole, missed + whole + TOGETHER)
    return [...new Set([...shown.slice(0, whole), ...before, ...shown.slice(whole)])]
  }

  function work() {
    frame = 0
    const before = rows.value
    const after = next().reverse()
    if (after.length === before.length && after.every((message, i) => message === before[i])) return
    rows.value = after
    // A busy room gets every other frame: what is said meanwhile comes together.
    if (after.at(-1) === before.at(-1)) go()
    else frame = requestAnimationFrame(() => (frame = requestAnimationFrame(work)))
  }
  const go = () => void (frame ||= requestAnimationFrame(work))

  /** The reader has moved, or the rows have other heights. */
  function look() {
    if (!list.value) return
    const { scrollHeight, clientHeight, scrollTop } = list.value
    above = (scrollHeight - clientHeight + scrollTop) / clientHeight
    go()
  }

  watch([() => chat.messages, scrolling], go)
  work()
  onMounted(() => {
    const sizes = new ResizeObserver(look)
    sizes.observe(list.value!.firstElementChild!)
    onBeforeUnmount(() => {
      sizes.disconnect()
      cancelAnimationFrame(frame)
    })
  })
  return { rows, look }
}
