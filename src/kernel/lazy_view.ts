import { type Component, defineAsyncComponent } from 'vue'

/** A view in a chunk of its own: `() => import('./wallet_page.vue')`. */
export type LazyView = () => Promise<{ default: Component }>

const made = new WeakMap<LazyView, Component>()
let whileFailed: Component | undefined

/** What stands in for a view whose chunk could not be fetched; it may emit nothing and offer a retry. */
export const setFailedView = (view: Component) => (whileFailed = view)

/** One component for each chunk, so that it is drawn at once when it is opened again. */
export function lazyView(view: Component | LazyView): Component {
  if (typeof view !== 'function') return view
  const load = view as LazyView
  let component = made.get(load)
  if (!component) {
    component = defineAsyncComponent({
      loader: load,
      delay: 0,
      errorComponent: whileFailed,
      onError(_error, retry, fail, attempts) {
        if (attempts <= 2) setTimeout(retry, 500 * attempts)
        else {
          made.delete(load)
          fail()
        }
      },
    })
    made.set(load, component)
  }
  return component
}
