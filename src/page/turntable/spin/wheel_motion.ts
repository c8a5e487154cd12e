import { wantsLessMotion } from '@/platform/reduced_motion'

type Part = 'rays' | 'drum' | 'ring' | 'face'
/** They show only while the wheel runs fast, and once it has stopped. */
type Guest = 'blur' | 'prize'
type Parts<P extends string> = Record<P, HTMLElement>

/** Milliseconds since the wheel was let go, degrees, size, and how it goes on from there. */
type Step = [time: number, angle: number, size: number, easing?: string]

const WINDING = 600
const RETURN = 300
/** When all has turned back and the prize comes forward. */
const STOPPED = 3600

const WOUND_UP: Record<Part, string> = {
  rays: 'rotate(50deg) scale(0.8)',
  drum: 'scale(0.8)',
  ring: 'scale(0.8)',
  face: 'scale(0.8)',
}
const AT_REST: Record<Part, string> = { rays: 'none', drum: 'none', ring: 'none', face: 'none' }

/** From the wound-up wheel to the place, a share of a turn, that comes to lie at the top. */
const wayTo = (place: number): Record<Part, Step[]> => ({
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
 * The wheel winds itself up under the finger, stays like that until the server has drawn, and then runs to what was won
 * in one go: once it is let go, nothing that a busy phone does can make it stutter.
 */
export class WheelMotion {
  private _windingUp: Promise<unknown> | undefined

  constructor(
    private readonly _parts: () => Parts<Part>,
    private readonly _guests: () => Parts<Guest>,
  ) {}

  windUp() {
    this._windingUp ??= wantsLessMotion() ? Promise.resolve() : this._move(WOUND_UP, WINDING)
    return this._windingUp
  }

  /** Tells whether it has got there; it has not when it was sent back to rest. */
  async turnTo(place: number): Promise<boolean> {
    const pace = wantsLessMotion() ? 0 : 1
    const { blur, prize } = this._guests()
    try {
      await this.windUp()
      for (const [part, steps] of Object.entries(wayTo(place)) as [Part, Step[]][]) {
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

  /** On from where each part is now. */
  private _move(to: Record<Part, string>, time: number) {
    const parts = Object.entries(this._parts()) as [Part, HTMLElement][]
    const from = parts.map(([, element]) => getComputedStyle(element).transform)
    const duration = wantsLessMotion() ? 0 : time
    for (const element of [...Object.values(this._guests()), ...Object.values(this._parts())])
      for (const animation of element.getAnimations()) animation.cancel()
    const moves = parts.map(([part, element], i) =>
      element.animate({ transform: [from[i]!, to[part]] }, { duration, fill: 'forwards' }),
    )
    return moves[0]!.finished
  }
}
