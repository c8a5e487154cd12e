import { onBeforeUnmount, onMounted, type Ref, shallowRef, watch } from 'vue'
import type { ChatMessageBean } from '@/api/chat/chat_message_bean'
import { scrolling } from '@/common/lists/scrolling'
import type { ChatController } from '../chat_controller'

/** How many rows fill the screen of any phone. If more new messages are waiting, only the newest are shown at first. */
const SCREENFUL = 12
/** While the newest message is on screen: if the list has `KEPT` rows, a new row removes the `GOING` oldest ones. */
const KEPT = 24
const GOING = 8
/** How many rows are added in one frame. A few take hardly longer than one. */
const TOGETHER = 3
/** How many screens of older messages are prepared above the visible ones. */
const READY = 3

/**
 * The rows of the message list, oldest first. Only a few are added in each frame, so that scrolling stays smooth even
 * when many messages arrive. New messages wait until the player has stopped scrolling.
 */
export function useRows(chat: ChatController, list: Ref<HTMLElement | null>) {
  const rows = shallowRef<ChatMessageBean[]>([])
  /** How many screens of rows there are above the visible ones now. */
  let above = 0
  let frame = 0

  /** The messages to show from the next frame on, newest first. */
  function next(): ChatMessageBean[] {
    const { messages, state } = chat
    const standing = new Set(rows.value)
    const shown = messages.filter((message) => standing.has(message))
    if (!shown.length) return messages.slice(0, 4)

    const isAway = state.holdNewMessages
    const missed = messages.indexOf(shown[0]!)
    // Adds new messages only if the player isn't scrolling or reading: the text would move away under his eyes.
    if (missed && !scrolling.value && (!isAway || state.autoScrolling)) {
      const last = Math.min(missed, SCREENFUL)
      const kept = isAway || shown.length < KEPT ? shown : shown.slice(0, -GOING)
      return [...messages.slice(Math.max(0, last - TOGETHER), last), ...kept]
    }

    let whole = 1
    while (whole < shown.length && shown[whole] === messages[missed + whole]) whole++
    // Whether messages are missing between two rows, because the list has skipped them.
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
    // After a new message, waits one frame longer, so that several messages can be added together.
    if (after.at(-1) === before.at(-1)) schedule()
    else frame = requestAnimationFrame(() => (frame = requestAnimationFrame(work)))
  }
  const schedule = () => void (frame ||= requestAnimationFrame(work))

  /** Called when the player has scrolled, or the rows have changed their height. */
  function measure() {
    if (!list.value) return
    const { scrollHeight, clientHeight, scrollTop } = list.value
    above = (scrollHeight - clientHeight + scrollTop) / clientHeight
    schedule()
  }

  watch([() => chat.messages, scrolling], schedule)
  work()
  onMounted(() => {
    const sizes = new ResizeObserver(measure)
    sizes.observe(list.value!.firstElementChild!)
    onBeforeUnmount(() => {
      sizes.disconnect()
      cancelAnimationFrame(frame)
    })
  })
  return { rows, measure }
}
