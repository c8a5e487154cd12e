import type { Directive } from 'vue'
import { State } from './controller'

/** A scroll position that outlives its page; `v-scroll` ties it to the element that scrolls. */
export class ScrollPosition extends State {
  offset = 0
  element: HTMLElement | null = null

  jumpTo(offset: number) {
    this.offset = offset
    this.element?.scrollTo({ top: offset, behavior: 'instant' })
  }

  animateTo(offset: number) {
    if (this.element) this.element.scrollTo({ top: offset, behavior: 'smooth' })
    else this.offset = offset
  }
}

const ends = new WeakMap<HTMLElement, () => void>()

function tie(element: HTMLElement, position: ScrollPosition) {
  const follow = () => (position.offset = element.scrollTop)
  position.element = element
  element.addEventListener('scroll', follow, { passive: true })
  ends.set(element, () => {
    element.removeEventListener('scroll', follow)
    if (position.element === element) position.element = null
  })
}

export const vScroll: Directive<HTMLElement, ScrollPosition> = {
  mounted(element, { value }) {
    // It begins at its top: to be set there would cost the page a layout.
    if (value.offset) element.scrollTop = value.offset
    tie(element, value)
  },
  updated(element, { value, oldValue }) {
    if (value === oldValue) return
    ends.get(element)?.()
    element.scrollTop = value.offset
    tie(element, value)
  },
  beforeUnmount: (element) => ends.get(element)?.(),
}
