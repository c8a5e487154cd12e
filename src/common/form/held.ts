import type { Directive } from 'vue'

const EVENTS = ['mousedown', 'click', 'beforeinput', 'input']
let textBefore = ''

function block(event: Event) {
  // The focus may move to another field. Otherwise, what the player types afterwards would go to the old one.
  if (event.type === 'mousedown' && event.target instanceof HTMLInputElement) return
  event.preventDefault()
  event.stopPropagation()
  const input = event.target as HTMLInputElement
  if (event.type === 'beforeinput') textBefore = input.value
  // While the keyboard composes a word, browsers can't prevent typing. The typed letters are removed instead.
  if (event.type === 'input') input.value = textBefore
}

/**
 * Blocks taps and typing while its value is true, for example during a registration. Unlike `inert`, it leaves the
 * focus in the field, so that the on-screen keyboard stays open.
 */
export const vHeld: Directive<HTMLElement, boolean> = (element, { value }) => {
  for (const event of EVENTS)
    if (value) element.addEventListener(event, block, true)
    else element.removeEventListener(event, block, true)
}
