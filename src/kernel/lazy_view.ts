import { type Component, defineAsyncComponent } from 'vue'
import { shouldSaveData } from '@/platform/connectivity'
import { reportError } from './logger'

/** A view that is loaded on demand: `() => import('./wallet_page.vue')`. */
export type LazyView = () => Promise<{ default: Component }>

/** The props of a view, which may be loaded later. A component written as a plain object accepts any props. */
export type PropsOf<V> = V extends () => Promise<{ default: infer C }>
  ? PropsOf<C>
  : V extends new (...args: never[]) => { $props: infer P }
    ? P
    : V extends (props: infer P, ...more: never[]) => unknown
      ? P
      : Record<string, unknown>

const made = new WeakMap<LazyView, Component>()
let waitingView: Component | undefined

/** Sets the view that is shown while another view takes long to load. */
export const setWaitingView = (view: Component) => (waitingView = view)

/**
 * Creates one component for each `import` function, so that a view opens without delay the second time. Inside a
 * view, call this in a plain `script`: a `script setup` would create a new function each time.
 */
export function lazyView(view: Component | LazyView): Component {
  if (typeof view !== 'function') return view
  const load = view as LazyView
  let component = made.get(load)
  if (!component) {
    component = defineAsyncComponent({
      loader: load,
      loadingComponent: waitingView,
      delay: 300,
      // Retries until the file has loaded, for example when the phone is online again.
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

/** Marks a view that most players open, to load it in advance: `view: soon(() => import('./wallet_page.vue'))`. */
export function soon(view: LazyView) {
  early.push(view)
  return view
}

/** Loads the views marked with `soon()` one by one while the app is idle. A loaded file may mark further views. */
export async function fetchSoon() {
  for (const view of early) {
    await new Promise((idle) => requestIdleCallback(idle))
    if (shouldSaveData()) return
    // If this fails, the view is loaded when it is opened.
    await view().catch(() => {})
  }
}
