import { inject, ref, watchEffect } from 'vue'
import { afterFrame } from './after_frame'
import { layerKey } from './navigator'

/**
 * Counts the frames drawn since the page has finished sliding in, up to `last`. A long page draws one more section
 * with each frame, so that it reacts to taps in between.
 */
export function framesAtRest(last: () => number) {
  const frames = ref(0)
  const layer = inject(layerKey, null)
  watchEffect(() => {
    if (layer?.settled !== false && frames.value < last()) afterFrame(() => frames.value++)
  })
  return frames
}
