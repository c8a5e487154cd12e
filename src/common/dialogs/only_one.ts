import { navigator, type Opened } from '@/kernel/navigator'

/** Wraps a function that opens a dialog. While the dialog is open, further calls return it and don't open another. */
export function onlyOne<T>(open: () => Opened<T>): () => Opened<T> {
  let last: Opened<T> | undefined
  return () => (last && navigator.layers.includes(last.layer) ? last : (last = open()))
}
