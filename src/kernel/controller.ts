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
  /** Watchers made while the controller starts end with it, not with the page that asked for it first. */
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

/** Logic and state of a page or of the whole app. What it starts through these helpers ends with it. */
export abstract class Controller extends State {
  /** When it is registered. */
  onInit(): void | Promise<void> {}
  /** After the first frame that follows. */
  onReady(): void | Promise<void> {}
  /**
   * When others may have changed what it shows: its page is on top again, the app in front again, or the line back.
   * What is shown stays until the answer has come, and when none comes.
   */
  onReturn(): void | Promise<void> {}
  /** When its last owner is gone. */
  onClose(): void {}

  get isClosed(): boolean {
    return lifeOf(this).closed
  }

  /**
   * A piece with fields, timers and watchers of its own, which starts and ends with this controller:
   * `readonly deposit = this.part(new Deposit(this))`.
   */
  protected part<C extends Controller>(piece: C): C {
    const { parts, started } = lifeOf(this)
    parts.push(piece)
    if (started) startController(piece)
    this.own(() => closeController(piece))
    return piece
  }

  /** Runs `stop` at the latest when the controller ends; returns a function that runs it now. */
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
