import { ref } from 'vue'
import { afterFrame } from './after_frame'

/** How long to wait for the first screen, in milliseconds. It may never load: the phone can be offline. */
const WAIT_LIMIT = 4000

/** Whether the first screen has loaded, or has taken too long. */
export const isFirstScreenShown = ref(false)

let end = () => {}
const shown = new Promise<void>((done) => (end = done))
void shown.then(() => (isFirstScreenShown.value = true))

/** Call this when the first screen shows its content. */
export const firstScreenShows = () => void (isFirstScreenShown.value || afterFrame(end))

let timer: ReturnType<typeof setTimeout> | undefined
/** Resolves once the first screen has loaded, or after 4 s. Requests that this screen doesn't need wait for that. */
export function afterFirstScreen() {
  timer ??= setTimeout(end, WAIT_LIMIT)
  return shown
}
