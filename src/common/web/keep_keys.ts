import { onScopeDispose, type Ref } from 'vue'

/**
 * Whether the element is a field for passwords, codes or account numbers, or an iframe with a payment or login page.
 */
export const isSecret = (field: Element | null) => !!field?.closest('[type="password"], [data-secret]')

/**
 * Keeps a web page in a frame, such as a game, from receiving what the player types above it. The page can take the
 * focus at any time, even if it is `inert` or hidden, so the focus is moved back at once. A key may still get lost.
 * So `empty()` has to remove the page. It is called before a secret is typed. If the page has ever taken the focus,
 * it is called before any typing.
 */
export function keepKeysFrom(
  place: Readonly<Ref<HTMLElement | null>>,
  isBelow: () => boolean,
  empty: () => void,
) {
  let left: HTMLElement | null = null
  let hasTaken = false
  const end = new AbortController()
  onScopeDispose(() => end.abort())

  function giveBack(to: HTMLElement | null) {
    const now = document.activeElement as HTMLElement | null
    if (now?.tagName !== 'IFRAME' || !isBelow() || end.signal.aborted) return
    if (place.value?.contains(now)) {
      hasTaken = true
      now.blur()
      to?.focus({ preventScroll: true })
    } else if (hasTaken || isSecret(now)) empty()
    // Browsers report nothing when the focus moves from one frame to another, so check again.
    else setTimeout(giveBack, 100, now)
  }

  const on = (event: string, handle: (target: HTMLElement) => void) =>
    addEventListener(event, ({ target }) => handle(target as HTMLElement), end)
  on('focusin', (field) => {
    if (isBelow() && (isSecret(field) || (hasTaken && field.matches('input, textarea')))) empty()
  })
  on('focusout', (field) => {
    left = field
    setTimeout(() => (left = null))
  })
  // The focus can only be moved after this event.
  on('blur', () => setTimeout(giveBack, 0, left))
}
