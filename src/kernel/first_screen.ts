/** Longest that anything waits for it: the player may have come to a page without pictures, or without a line. */
const PATIENCE = 4000

let end = () => {}
const shown = new Promise<void>((done) => (end = done))

/** The first thing that the player came to see is there. */
export const firstScreenShows = () => end()

let patience: ReturnType<typeof setTimeout> | undefined
/** What the first screen doesn't show waits for this, so that a slow line serves that screen first. */
export function afterFirstScreen() {
  patience ??= setTimeout(end, PATIENCE)
  return shown
}
