import { nextTick, type Ref, watch } from 'vue'
import type { Id } from '@/kernel/record'

/** What arrives above the reader does not move him. */
export function keepPlace(box: Readonly<Ref<HTMLElement | null>>, rows: () => { id: Id | null }[]) {
  watch(rows, (now, before) => {
    const list = box.value
    const arrived = now.findIndex(({ id }) => id === before[0]?.id)
    if (!list?.scrollTop || arrived < 1) return
    const { scrollTop, scrollHeight } = list
    void nextTick(() => {
      // Not from where it is by now: the browser, too, moves it, and by rows that show others since.
      list.scrollTop = scrollTop + list.scrollHeight - scrollHeight
    })
  })
}
