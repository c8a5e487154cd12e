import { onScopeDispose } from 'vue'
import { reportError } from './logger'

/** All named events with their data. The file that fires an event adds it to this interface. */
// eslint-disable-next-line @typescript-eslint/no-empty-object-type
export interface Events {}
export type EventName = keyof Events & string
/** For events without data. */
export type NoData = Record<string, never>
type DataArgument<N extends EventName> = NoData extends Events[N] ? [data?: Events[N]] : [data: Events[N]]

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
   * Calls the listeners after the calling code has finished: a login, for instance, is complete before pages react.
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
   * Calls `handle` with each event of the class `kind`, or with all events for `null`. Stops when the page or
   * controller that called this ends, or when the returned function is called.
   */
  on<T extends object>(kind: new (...args: never[]) => T, handle: (event: T) => void): () => void
  on(kind: null, handle: (event: object) => void): () => void
  on(kind: (new (...args: never[]) => object) | null, handle: (event: never) => void) {
    const listener: Listener = (event) => {
      if (!kind || event instanceof kind) handle(event as never)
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

  static fire<N extends EventName>(type: N, ...[data]: DataArgument<N>) {
    EventBusUtils._instance.fire(new EventMessage(type, data))
  }

  /** Calls a function for each named event: `listen({ login: () => … })`. Stops like `on()`. */
  static listen(events: { [N in EventName]?: (data: Events[N]) => void }) {
    return EventBusUtils._instance.on(EventMessage, ({ type, data }) => {
      if (Object.hasOwn(events, type)) (events as Record<string, (data: unknown) => void>)[type]!(data)
    })
  }
}
