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

/** The pages that are opened by name, each with its arguments. Every feature adds its own. */
// eslint-disable-next-line @typescript-eslint/no-empty-object-type
export interface Routes {}
export type RouteName = keyof Routes & string
/** A route's name, with or without a query. */
export type RouteAddress = RouteName | `${RouteName}?${string}`
export type NoArguments = Record<string, never>
type ArgumentsOf<A extends RouteAddress> = Routes[A extends `${infer N extends RouteName}?${string}`
  ? N
  : A & RouteName]
/** May be left out when the page needs none. */
type Given<A extends RouteAddress> =
  NoArguments extends ArgumentsOf<A> ? [args?: ArgumentsOf<A>] : [args: ArgumentsOf<A>]

export interface LayerOptions {
  /** Seen by the observers; the path of a route, or a name of the caller's choice. */
  name?: string
  arguments?: object
  /** Whether a tap beside it closes it. Pages have nothing beside them. */
  dismissible?: boolean
  /** Whether the back key may close it; asked at each press. */
  mayGoBack?: () => boolean
  /** The colour of what lies around it. */
  mask?: string
  /** Closed by the back key like all others, but not seen by the observers: drawers, suggestion lists. */
  quiet?: boolean
  /** The app opens it, not the player: what he is doing below goes on. */
  unasked?: boolean
}

/** One page, dialog, sheet or pop-up of the stack. */
export interface Layer extends Required<Omit<LayerOptions, 'name'>> {
  readonly id: number
  readonly kind: LayerKind
  readonly name: string | null
  readonly view: Component
  readonly props: Record<string, unknown>
  /** It has slid in: pages below it need not be drawn. */
  settled: boolean
  /** When it may slide in, on the clock of `performance.now()`. Until then it stands beside the screen. */
  comesAt: number
  /** It goes without a movement. */
  still: boolean
  /** Where in the page the player is, for pages with tabs. */
  tab: () => unknown
  /** Closes exactly this layer, wherever it lies; does nothing once it is gone. */
  close(result?: unknown): void
}

/** The result that a layer is closed with (`undefined` when it was removed), and the handle that closes it. */
export type Opened<T = unknown> = Promise<T | undefined> & { readonly layer: Layer }

export interface RouteObserver {
  didPush?(layer: Layer, previous: Layer | null): void
  /** `previous` is the layer now on top. */
  didPop?(layer: Layer, previous: Layer | null): void
  didRemove?(layer: Layer): void
  didReplace?(layer: Layer, old: Layer): void
}

/** What a view closes with: `defineEmits<{ close: [date: string] }>()`. */
type ResultOf<V> = PropsOf<V> extends { onClose?: (result: infer R) => unknown } ? R : unknown
/** The props may be left out when the view needs none. */
type Open = <V extends Component | LazyView>(
  view: V,
  ...shown: Record<never, never> extends PropsOf<V>
    ? [props?: PropsOf<V>, options?: LayerOptions]
    : [props: PropsOf<V>, options?: LayerOptions]
) => Opened<ResultOf<V>>

/** Tells the route to open instead, or nothing. Runs before the page is made. */
export type Guard = (route: string) => RouteAddress | null | void

export interface Route {
  view: Component | LazyView
  guards?: Guard[]
  /** Begins to ask for what the page shows while its file is still on its way; see `controllerFirst`. */
  begin?: (page: Layer) => unknown
}

const layers = shallowReactive<Layer[]>([])
const dones = new WeakMap<Layer, (result: unknown) => void>()
const observers: RouteObserver[] = []
const routes = new Map<string, Route>()
let nextId = 1

const top = () => layers.at(-1) ?? null
const tell = (event: keyof RouteObserver, ...about: unknown[]) => {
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
    tab: () => null,
    close: (result) => take(layer, result),
  })
  const result = new Promise<unknown>((done) => dones.set(layer, done))
  return Object.assign(result, { layer })
}

/** Takes a layer off the stack: a pop when it lies on top, else a removal. */
function take(layer: Layer, result?: unknown, asPop = true) {
  const at = layers.indexOf(layer)
  if (at < 0) return
  const onTop = at === layers.length - 1
  layer.still = !onTop
  layers.splice(at, 1)
  if (!layer.quiet)
    if (onTop && asPop) tell('didPop', layer, top())
    else tell('didRemove', layer)
  dones.get(layer)!(result)
  // Once the page has left the document, so that nothing draws a closed controller.
  void nextTick(() => locator.release(layer))
}

