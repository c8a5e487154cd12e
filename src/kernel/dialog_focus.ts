import { nextTick } from 'vue'
import { isTouchDevice } from '@/platform/touch_device'

/** For each open page or dialog, newest last: the element that had the focus before, and the element's ancestors. */
let trail: HTMLElement[][] = []

function tryFocus(element: HTMLElement) {
  const top = [...document.querySelectorAll('.layer:not(.layer-leave-active)')].at(-1)
  if (!top?.contains(element)) return false
  // Doesn't focus a text field on a phone, because that would open the on-screen keyboard.
  if (element.matches('input, textarea, iframe') && isTouchDevice()) return true
  element.focus({ preventScroll: true })
  return document.activeElement === element
}

/**
 * Removes the focus before a layer opens, and returns a function that restores it. If the focused button no longer
 * exists by then, its nearest remaining ancestor gets the focus, such as a game's tile. If a drawer has closed with
 * the button, the button that had opened the drawer gets it.
 */
export function leaveFocus() {
  // Some tests run in Node, where there is no document.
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
    const taken = isFree ? trail.findLast((around) => around.some(tryFocus)) : around
    trail = trail.filter((one) => one !== taken && one.at(-1)!.isConnected)
  }
}

/** Focuses a dialog and labels it with its heading, which may be drawn only after a file or an answer has loaded. */
export function enterDialog(dialog: HTMLElement) {
  if (!dialog.contains(document.activeElement)) dialog.focus({ preventScroll: true })
  const labelByHeading = () => {
    const heading = dialog.querySelector('h1, h2, h3, [role="heading"]')
    if (!heading) return false
    heading.id ||= `heading-${dialog.dataset.layer}`
    dialog.setAttribute('aria-labelledby', heading.id)
    return true
  }
  const changes = new MutationObserver(() => labelByHeading() && changes.disconnect())
  if (!labelByHeading()) changes.observe(dialog, { childList: true, subtree: true })
}
