/**
 * Tells the seconds left, at once and at every full second until 0. It reads the clock, so a phone that slept
 * shows the right time when it wakes up.
 */
export function countdown(seconds: number, tick: (left: number) => void): () => void {
  const end = Date.now() + seconds * 1000
  let timer: ReturnType<typeof setTimeout> | undefined
  const step = () => {
    const rest = end - Date.now()
    const left = Math.max(0, Math.ceil(rest / 1000))
    timer = left ? setTimeout(step, rest - (left - 1) * 1000 + 1) : undefined
    tick(left)
  }
  step()
  return () => clearTimeout(timer)
}
