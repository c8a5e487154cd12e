import { type Layer, navigator } from './navigator'

export interface InAppRouteListener {
  didInAppRoutePush?(route: Layer): void
  /** `previous` is the route now on top. */
  didInAppRoutePop?(route: Layer, previous: Layer | null): void
  didInAppRouteRemove?(): void
  didInAppRouteReplace?(): void
}

const without = <T>(items: T[], item: T) => {
  const at = items.indexOf(item)
  if (at >= 0) items.splice(at, 1)
}
const pathOf = (name: string | null) => name?.split('?')[0] ?? null

/** Keeps a list of the open routes, notifies listeners of its changes, and can close routes below the topmost one. */
export class InAppNavigatorObserver {
  static readonly _instance = new InAppNavigatorObserver()

  readonly listeners: InAppRouteListener[] = []
  /** Oldest first; dialogs and sheets included. */
  readonly routes: Layer[] = []
  /** The name of the route opened last, even if it is closed by now. */
  currentRouteName: string | null = null

  private constructor() {
    navigator.observe(this)
  }

  removeListener(listener: InAppRouteListener) {
    without(this.listeners, listener)
  }

  didPush(route: Layer) {
    this.currentRouteName = route.name
    this.routes.push(route)
    for (const listener of [...this.listeners]) listener.didInAppRoutePush?.(route)
  }

  didPop(route: Layer, previous: Layer | null) {
    without(this.routes, route)
    for (const listener of [...this.listeners]) listener.didInAppRoutePop?.(route, previous)
  }

  didRemove(route: Layer) {
    without(this.routes, route)
    for (const listener of [...this.listeners]) listener.didInAppRouteRemove?.()
  }

  didReplace(route: Layer, old: Layer) {
    without(this.routes, old)
    this.routes.push(route)
    for (const listener of [...this.listeners]) listener.didInAppRouteReplace?.()
  }

  /** Closes the oldest route with this path, even if others are above it. */
  removeRoute(name: string) {
    const route = this.routes.find((each) => pathOf(each.name) === name)
    if (route) navigator.remove(route)
  }

  /** Closes all routes with this name except the newest. */
  removeDuplicatePage(name: string) {
    const same = this.routes.filter((route) => route.name === name)
    for (const route of same.slice(0, -1)) navigator.remove(route)
  }
}
