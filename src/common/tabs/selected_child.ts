import { onMounted, watch } from 'vue'
import { afterFrame } from '@/kernel/after_frame'

/** Scrolls a strip so that its selected child stands in the middle, or as near to it as the strip goes. */
export function centreSelected(strip: () => HTMLElement | null | undefined, selected: () => number) {
  function show(behavior: ScrollBehavior) {
    const around = strip()
    const child = around?.children[selected()] as HTMLElement | undefined
    if (!around || !child) return
    // A sticky child may stand at an edge now; its own place counts.
    child.style.position = 'static'
    const [outer, inner] = [around.getBoundingClientRect(), child.getBoundingClientRect()]
    child.style.position = ''
    around.scrollBy({ left: inner.left + inner.width / 2 - outer.left - outer.width / 2, behavior })
  }
  // A strip begins at its first child. To measure that would cost the page a layout.
  onMounted(() => selected() > 0 && show('instant'))
  // A tab is marked at once. To measure the strip costs the page a layout, which it needs not wait for.
  watch(selected, () => afterFrame(() => show('smooth')))
}
