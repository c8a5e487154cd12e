import { navigator, type Opened } from '@/kernel/navigator'

/** Wraps a function that opens a dialog. While it is open, a call returns this dialog instead of a second one. */
export function onlyOne<T>(open: () => Opened<T>): () => Opened<T> {
  let last: Opened<T> | undefined
  return () => (last && navigator.layers.includes(last.layer) ? last : (last = open()))
}
