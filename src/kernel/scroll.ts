import { type Directive, nextTick } from 'vue'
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

  /** What has just arrived above the reader, and is not drawn yet, does not move him. */
  async keepPlace() {
    const { element } = this
    if (!element?.scrollTop) return
    const { scrollTop, scrollHeight } = element
    await nextTick()
    // Not from where it is by now: the browser, too, moves it, and by rows that show others since.
    element.scrollTop = scrollTop + element.scrollHeight - scrollHeight
  }
}

type Follower = (top: number) => void
const followers = new WeakMap<Element, Set<Follower>>()

/**
 * Tells where an element has scrolled to, until the function that it gives is called. The offset is read once for all:
 * asked after one of them has changed the page, the browser would lay it out twice in a frame.
 */
export function onScrolled(element: Element, follower: Follower) {
  let all = followers.get(element)
  if (!all) {
    const told = new Set<Follower>()
    followers.set(element, (all = told))
    const tell = () => {
      const { scrollTop } = element
      for (const each of told) each(scrollTop)
    }
    element.addEventListener('scroll', tell, { passive: true })
  }
  all.add(follower)
  return () => void all.delete(follower)
}

const ends = new WeakMap<HTMLElement, () => void>()

function tie(element: HTMLElement, position: ScrollPosition) {
  position.element = element
  const end = onScrolled(element, (top) => (position.offset = top))
  ends.set(element, () => {
    end()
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
