import { inject, ref, watchEffect } from 'vue'
import { afterFrame } from './after_frame'
import { layerKey } from './navigator'

/**
 * Counts the frames that a page has shown since it came to rest, up to `last`. What is much to draw, and not seen at
 * once, comes piece by piece with them: a finger never waits for all of it.
 */
export function framesAtRest(last: () => number) {
  const frames = ref(0)
  const layer = inject(layerKey, null)
  watchEffect(() => {
    if (layer?.settled !== false && frames.value < last()) afterFrame(() => frames.value++)
  })
  return frames
}
