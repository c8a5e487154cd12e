import { type Directive, nextTick } from 'vue'
import { State } from './controller'

/** A scroll position that is kept after its page has closed. `v-scroll` links it to the element that scrolls. */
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

  /** Keeps the visible rows in place when new rows are added above them. Call this before the new rows are drawn. */
  async keepPlace() {
    const { element } = this
    if (!element?.scrollTop) return
    const { scrollTop, scrollHeight } = element
    await nextTick()
    // Starts from the old `scrollTop`: the browser may have changed it by itself, and wrongly where rows are reused.
    element.scrollTop = scrollTop + element.scrollHeight - scrollHeight
  }
}

type Follower = (top: number) => void
const followers = new WeakMap<Element, Set<Follower>>()

/**
 * Calls `follower` with the element's `scrollTop` after each scroll, until the returned function is called.
 * `scrollTop` is read once for all followers. Reading it again after a follower has changed the page would be slow.
 */
export function onScrolled(element: Element, follower: Follower) {
  let all = followers.get(element)
  if (!all) {
    const group = new Set<Follower>()
    followers.set(element, (all = group))
    const notify = () => {
      const { scrollTop } = element
      for (const each of group) each(scrollTop)
    }
    element.addEventListener('scroll', notify, { passive: true })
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
    // Does nothing for 0: a new element is there anyway, and setting `scrollTop` makes the browser lay out the page.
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
