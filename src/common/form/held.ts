import type { Directive } from 'vue'

const EVENTS = ['click', 'beforeinput', 'input']

function refuse(event: Event) {
  event.preventDefault()
  event.stopPropagation()
}

/**
 * Refuses taps and typed text while its value is true, such as during a login. Unlike `inert`, it leaves the focus in the
 * field, and so the keyboard open.
 */
export const vHeld: Directive<HTMLElement, boolean> = (element, { value }) => {
  for (const event of EVENTS)
    if (value) element.addEventListener(event, refuse, true)
    else element.removeEventListener(event, refuse, true)
}