function open(
  kind: LayerKind,
  view: Component | LazyView,
  props: Record<string, unknown> = {},
  options: LayerOptions = {},
) {
  // `inert` alone would leave the focus, and the keyboard, inside a game's frame.
  const giveFocusBack = leaveFocus()
  const opened = make(kind, view, props, options)
  const previous = top()
  layers.push(opened.layer)
  if (!opened.layer.quiet) tell('didPush', opened.layer, previous)
  void opened.then(giveFocusBack)
  return opened
}

const opener = (kind: LayerKind) =>
  ((view, props, options) => open(kind, view, props as Record<string, unknown>, options)) as Open

/** Each feature adds its own. */
export function addRoutes(table: { [N in RouteName]?: Route }) {
  for (const [name, route] of Object.entries(table)) routes.set(name, route)
}

function routeOf(address: string) {
  const path = address.split('?')[0]!
  const route = routes.get(path)
  if (!route) throw new Error(`There is no route ${path}`)
  return route
}

/** For a name that is only known when it runs. */
const openNamed = (name: RouteAddress) => (navigator.toNamed as (name: string) => Opened)(name)

export const navigator = {
  /** From the bottom up. Read it; only the navigator changes it. */
  layers: layers as readonly Layer[],

  get top() {
    return top()
  },

  /** The topmost layer that the player has opened. */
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

  /** Opens a page of the route table, or the page that one of its guards names instead. */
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

  /** From the lower edge of the screen. */
  sheet: opener('sheet'),

  /** Over the whole screen, see-through; the view places itself at the field it belongs to. */
  popup: opener('popup'),

  /** Closes the topmost layer. The last one stays. */
  back(result?: unknown) {
    if (layers.length > 1) top()!.close(result)
  },

  /** Closes layers until one of this name is on top; nothing when there is none. */
  backUntil(name: string) {
    if (!layers.some((layer) => layer.name === name)) return
    while (top()!.name !== name) top()!.close()
  },

  /** Takes a layer out wherever it lies; whoever waits for it gets no result. */
  remove(layer: Layer) {
    take(layer, undefined, false)
  },

  replace<A extends RouteAddress>(old: Layer, name: A, ...given: Given<A>): Opened {
    const at = layers.indexOf(old)
    if (at < 0) return navigator.toNamed(name, ...given)
    const opened = make('page', routeOf(name).view, {}, { name, arguments: given[0] })
    old.still = true
    opened.layer.settled = old.settled
    layers.splice(at, 1, opened.layer)
    tell('didReplace', opened.layer, old)
    dones.get(old)!(undefined)
    void nextTick(() => locator.release(old))
    return opened
  },

  /** The system's back key. Tells whether it had something to close or to refuse. */
  systemBack(): boolean {
    const layer = top()
    if (!layer || (layers.length === 1 && layer.mayGoBack())) return false
    if (layer.mayGoBack()) layer.close()
    return true
  },
}

export const layerKey: InjectionKey<Layer> = Symbol('layer')

/** The layer that a view is drawn in: its arguments, and the handle that closes it. */
export function useLayer(): Layer {
  const layer = inject(layerKey)
  if (!layer) throw new Error('This view is not drawn in a layer')
  return layer
}

/** What the page of this route was opened with. */
export const useArguments = <N extends RouteName>(_route: N) => useLayer().arguments as Routes[N]

/** Registers the controller of a page; it ends with the last page that registered it. */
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
 * For a route whose page registers a controller by `useController`: it is smaller than the view, and there before it.
 *
 *     begin: controllerFirst('ReferEranController', async () => (await import('./refer')).ReferEranController)
 */
export const controllerFirst =
  <N extends ControllerName>(name: N, load: () => Promise<new () => Controllers[N]>) =>
  async (page: Layer) => {
    // Without a line the view waits for its file, and brings the controller along.
    const PageController = await load().catch(() => null)
    if (PageController && layers.includes(page)) locator.put(name, () => new PageController(), '', page)
  }
