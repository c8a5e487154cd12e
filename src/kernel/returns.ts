import { inject, nextTick, onScopeDispose } from 'vue'
import { connections } from '@/platform/connectivity'
import { returnController } from './controller'
import { locator } from './locator'
import { reportError } from './logger'
import { type Layer, layerKey, navigator } from './navigator'

type Work = () => unknown

/** What views want done, by the layer that they are drawn in. */
const works = new Map<Work, Layer | null>()

/**
 * Others may have changed what the screen shows: its page is on top again, the app in front again, or the line back.
 * Whoever shows it asks anew, controllers first: what they have taken up needs no second question.
 */
export async function returned() {
  const [first] = await connections()
  // When the line comes back, that is a return of its own.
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

/** For views; controllers have a hook of this name. Until the view ends in whose set-up this is called. */
export function onReturn(work: Work) {
  // The same function may be given twice.
  const mine = () => work()
  works.set(mine, inject(layerKey, null))
  onScopeDispose(() => works.delete(mine))
}

let top = 0
function follow() {
  const before = top
  top = navigator.page?.id ?? 0
  // A page that has just been opened is newer than all others.
  if (top < before) void returned()
}
navigator.observe({ didPush: follow, didPop: follow, didRemove: follow, didReplace: follow })
