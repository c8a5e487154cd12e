/*
 * Checks that `find` falls back to the picture's own address when the store lists a copy but never
 * answers `open`.
 */
import { expect, test, vi } from 'vitest'
import { pictureCache } from './picture_cache'

test('a picture whose stored copy does not come is shown from its own address', async () => {
  const address = 'https://a.test/banner.png'
  class SilentStore {
    postMessage([work]: string[], [port]: MessagePort[]) {
      if (work === 'all') port!.postMessage({ result: [address] })
    }
  }
  vi.stubGlobal('Worker', SilentStore)
  // Starts the store, which fills the list of known addresses that `find` consults.
  await pictureCache.copy('https://a.test/other.png')
  const found = pictureCache.find(address)
  expect(found).toBeInstanceOf(Promise)
  expect(await found).toBe(address)
})
