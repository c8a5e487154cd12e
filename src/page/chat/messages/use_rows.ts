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

  /** What the list shows next; nothing when it is as it should be. */
  function next(): ChatMessageBean[] | null {
    const { messages } = chat
    const shown = rows.value
    if (!messages.length) return shown.length ? [] : null
    if (!shown.length) return messages.slice(0, 4).reverse()

    const missed = messages.indexOf(shown.at(-1)!)
    const isFar = missed < 0 || missed > SCREENFUL
    if (missed < 0 || (missed && !scrolling.value))
      return [...shown, messages[isFar ? Math.min(SCREENFUL, messages.length) - 1 : missed - 1]!]

    let whole = 0
    while (whole < shown.length && shown.at(-1 - whole) === messages[missed + whole]) whole++
    if (whole < shown.length) return shown.slice(-whole)
    const isAway = chat.state.holdNewMessages
    if (whole > KEPT && !isAway) return shown.slice(GOING)
    const isEnough = above >= READY || (whole >= KEPT - GOING && !isAway)
    const before = messages.slice(missed + whole, missed + whole + TOGETHER).reverse()
    return isEnough || !before.length ? null : [...before, ...shown]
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
