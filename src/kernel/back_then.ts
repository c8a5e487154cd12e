import { onceMoving } from './after_frame'
import { navigator, type Opened } from './navigator'

/** The next page slides in this many milliseconds after the current page has begun to close. */
const CLOSING_TIME = 200

/** Closes the current page and opens a new one. The new page loads meanwhile, and slides in after the old one. */
export async function closeThenOpen(open: () => Opened | undefined) {
  const comesAt = performance.now() + CLOSING_TIME
  navigator.back()
  // Waits until the old page has started to slide out. Building the new page blocks the main thread and would delay
  // that animation.
  await new Promise<void>(onceMoving)
  const opened = open()
  if (opened) opened.layer.comesAt = comesAt
  return opened
}

/** Closes the current page and opens a route. If the page below already has this route, only closes the page. */
export const backThenToNamed = (async (...[name, args]: Parameters<typeof navigator.toNamed>) =>
  closeThenOpen(() => (navigator.top?.name === name ? undefined : navigator.toNamed(name, args)))) as (
  ...page: Parameters<typeof navigator.toNamed>
) => Promise<unknown>
