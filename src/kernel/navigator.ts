import {
  type Component,
  inject,
  type InjectionKey,
  markRaw,
  nextTick,
  onScopeDispose,
  shallowReactive,
} from 'vue'
import { leaveFocus } from './dialog_focus'
import { type ControllerName, type Controllers, locator } from './locator'
import { lazyView, type LazyView, type PropsOf } from './lazy_view'
import { reportError } from './logger'

export type LayerKind = 'page' | 'dialog' | 'sheet' | 'popup'

/** All named routes with their arguments. Each feature adds its own to this interface. */
// eslint-disable-next-line @typescript-eslint/no-empty-object-type
export interface Routes {}
export type RouteName = keyof Routes & string
/** A route's name, with or without a query. */
export type RouteAddress = RouteName | `${RouteName}?${string}`
export type NoArguments = Record<string, never>
type ArgumentsOf<A extends RouteAddress> = Routes[A extends `${infer N extends RouteName}?${string}`
  ? N
  : A & RouteName]
/** The arguments of a page; they may be left out if it needs none. */
type Given<A extends RouteAddress> =
  NoArguments extends ArgumentsOf<A> ? [args?: ArgumentsOf<A>] : [args: ArgumentsOf<A>]

export interface LayerOptions {
  /** The path of a route, or any other name by which observers recognise the layer. */
  name?: string
  arguments?: object
  /** Whether a tap outside a dialog, sheet or pop-up closes it. */
  dismissible?: boolean
  /** Whether the back key may close the layer; called at each press. */
  mayGoBack?: () => boolean
  /** The colour that covers the screen around a dialog, sheet or pop-up. */
  mask?: string
  /** Whether observers aren't notified, as for drawers and suggestion lists. The back key still closes the layer. */
  quiet?: boolean
  /** Whether the app opened the layer by itself. The player then still counts as being on the layer below. */
  unasked?: boolean
}

/** One page, dialog, sheet or pop-up of the stack. */
export interface Layer extends Required<Omit<LayerOptions, 'name'>> {
  readonly id: number
  readonly kind: LayerKind
  readonly name: string | null
  readonly view: Component
  readonly props: Record<string, unknown>
  /** Whether the layer has finished sliding in. Pages below it are hidden from then on. */
  settled: boolean
  /** The earliest time to slide in, as `performance.now()` counts. Until then, the layer waits outside the screen. */
  comesAt: number
  /** Whether the layer disappears without an animation. */
  still: boolean
  /** Whether taps are ignored, because the player can't have seen yet what he taps. */
  sudden: boolean
  /** Returns the tab that is open, on pages with tabs. */
  tab: () => unknown
  /** Closes this layer, even if others are above it. Does nothing if it is already closed. */
  close(result?: unknown): void
}

/** Resolves with the result that the layer is closed with, or `undefined` if it is removed. */
export type Opened<T = unknown> = Promise<T | undefined> & { readonly layer: Layer }

export interface RouteObserver {
  didPush?(layer: Layer, previous: Layer | null): void
  /** `previous` is the layer now on top. */
  didPop?(layer: Layer, previous: Layer | null): void
  didRemove?(layer: Layer): void
  didReplace?(layer: Layer, old: Layer): void
}

/** The result that a view closes with, as declared by `defineEmits<{ close: [date: string] }>()`. */
type ResultOf<V> = PropsOf<V> extends { onClose?: (result: infer R) => unknown } ? R : unknown
/** Opens a view. Its props may be left out if it needs none. */
type Open = <V extends Component | LazyView>(
  view: V,
  ...shown: Record<never, never> extends PropsOf<V>
    ? [props?: PropsOf<V>, options?: LayerOptions]
    : [props: PropsOf<V>, options?: LayerOptions]
) => Opened<ResultOf<V>>

/** Runs before a page is created. Returns the route to open instead, or nothing to open the page. */
export type Guard = (route: string) => RouteAddress | null | void

