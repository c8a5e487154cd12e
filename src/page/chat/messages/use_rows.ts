import { onBeforeUnmount, onMounted, type Ref, shallowRef, watch } from 'vue'
import type { ChatMessageBean } from '@/api/chat/chat_message_bean'
import { scrolling } from '@/common/lists/scrolling'
import type { ChatController } from '../chat_controller'

/** So many rows fill any phone. On the way to the newest message the list shows no more than these. */
const SCREENFUL = 12
/** Rows kept while the newest message is in sight, and how many of them go at a time. */
const KEPT = 60
const GOING = 12
/** Rows that come at once above the reader. Out of sight, a few cost the page hardly more than one. */
const TOGETHER = 3
/** Screens kept ready above the reader. */
const READY = 3

/**
 * The rows of the message list, the oldest first. They come one a frame, so that neither a burst of messages nor a
 * fast finger holds up the list; what is said while a finger moves it comes after.
 */
export function useRows(chat: ChatController, list: Ref<HTMLElement | null>) {
  const rows = shallowRef<ChatMessageBean[]>([])
  /** Screens that lie ready above the reader. */
  let above = 0
  let frame = 0

  /** What the list shows next, as long as that differs from what it shows. */
  function next(): ChatMessageBean[] | null {
    const { messages, state } = chat
    const known = new Set(messages)
    const shown = rows.value.filter((message) => known.has(message))
    if (!shown.length) return rows.value.length || messages.length ? messages.slice(0, 4).reverse() : null

    const isAway = state.holdNewMessages
    const missed = messages.indexOf(shown.at(-1)!)
    // Below somebody who reads older messages, a new row would push them away.
    if (missed && !scrolling.value && (!isAway || state.autoScrolling)) {
      const kept = isAway || shown.length < KEPT ? shown : shown.slice(GOING)
      return [...kept, messages[Math.min(missed, SCREENFUL) - 1]!]
    }

    let whole = 1
    while (whole < shown.length && shown.at(-1 - whole) === messages[missed + whole]) whole++
    // On a slow phone the rows lag behind a busy room, and some messages were left out.
    const hasGap = whole < shown.length
    if (hasGap && whole >= SCREENFUL) return shown.slice(-whole)
    const isEnough = !hasGap && (above >= READY || (whole >= KEPT - GOING && !isAway))
    const before = isEnough ? [] : messages.slice(missed + whole, missed + whole + TOGETHER).reverse()
    if (before.length) return [...shown.slice(0, -whole), ...before, ...shown.slice(-whole)]
    return shown.length < rows.value.length ? shown : null
  }

  function work() {
    frame = 0
    const after = next()
    if (!after) return
    rows.value = after
    go()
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
