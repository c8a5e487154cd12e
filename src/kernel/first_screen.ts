import { ref } from 'vue'
import { afterFrame } from './after_frame'

/** Longest that anything waits for it: the player may have come to a page without pictures, or without a line. */
const WAIT_LIMIT = 4000

/** For views: whether that wait is over. */
export const isFirstScreenShown = ref(false)

let end = () => {}
const shown = new Promise<void>((done) => (end = done))
void shown.then(() => (isFirstScreenShown.value = true))

/** The first thing that the player came to see is there. */
export const firstScreenShows = () => void (isFirstScreenShown.value || afterFrame(end))

let timer: ReturnType<typeof setTimeout> | undefined
/** What the first screen doesn't show waits for this, so that a slow line serves that screen first. */
export function afterFirstScreen() {
  timer ??= setTimeout(end, WAIT_LIMIT)
  return shown
}
