import { wantsLessMotion } from '@/platform/reduced_motion'

const ease = (done: number) => done * done * (3 - 2 * done)

/** Scrolls a list to `target` in a set time. A touch stops the scrolling. Resolves to whether it reached `target`. */
export function glide(list: HTMLElement, target: number, milliseconds: number): Promise<boolean> {
  return new Promise((finished) => {
    const from = list.scrollTop
    const start = performance.now()
    const end = (hasArrived: boolean) => {
      cancelAnimationFrame(frame)
      list.removeEventListener('pointerdown', stop)
      finished(hasArrived)
    }
    const stop = () => end(false)
    const step = (now: number) => {
      const done = wantsLessMotion() ? 1 : Math.min(1, Math.max(0, now - start) / milliseconds)
      list.scrollTop = from + (target - from) * ease(done)
      if (done < 1 && list.isConnected) frame = requestAnimationFrame(step)
      else end(done === 1)
    }
    let frame = requestAnimationFrame(step)
    list.addEventListener('pointerdown', stop, { once: true })
  })
}
