import { navigator, type Opened } from '@/kernel/navigator'

/** Wraps a function that opens a dialog, so that there is only one, however often pushes and reloads call it. */
export function onlyOne<T>(open: () => Opened<T>): () => Opened<T> {
  let last: Opened<T> | undefined
  return () => (last && navigator.layers.includes(last.layer) ? last : (last = open()))
}
