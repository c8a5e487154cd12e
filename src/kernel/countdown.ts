/**
 * Tells the seconds left, at once and at every full second until 0. A phone that slept shows the right time when it
 * wakes up, and one whose clock is set back does not begin anew.
 */
export function countdown(seconds: number, tick: (left: number) => void): () => void {
  const begun = { date: Date.now(), ticks: performance.now() }
  // The one can be set, the other may stop during a sleep.
  const passed = () => Math.max(Date.now() - begun.date, performance.now() - begun.ticks)
  let timer: ReturnType<typeof setTimeout> | undefined
  const step = () => {
    const rest = seconds * 1000 - passed()
    const left = Math.max(0, Math.ceil(rest / 1000))
    timer = left ? setTimeout(step, rest - (left - 1) * 1000 + 1) : undefined
    tick(left)
  }
  step()
  return () => clearTimeout(timer)
}
