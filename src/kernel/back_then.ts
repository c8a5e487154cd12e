import { onceMoving } from './after_frame'
import { navigator, type Opened } from './navigator'

/** How long a page needs to be gone. */
const GONE = 200

/** Closes the current page. The next one is built and asks for its data while that one goes, and follows it. */
export async function backThen(open: () => Opened | undefined) {
  const follows = performance.now() + GONE
  navigator.back()
  // To build a page takes long: first the other one moves.
  await new Promise<void>(onceMoving)
  const opened = open()
  if (opened) opened.layer.comesAt = follows
  return opened
}

/** Opens a route in place of the current page; not again when it is what lies below. */
export const backThenToNamed = (async (...[name, args]: Parameters<typeof navigator.toNamed>) =>
  backThen(() => (navigator.top?.name === name ? undefined : navigator.toNamed(name, args)))) as (
  ...page: Parameters<typeof navigator.toNamed>
) => Promise<unknown>
