import type { Directive } from 'vue'

const EVENTS = ['click', 'beforeinput', 'input']

function block(event: Event) {
  event.preventDefault()
  event.stopPropagation()
}

/**
 * Blocks taps and typing while its value is true, for example during a login. Unlike `inert`, it leaves the focus in
 * the field, so that the on-screen keyboard stays open.
 */
export const vHeld: Directive<HTMLElement, boolean> = (element, { value }) => {
  for (const event of EVENTS)
    if (value) element.addEventListener(event, block, true)
    else element.removeEventListener(event, block, true)
}