export interface Route {
  view: Component | LazyView
  guards?: Guard[]
  /** Starts loading the page's data while its file is still loading; see `controllerFirst`. */
  begin?: (page: Layer) => unknown
}

const layers = shallowReactive<Layer[]>([])
const resolvers = new WeakMap<Layer, (result: unknown) => void>()
const observers: RouteObserver[] = []
const routes = new Map<string, Route>()
let nextId = 1

const top = () => layers.at(-1) ?? null
/** Whether this code runs directly in the handler of a tap or key, and not after an answer of the server. */
const isTapped = () => /^(click|submit|key|pointer|touch)/.test(globalThis.event?.type ?? '')
const notify = (event: keyof RouteObserver, ...about: unknown[]) => {
  for (const observer of [...observers])
    try {
      ;(observer[event] as ((...about: unknown[]) => void) | undefined)?.(...about)
    } catch (error) {
      reportError(error)
    }
}

function make(
  kind: LayerKind,
  view: Component | LazyView,
  props: Record<string, unknown>,
  options: LayerOptions,
) {
  const layer: Layer = shallowReactive<Layer>({
    id: nextId++,
    kind,
    name: options.name ?? null,
    view: markRaw(lazyView(view)),
    props,
    arguments: options.arguments ?? {},
    dismissible: options.dismissible ?? kind !== 'page',
    mayGoBack: options.mayGoBack ?? (() => true),
    mask: options.mask ?? (kind === 'popup' ? 'transparent' : 'var(--mask)'),
    quiet: options.quiet ?? false,
    unasked: options.unasked ?? false,
    settled: !layers.length,
    comesAt: 0,
    still: false,
    sudden: layers.length > 0 && (options.unasked || !isTapped()),
    tab: () => null,
    close: (result) => removeLayer(layer, result),
  })
  const result = new Promise<unknown>((done) => resolvers.set(layer, done))
  return Object.assign(result, { layer })
}

/** Observers are notified with `didPop` if the layer was on top and `asPop` is true, otherwise with `didRemove`. */
function removeLayer(layer: Layer, result?: unknown, asPop = true) {
  const at = layers.indexOf(layer)
  if (at < 0) return
  const onTop = at === layers.length - 1
  layer.still = !onTop
  layers.splice(at, 1)
  if (!layer.quiet)
    if (onTop && asPop) notify('didPop', layer, top())
    else notify('didRemove', layer)
  resolvers.get(layer)!(result)
  // Waits until the page has left the document, because it must not be drawn with a closed controller.
  void nextTick(() => locator.release(layer))
}

function open(
  kind: LayerKind,
  view: Component | LazyView,
  props: Record<string, unknown> = {},
  options: LayerOptions = {},
) {
  // Takes the focus from the layer below. Making it `inert` isn't enough: a game's frame would keep the focus.
  const giveFocusBack = leaveFocus()
  const opened = make(kind, view, props, options)
  const previous = top()
  layers.push(opened.layer)
  if (!opened.layer.quiet) notify('didPush', opened.layer, previous)
  void opened.then(giveFocusBack)
  return opened
}

const opener = (kind: LayerKind) =>
  ((view, props, options) => open(kind, view, props as Record<string, unknown>, options)) as Open

export function addRoutes(table: { [N in RouteName]?: Route }) {
  for (const [name, route] of Object.entries(table)) routes.set(name, route)
}

function routeOf(address: string) {
  const path = address.split('?')[0]!
  const route = routes.get(path)
  if (!route) throw new Error(`There is no route ${path}`)
  return route
}

/** Opens a route whose name the compiler can't check. */
const openNamed = (name: RouteAddress) => (navigator.toNamed as (name: string) => Opened)(name)

