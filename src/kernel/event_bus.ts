import { onScopeDispose } from 'vue'
import { reportError } from './logger'

/** The named events, each with what it tells. Whoever fires one adds it. */
// eslint-disable-next-line @typescript-eslint/no-empty-object-type
export interface Events {}
export type EventName = keyof Events & string
/** An event that tells nothing more than its name. */
export type NoData = Record<string, never>
type Told<N extends EventName> = NoData extends Events[N] ? [data?: Events[N]] : [data: Events[N]]

/** A named event. */
export class EventMessage {
  constructor(
    readonly type: string,
    readonly data: unknown = {},
  ) {}
}

type Listener = (event: object) => void

class EventBus {
  private readonly _listeners = new Set<Listener>()

  /**
   * Delivers after the firing code has returned, in the order of firing, to whoever listens at this moment.
   * So a log-in finishes its own steps before any page reacts to it.
   */
  fire(event: object) {
    const listeners = [...this._listeners]
    queueMicrotask(() => {
      for (const listener of listeners)
        if (this._listeners.has(listener))
          try {
            listener(event)
          } catch (error) {
            reportError(error)
          }
    })
  }

  /**
   * Every event of one kind, or all of them, until the page or the controller ends in whose set-up this is called;
   * returns a function that ends it earlier.
   */
  on<T extends object>(kind: new (...args: never[]) => T, heard: (event: T) => void): () => void
  on(kind: null, heard: (event: object) => void): () => void
  on(kind: (new (...args: never[]) => object) | null, heard: (event: never) => void) {
    const listener: Listener = (event) => {
      if (!kind || event instanceof kind) heard(event as never)
    }
    this._listeners.add(listener)
    const stop = () => void this._listeners.delete(listener)
    onScopeDispose(stop, true)
    return stop
  }
}

export class EventBusUtils {
  private static _instance = new EventBus()

  static getInstance() {
    return EventBusUtils._instance
  }

  /** Fires the named event. */
  static fire<N extends EventName>(type: N, ...[data]: Told<N>) {
    EventBusUtils._instance.fire(new EventMessage(type, data))
  }

  /** Hears the named events of the table, each by its own function. */
  static listen(events: { [N in EventName]?: (data: Events[N]) => void }) {
    return EventBusUtils._instance.on(EventMessage, ({ type, data }) => {
      if (Object.hasOwn(events, type)) (events as Record<string, (data: unknown) => void>)[type]!(data)
    })
  }
}
