import { nextTick } from 'vue'
import { isTouchDevice } from '@/platform/touch_device'

/** What had the focus each time something opened, the newest last, and all that it stood in, up to its layer. */
let trail: HTMLElement[][] = []

function takesFocus(element: HTMLElement) {
  const top = [...document.querySelectorAll('.layer:not(.layer-leave-active)')].at(-1)
  if (!top?.contains(element)) return false
  // It would bring up the on-screen keyboard unasked.
  if (element.matches('input, textarea, iframe') && isTouchDevice()) return true
  element.focus({ preventScroll: true })
  return document.activeElement === element
}

/**
 * Takes the focus away for what opens, and gives a function that brings it back. The button that was pressed may be gone
 * by then. Then what it stood in gets the focus, such as the tile of a game; or, if that went with a drawer, the button
 * that had opened the drawer.
 */
export function leaveFocus() {
  // No document in tests of the logic.
  const left = globalThis.document?.activeElement as HTMLElement | null | undefined
  if (!left) return () => {}
  const layer = left.closest('.layer')
  const around = [left]
  while (layer && around.at(-1) !== layer) around.push(around.at(-1)!.parentElement!)
  if (layer) trail.push(around)
  left.blur()
  return async () => {
    await nextTick()
    const { activeElement: now, body } = document
    const isFree = !now || now === body || !!now.closest('.layer-leave-active')
    const taken = isFree ? trail.findLast((around) => around.some(takesFocus)) : around
    trail = trail.filter((one) => one !== taken && one.at(-1)!.isConnected)
  }
}

/** A dialog has the focus, and the name of its heading, which may come with a chunk or an answer. */
export function enterDialog(dialog: HTMLElement) {
  if (!dialog.contains(document.activeElement)) dialog.focus({ preventScroll: true })
  const isNamed = () => {
    const heading = dialog.querySelector('h1, h2, h3, [role="heading"]')
    if (!heading) return false
    heading.id ||= `heading-${dialog.dataset.layer}`
    dialog.setAttribute('aria-labelledby', heading.id)
    return true
  }
  const changes = new MutationObserver(() => isNamed() && changes.disconnect())
  if (!isNamed()) changes.observe(dialog, { childList: true, subtree: true })
}