export const navigator = {
  /** All open layers, the lowest first. */
  layers: layers as readonly Layer[],

  get top() {
    return top()
  },

  /** The topmost layer that the player has opened, not the app by itself. */
  get place() {
    return layers.findLast(({ unasked }) => !unasked) ?? null
  },

  /** The topmost page; dialogs, sheets and pop-ups may lie above it. */
  get page() {
    return layers.findLast(({ kind }) => kind === 'page') ?? null
  },

  observe(observer: RouteObserver) {
    observers.push(observer)
    return () => void observers.splice(observers.indexOf(observer), 1)
  },

  /** Opens a route. If one of its guards returns another route, opens that route instead. */
  toNamed<A extends RouteAddress>(name: A, ...[args]: Given<A>): Opened {
    const { view, guards = [], begin } = routeOf(name)
    for (const guard of guards) {
      const instead = guard(name)
      if (instead) return openNamed(instead)
    }
    const opened = open('page', view, {}, { name, arguments: args })
    begin?.(opened.layer)
    return opened
  },

  /** Opens a page that has no route. */
  to: opener('page'),

  dialog: opener('dialog'),

  /** Opens a view that slides up from the bottom of the screen. */
  sheet: opener('sheet'),

  /** Opens a transparent layer over the whole screen. Its view positions itself, for example below a field. */
  popup: opener('popup'),

  /** Closes the topmost layer, unless it is the only one. */
  back(result?: unknown) {
    if (layers.length > 1) top()!.close(result)
  },

  /** Closes layers until one with this name is on top. Does nothing if there is none. */
  backUntil(name: string) {
    if (!layers.some((layer) => layer.name === name)) return
    while (top()!.name !== name) top()!.close()
  },

  /** Removes a layer, even if others are above it. Its promise resolves with `undefined`. */
  remove(layer: Layer) {
    removeLayer(layer, undefined, false)
  },

  replace<A extends RouteAddress>(old: Layer, name: A, ...given: Given<A>): Opened {
    const at = layers.indexOf(old)
    if (at < 0) return navigator.toNamed(name, ...given)
    const opened = make('page', routeOf(name).view, {}, { name, arguments: given[0] })
    old.still = true
    opened.layer.settled = old.settled
    layers.splice(at, 1, opened.layer)
    notify('didReplace', opened.layer, old)
    resolvers.get(old)!(undefined)
    void nextTick(() => locator.release(old))
    return opened
  },

  /** Handles the back key. Returns `false` if only the first page is open: then the system handles the key. */
  systemBack(): boolean {
    const layer = top()
    if (!layer || (layers.length === 1 && layer.mayGoBack())) return false
    if (layer.mayGoBack()) layer.close()
    return true
  },
}

export const layerKey: InjectionKey<Layer> = Symbol('layer')

/** Returns the layer that the calling view is in, to read its arguments or to close it. */
export function useLayer(): Layer {
  const layer = inject(layerKey)
  if (!layer) throw new Error('This view is not drawn in a layer')
  return layer
}

/** The arguments that the calling page was opened with. `_route` only sets their type. */
export const useArguments = <N extends RouteName>(_route: N) => useLayer().arguments as Routes[N]

/** Creates the controller of a page, or returns the existing one. It closes with the last page that uses it. */
export function useController<N extends ControllerName>(
  name: N,
  create: () => Controllers[N],
  tag?: string,
): Controllers[N] {
  const layer = inject(layerKey, null)
  const owner = layer ?? {}
  if (!layer) onScopeDispose(() => locator.release(owner))
  return locator.put(name, create, tag, owner)
}

/**
 * For `begin` of a route: loads the page's controller, which is smaller than the page, and creates it first, so that
 * its requests start early. The page still calls `useController`.
 *
 *     begin: controllerFirst('ReferEranController', async () => (await import('./refer')).ReferEranController)
 */
export const controllerFirst =
  <N extends ControllerName>(name: N, load: () => Promise<new () => Controllers[N]>) =>
  async (page: Layer) => {
    // If this fails, for example offline, the page creates the controller once its own file has loaded.
    const PageController = await load().catch(() => null)
    if (PageController && layers.includes(page)) locator.put(name, () => new PageController(), '', page)
  }
