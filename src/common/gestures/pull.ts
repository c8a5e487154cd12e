export interface Pull {
  /** Called while the finger pulls. `distance` is in pixels; it is negative if the finger pulls up. */
  moved(distance: number): void
  /** Called when the finger lets go; `speed` is in pixels per millisecond. */
  released(distance: number, speed: number): void
}

/** Whether a swipe, `down` or up, can still scroll `inner`, `outer` or an element between them. */
function canScroll(inner: Element, outer: Element, down: boolean) {
  for (let each: Element | null = inner; each; each = each === outer ? null : each.parentElement) {
    const rest = down ? each.scrollTop : each.scrollHeight - each.clientHeight - each.scrollTop
    if (rest > 1 && (down || /auto|scroll/.test(getComputedStyle(each).overflowY))) return true
  }
  return false
}

/** Whether the player has zoomed in with two fingers. A swipe then moves the visible part of the app. */
const isZoomed = () => visualViewport!.width < 0.9 * innerWidth

/** Reports when `box` is at its top and is pulled down; with `atEnd`, also when it is at its end and pulled up. */
export function onPull(box: HTMLElement, { moved, released }: Pull, { atEnd = false } = {}) {
  let state: 'waiting' | 'pulling' | 'ignored' = 'ignored'
  let x = 0
  let y = 0
  let down = true
  let distance = 0
  let speed = 0
  let time = 0

  function start(event: TouchEvent) {
    if (event.touches.length > 1 || isZoomed()) {
      if (state === 'waiting') state = 'ignored'
      return
    }
    state = 'waiting'
    distance = speed = 0
    x = event.touches[0]!.clientX
    y = event.touches[0]!.clientY
    // Listens on the touched element itself: if it is removed from the page, its events no longer reach `box`.
    event.target!.addEventListener('touchend', end, { once: true })
    event.target!.addEventListener('touchcancel', end, { once: true })
  }

  function move(event: TouchEvent) {
    const { clientX, clientY } = event.touches[0]!
    if (state === 'waiting') {
      const aside = Math.abs(clientX - x)
      const along = Math.abs(clientY - y)
      if (!aside && !along) return
      down = clientY > y
      const free = along > aside && (down || atEnd) && !event.defaultPrevented
      state = free && !canScroll(event.target as Element, box, down) ? 'pulling' : 'ignored'
      y = clientY
      time = event.timeStamp
    }
    if (state !== 'pulling') return
    if (event.cancelable) event.preventDefault()
    const now = down ? Math.max(0, clientY - y) : Math.min(0, clientY - y)
    if (event.timeStamp > time) speed = (now - distance) / (event.timeStamp - time)
    distance = now
    time = event.timeStamp
    moved(distance)
  }

  function end(event: Event) {
    const rested = event.timeStamp - time > 100
    if (state === 'pulling') released(distance, rested ? 0 : speed)
    state = 'ignored'
  }

  box.addEventListener('touchstart', start, { passive: true })
  box.addEventListener('touchmove', move, { passive: false })
  box.addEventListener('touchend', end)
  box.addEventListener('touchcancel', end)
}
