import { onMounted, watch, watchPostEffect } from 'vue'
import { afterFrame } from '@/kernel/after_frame'

/** Lets a mouse wheel scroll a strip sideways. At the end of the strip, the wheel scrolls the page. */
function scrollByWheel(event: WheelEvent) {
  // Leaves these events to the browser: it scrolls sideways with a touch pad or the Shift key, and zooms with Ctrl.
  if (event.deltaX || event.shiftKey || event.ctrlKey) return
  const strip = event.currentTarget as HTMLElement
  const before = strip.scrollLeft
  strip.scrollLeft += getComputedStyle(strip).direction === 'rtl' ? -event.deltaY : event.deltaY
  if (strip.scrollLeft !== before) event.preventDefault()
}

/** Keeps the selected child of a scrolling strip in its middle, and lets a mouse wheel scroll the strip. */
export function centreSelected(strip: () => HTMLElement | null | undefined, selected: () => number) {
  function show(behavior: ScrollBehavior) {
    const around = strip()
    const child = around?.children[selected()] as HTMLElement | undefined
    if (!around || !child) return
    // A sticky child may be held at an edge. Measure its normal position.
    child.style.position = 'static'
    const [outer, inner] = [around.getBoundingClientRect(), child.getBoundingClientRect()]
    child.style.position = ''
    around.scrollBy({ left: inner.left + inner.width / 2 - outer.left - outer.width / 2, behavior })
  }
  watchPostEffect(() => strip()?.addEventListener('wheel', scrollByWheel))
  // Does nothing for the first child: it is visible anyway, and measuring makes the browser lay out the page.
  onMounted(() => selected() > 0 && show('instant'))
  // Waits until the new selection has been drawn: measuring makes the browser lay out the page, which takes time.
  watch(selected, () => afterFrame(() => show('smooth')))
}
