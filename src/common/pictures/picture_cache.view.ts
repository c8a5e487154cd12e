/*
 * Checks that `keep` downloads only the picture that the store doesn't have yet.
 */
import { expect, test, vi } from 'vitest'
import { pictureCache } from './picture_cache'

test('pictures that are stored on the device are not loaded again at each start', async () => {
  const [kept, fresh] = ['kept', 'fresh'].map((name) => `${location.origin}/${name}.png`)
  class Store {
    postMessage([work]: string[], [port]: MessagePort[]) {
      port!.postMessage({ result: work === 'all' ? [kept] : [] })
    }
  }
  vi.stubGlobal('Worker', Store)
  const loads = vi.spyOn(window, 'fetch').mockImplementation(async () => new Response('a picture'))

  // Both pictures are shown before the store has reported which ones it has.
  pictureCache.keep(kept!)
  pictureCache.keep(fresh!)
  // Storing starts only after the network has been quiet for half a second and the page is idle,
  // so the test polls instead of checking at once.
  await expect.poll(() => loads.mock.calls.map(([address]) => address), { timeout: 5000 }).toEqual([fresh])
})
