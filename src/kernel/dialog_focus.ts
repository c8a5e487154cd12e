import { nextTick } from 'vue'

/** Takes the focus away, and gives what brings it back. */
export function leaveFocus() {
  // No document in tests of the logic.
  const left = globalThis.document?.activeElement as HTMLElement | null | undefined
  if (!left) return () => {}
  left.blur()
  return async () => {
    await nextTick()
    const { activeElement: now, body } = document
    const isFree = !now || now === body || !!now.closest('.layer-leave-active')
    // A field's keyboard would come up unasked.
    if (isFree && !left.matches('input, textarea, iframe')) left.focus({ preventScroll: true })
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
