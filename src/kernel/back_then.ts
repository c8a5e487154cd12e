import { onceMoving } from './after_frame'
import { navigator, type Opened } from './navigator'

/** How long the next page waits before it slides in, in milliseconds from when the current page begins to close. */
const CLOSING_TIME = 200

/** Closes the current page and opens the next one, which loads meanwhile and slides in when the first one is gone. */
export async function closeThenOpen(open: () => Opened | undefined) {
  const comesAt = performance.now() + CLOSING_TIME
  navigator.back()
  // Building a page blocks the script, so the closing animation has to start first.
  await new Promise<void>(onceMoving)
  const opened = open()
  if (opened) opened.layer.comesAt = comesAt
  return opened
}

/** Closes the current page and opens a route, unless that route is the page below. */
export const backThenToNamed = (async (...[name, args]: Parameters<typeof navigator.toNamed>) =>
  closeThenOpen(() => (navigator.top?.name === name ? undefined : navigator.toNamed(name, args)))) as (
  ...page: Parameters<typeof navigator.toNamed>
) => Promise<unknown>
