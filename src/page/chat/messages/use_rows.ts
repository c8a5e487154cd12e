import { onBeforeUnmount, onMounted, type Ref, shallowRef, watch } from 'vue'
import type { ChatMessageBean } from '@/api/chat/chat_message_bean'
import type { ChatController } from '../chat_controller'

/** So many rows fill any phone. What lies further back is not shown on the way to the newest message. */
const SCREENFUL = 12
/** Rows kept while the newest message is in sight, and how many are let go at a time. */
const KEPT = 40
const LET_GO = 12

/**
 * The rows of the message list, the oldest first. They come and go one or two a frame, so that neither a burst of
 * messages nor a fast finger holds up the list.
 */
export function useRows(chat: ChatController, list: Ref<HTMLElement | null>) {
  const rows = shallowRef<ChatMessageBean[]>([])
  /** How far the reader can go up from here. */
  let above = 0
  let frame = 0

  function look() {
    const { scrollHeight, clientHeight, scrollTop } = list.value!
    above = (scrollHeight - clientHeight + scrollTop) / clientHeight
    go()
  }

  /** What the list shows next; nothing when it is as it should be. */
  function next(): ChatMessageBean[] | null {
    const { messages } = chat
    const shown = rows.value
    if (!shown.length || !messages.length)
      return shown.length || messages.length ? messages.slice(0, SCREENFUL).reverse() : null

    const behind = messages.indexOf(shown.at(-1)!)
    if (behind > 0 && behind <= SCREENFUL) return [...shown, messages[behind - 1]!]
    if (behind !== 0) return [...shown, messages[Math.min(SCREENFUL, messages.length) - 1]!]

    let whole = 0
    while (whole < shown.length && shown.at(-1 - whole) === messages[whole]) whole++
    if (whole < shown.length) return shown.slice(-whole)
    // Screens kept ready above the reader.
    const ready = chat.state.holdNewMessages ? 2 : 1
    if (above < ready && whole < messages.length)
      return [...messages.slice(whole, whole + 2).reverse(), ...shown]
    if (whole > KEPT && !chat.state.holdNewMessages) return shown.slice(LET_GO)
    return null
  }

  function work() {
    frame = 0
    const after = next()
    if (!after) return
    rows.value = after
    go()
  }
  const go = () => void (frame ||= requestAnimationFrame(work))

  watch(() => chat.messages, go, { deep: 1 })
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
