import { onScopeDispose, type Ref } from 'vue'

/** Passwords, codes and accounts, and all that is typed into a page where he pays or logs in. */
export const isSecret = (field: Element | null) => !!field?.closest('[type="password"], [data-secret]')

/**
 * A page in a frame may take the focus whenever it likes, and with it the keys that the player means for what lies above
 * it; neither `inert` nor hiding it prevents that. So the focus goes back at once. On the way a key can get lost: before
 * something secret is typed the frame is emptied, and before anything is once it has done so.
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
    // From one frame to another the focus goes unheard.
    else setTimeout(giveBack, 100, now)
  }

  const on = (event: string, heard: (target: HTMLElement) => void) =>
    addEventListener(event, ({ target }) => heard(target as HTMLElement), end)
  on('focusin', (field) => {
    if (isBelow() && (isSecret(field) || (hasTaken && field.matches('input, textarea')))) empty()
  })
  on('focusout', (field) => {
    left = field
    setTimeout(() => (left = null))
  })
  // Only afterwards can the focus be moved again.
  on('blur', () => setTimeout(giveBack, 0, left))
}
