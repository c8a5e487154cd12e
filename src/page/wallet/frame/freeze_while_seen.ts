import { shallowRef, watch } from 'vue'
import { afterFrame } from '@/kernel/after_frame'
import { navigator } from '@/kernel/navigator'

/**
 * Returns the value of `get()`, updated only when a page or dialog above the calling page opens or closes. For lines
 * above a form: if one came or went while the player looks at the form, he would tap or type into a wrong field.
 */
export function freezeWhileSeen<T>(get: () => T) {
  const shown = shallowRef(get())
  watch(
    () => navigator.layers.findLast(({ kind }) => kind !== 'popup'),
    () => afterFrame(() => (shown.value = get())),
  )
  return shown
}
