import { TIME_TO_SEE } from './requests'

/**
 * A view that the player didn't open himself ignores taps at first: they were meant for what was there before. Call the
 * returned function when the view appears.
 */
export function blockEarlyTaps(view: { sudden: boolean }) {
  let timer: ReturnType<typeof setTimeout>
  return () => {
    clearTimeout(timer)
    timer = setTimeout(() => (view.sudden = false), TIME_TO_SEE)
  }
}
