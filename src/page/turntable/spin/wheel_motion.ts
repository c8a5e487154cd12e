import { wantsLessMotion } from '@/platform/reduced_motion'

type Part = 'rays' | 'drum' | 'ring' | 'face'
/** Parts that are hidden at rest: `blur` shows while the wheel turns fast, `prize` when it has stopped. */
type HiddenPart = 'blur' | 'prize'
type Parts<P extends string> = Record<P, HTMLElement>

/** A keyframe: time in milliseconds, angle in degrees, scale, and the easing until the next one. */
type Step = [time: number, angle: number, size: number, easing?: string]

const WINDING = 600
const RETURN = 300
/** How many milliseconds the wheel takes to turn to the result. Then the prize begins to grow. */
const STOPPED = 3600

const WOUND_UP: Record<Part, string> = {
  rays: 'rotate(50deg) scale(0.8)',
  drum: 'scale(0.8)',
  ring: 'scale(0.8)',
  face: 'scale(0.8)',
}
const AT_REST: Record<Part, string> = { rays: 'none', drum: 'none', ring: 'none', face: 'none' }

/** The keyframes that turn the wheel until `place` is at the top. `place` is a fraction of a turn, from 0 to 1. */
const keyframesTo = (place: number): Record<Part, Step[]> => ({
  rays: [
    [0, 50, 0.8],
    [600, 0, 1],
  ],
  drum: [
    [0, 0, 0.8],
    [300, 20, 0.9],
    [600, 20, 1],
    [3300, 20, 1],
    [STOPPED, 0, 1],
  ],
  ring: [
    [0, 0, 0.8],
    [200, -35, 0.87],
    [600, -35, 1],
    [3300, -35, 1],
    [3500, 0, 1],
  ],
  face: [
    [0, 0, 0.8],
    [600, 0, 1, 'ease-in'],
    [1140, 5 * 360, 1, 'cubic-bezier(0.16, 1, 0.3, 1)'],
    [3300, (11 - place) * 360, 1],
  ],
})

/**
 * The animation of the prize wheel. It winds up after the tap, waits for the server's result, and then turns to it.
 * The browser runs that turn by itself, so it stays smooth even while the phone is busy.
 */
export class WheelMotion {
  private _windingUp: Promise<unknown> | undefined

  constructor(
    private readonly _parts: () => Parts<Part>,
    private readonly _hiddenParts: () => Parts<HiddenPart>,
  ) {}

  windUp() {
    this._windingUp ??= wantsLessMotion() ? Promise.resolve() : this._move(WOUND_UP, WINDING)
    return this._windingUp
  }

  /** Turns the wheel until `place` is at the top. Resolves to `false` if `rest()` was called before that. */
  async turnTo(place: number): Promise<boolean> {
    const pace = wantsLessMotion() ? 0 : 1
    const { blur, prize } = this._hiddenParts()
    try {
      await this.windUp()
      for (const [part, steps] of Object.entries(keyframesTo(place)) as [Part, Step[]][]) {
        const duration = steps.at(-1)![0]
        const frames = steps.map(([time, angle, size, easing = 'linear']) => ({
          offset: time / duration,
          transform: `rotate(${angle}deg) scale(${size})`,
          easing,
        }))
        this._parts()[part].animate(frames, { duration: duration * pace, fill: 'forwards' })
      }
      blur.animate({ opacity: [0, 0.9, 0.9, 0] }, { delay: 800 * pace, duration: 900 * pace })
      const forward = { opacity: [1, 1], transform: ['none', 'scale(1.2)'] }
      await prize.animate(forward, { delay: STOPPED * pace, duration: 200 * pace, fill: 'forwards' }).finished
      return true
    } catch {
      return false
    }
  }

  rest() {
    if (!this._windingUp) return
    this._windingUp = undefined
    void this._move(AT_REST, RETURN)
  }

  /** Moves all parts of the wheel from their current positions to those in `to`. */
  private _move(to: Record<Part, string>, time: number) {
    const parts = Object.entries(this._parts()) as [Part, HTMLElement][]
    const from = parts.map(([, element]) => getComputedStyle(element).transform)
    const duration = wantsLessMotion() ? 0 : time
    for (const element of [...Object.values(this._hiddenParts()), ...Object.values(this._parts())])
      for (const animation of element.getAnimations()) animation.cancel()
    const moves = parts.map(([part, element], i) =>
      element.animate({ transform: [from[i]!, to[part]] }, { duration, fill: 'forwards' }),
    )
    return moves[0]!.finished
  }
}
