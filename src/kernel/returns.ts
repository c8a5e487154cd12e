import { inject, nextTick, onScopeDispose } from 'vue'
import { connections } from '@/platform/connectivity'
import { returnController } from './controller'
import { locator } from './locator'
import { reportError } from './logger'
import { type Layer, layerKey, navigator } from './navigator'

type Work = () => unknown

/** The functions that views passed to `onReturn()`, each with the layer that the view is in. */
const works = new Map<Work, Layer | null>()

/**
 * Reloads what the screen shows, because it may be outdated: a page is on top again, or the app is in front or
 * online again. Controllers come first, so that views needn't request the same data again.
 */
export async function reloadScreen() {
  const [first] = await connections()
  // Offline, nothing can be loaded. This function is called again when the phone is online.
  if (first === 'none') return
  const layers = navigator.page ? navigator.layers.slice(navigator.layers.indexOf(navigator.page)) : []
  for (const controller of locator.ownedBy(layers, layers[0] === navigator.layers[0]))
    returnController(controller)
  await nextTick()
  for (const [work, layer] of [...works])
    if (works.has(work) && (!layer || layers.includes(layer)))
      try {
        await work()
      } catch (error) {
        reportError(error)
      }
}

/** For views: runs `work` whenever the player returns to the page. Controllers have a method of this name instead. */
export function onReturn(work: Work) {
  // Wraps `work` in a new function, because two views may pass the same one.
  const mine = () => work()
  works.set(mine, inject(layerKey, null))
  onScopeDispose(() => works.delete(mine))
}

let top = 0
function follow() {
  const before = top
  top = navigator.page?.id ?? 0
  // Each new page gets a higher id, so a lower id than before means that an older page is on top again.
  if (top < before) void reloadScreen()
}
navigator.observe({ didPush: follow, didPop: follow, didRemove: follow, didReplace: follow })
