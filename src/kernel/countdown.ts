/**
 * Calls `tick` with the seconds left, at once and then every second until 0. The time stays right if the phone
 * sleeps or its clock is set back. The returned function stops the countdown.
 */
export function countdown(seconds: number, tick: (left: number) => void): () => void {
  const start = { date: Date.now(), ticks: performance.now() }
  // The clock can be set back, and `performance.now()` may stop while the phone sleeps: the larger time is right.
  const passed = () => Math.max(Date.now() - start.date, performance.now() - start.ticks)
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
