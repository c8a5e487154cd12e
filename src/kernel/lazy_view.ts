import { type Component, defineAsyncComponent } from 'vue'
import { isLineSpared } from '@/platform/connectivity'
import { reportError } from './logger'

/** A view in a chunk of its own: `() => import('./wallet_page.vue')`. */
export type LazyView = () => Promise<{ default: Component }>

/** What a view takes, be it imported or in a chunk of its own. A plain object of options takes anything. */
export type PropsOf<V> = V extends () => Promise<{ default: infer C }>
  ? PropsOf<C>
  : V extends new (...args: never[]) => { $props: infer P }
    ? P
    : V extends (props: infer P, ...more: never[]) => unknown
      ? P
      : Record<string, unknown>

const made = new WeakMap<LazyView, Component>()
let whileAway: Component | undefined

/** What stands in for a view whose chunk takes its time. */
export const setWaitingView = (view: Component) => (whileAway = view)

/**
 * One component for each chunk, so that it is drawn at once when it is opened again. A view that shows one makes it in
 * a plain `script`: a `script setup` runs anew each time.
 */
export function lazyView(view: Component | LazyView): Component {
  if (typeof view !== 'function') return view
  const load = view as LazyView
  let component = made.get(load)
  if (!component) {
    component = defineAsyncComponent({
      loader: load,
      loadingComponent: whileAway,
      delay: 300,
      // A chunk that cannot be fetched comes when the connection does.
      onError(error, retry, _fail, attempts) {
        if (attempts === 3) reportError(error)
        setTimeout(retry, 500 * Math.min(attempts, 6))
      },
    })
    made.set(load, component)
  }
  return component
}

const early: LazyView[] = []

/** For what most players open: `view: soon(() => import('./wallet_page.vue'))` is there before it is asked for. */
export function soon(view: LazyView) {
  early.push(view)
  return view
}

/** Fetches those views one after the other, whenever the app is idle. They may name others in their turn. */
export async function fetchSoon() {
  for (const view of early) {
    await new Promise((idle) => requestIdleCallback(idle))
    if (isLineSpared()) return
    // Whoever opens it asks again.
    await view().catch(() => {})
  }
}
