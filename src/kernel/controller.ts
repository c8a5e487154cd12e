import { effectScope, type EffectScope, reactive, toRaw, watch, type WatchOptions } from 'vue'
import { afterFrame } from './after_frame'
import { reportError } from './logger'

/** Fields of a state are observable: a view that reads one redraws when it changes. */
export abstract class State {
  constructor() {
    return reactive(this) as this
  }
}

type Stop = () => void

interface Life {
  /** Holds the controller's watchers, so that they stop with the controller, not with the page that created it. */
  scope: EffectScope
  stops: Set<Stop>
  parts: Controller[]
  started: boolean
  closed: boolean
}

const lives = new WeakMap<object, Life>()

function lifeOf(controller: object): Life {
  const key = toRaw(controller)
  let life = lives.get(key)
  if (!life)
    lives.set(
      key,
      (life = { scope: effectScope(true), stops: new Set(), parts: [], started: false, closed: false }),
    )
  return life
}

/** The logic and state of a page or of the whole app. Its timers and watchers stop when the controller closes. */
export abstract class Controller extends State {
  /** Called when the controller has been created. */
  onInit(): void | Promise<void> {}
  /** Called after `onInit()`, as soon as the next frame has been drawn. */
  onReady(): void | Promise<void> {}
  /**
   * Called when the page's data may be outdated: the page is on top again, or the app is in front or online again.
   * Keep showing the old data until the new data has loaded.
   */
  onReturn(): void | Promise<void> {}
  /** Called when the last page that uses the controller has closed. */
  onClose(): void {}

  get isClosed(): boolean {
    return lifeOf(this).closed
  }

  /**
   * Adds a part with its own fields, timers and watchers: `readonly deposit = this.part(new Deposit(this))`. The
   * part starts and closes with this controller.
   */
  protected part<C extends Controller>(piece: C): C {
    const { parts, started } = lifeOf(this)
    parts.push(piece)
    if (started) startController(piece)
    this.own(() => closeController(piece))
    return piece
  }

  /** Runs `stop` when the controller closes, or earlier when the returned function is called. */
  protected own(stop: Stop): Stop {
    const { stops, closed } = lifeOf(this)
    const once = () => {
      if (stops.delete(once)) stop()
    }
    stops.add(once)
    if (closed) once()
    return once
  }

  /** Runs `work` once after `delay` milliseconds, unless the returned function is called before. */
  protected after(delay: number, work: () => void): Stop {
    if (this.isClosed) return () => {}
    const timer = setTimeout(() => {
      cancel()
      work()
    }, delay)
    const cancel = this.own(() => clearTimeout(timer))
    return cancel
  }

  /** Runs `work` every `period` milliseconds until the returned function is called. */
  protected every(period: number, work: () => void): Stop {
    if (this.isClosed) return () => {}
    const timer = setInterval(work, period)
    return this.own(() => clearInterval(timer))
  }

  protected watch<T>(
    source: () => T,
    changed: (now: T, before: T | undefined) => void,
    options?: WatchOptions,
  ) {
    return this.own(lifeOf(this).scope.run(() => watch(source, changed as never, options))!)
  }
}

async function guarded(hook: () => void | Promise<void>) {
  try {
    await hook()
  } catch (error) {
    reportError(error)
  }
}

export function startController(controller: Controller) {
  const life = lifeOf(controller)
  life.started = true
  for (const part of life.parts) startController(part)
  life.scope.run(() => void guarded(() => controller.onInit()))
  afterFrame(() => {
    if (!life.closed) void guarded(() => controller.onReady())
  })
}

export function returnController(controller: Controller) {
  for (const part of lifeOf(controller).parts) returnController(part)
  void guarded(() => controller.onReturn())
}

export function closeController(controller: Controller) {
  const life = lifeOf(controller)
  if (life.closed) return
  life.closed = true
  void guarded(() => controller.onClose())
  for (const stop of [...life.stops]) stop()
  life.scope.stop()
}
