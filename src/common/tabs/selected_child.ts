import { onMounted, watch, watchPostEffect } from 'vue'
import { afterFrame } from '@/kernel/after_frame'

/** A mouse has no finger to flick with. At the end of the strip the page takes over. */
function turnByWheel(event: WheelEvent) {
  // Touch pads scroll sideways by themselves, and so does Shift.
  if (event.deltaX || event.shiftKey || event.ctrlKey) return
  const strip = event.currentTarget as HTMLElement
  const before = strip.scrollLeft
  strip.scrollLeft += getComputedStyle(strip).direction === 'rtl' ? -event.deltaY : event.deltaY
  if (strip.scrollLeft !== before) event.preventDefault()
}

/**
 * Scrolls a strip so that its selected child stands in the middle, or as near to it as the strip goes. Its other
 * children can be reached with a mouse, too.
 */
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
  watchPostEffect(() => strip()?.addEventListener('wheel', turnByWheel))
  // A strip begins at its first child. To measure that would cost the page a layout.
  onMounted(() => selected() > 0 && show('instant'))
  // A tab is marked at once. To measure the strip costs the page a layout, which it needs not wait for.
  watch(selected, () => afterFrame(() => show('smooth')))
}
