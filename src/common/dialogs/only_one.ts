import { navigator, type Opened } from '@/kernel/navigator'

/** Opens a dialog unless the last one is still there: pushes and refreshes ask for it again and again. */
export function onlyOne<T>(open: () => Opened<T>): () => Opened<T> {
  let last: Opened<T> | undefined
  return () => (last && navigator.layers.includes(last.layer) ? last : (last = open()))
}
