/*
 * Checks which drawings are remembered between runs of the app, and in which order. The test
 * stores a list as an earlier run would, reads it ahead, shows two pictures, then hides the page
 * to get the new list.
 */
import { expect, test, vi } from 'vitest'
import { KxSharedPrefsUtil } from '@/kernel/preferences'
import { holdDrawings, readDrawingsAhead } from './held_drawings'

const address = (name: string) => `${location.origin}/assets/images/vip/${name}.svg`
const isHidden = vi.spyOn(document, 'hidden', 'get')

/** Leaves the app, and returns the addresses that are stored for its next start. */
async function left() {
  isHidden.mockReturnValue(true)
  document.dispatchEvent(new Event('visibilitychange'))
  isHidden.mockReturnValue(false)
  return KxSharedPrefsUtil.getStringList('shownDrawings')
}

test('drawings that were seen in earlier runs are read again, the newest are remembered, and none that is gone', async () => {
  await KxSharedPrefsUtil.setStringList('shownDrawings', ['gone', 'logo_v0', 'logo_v1'].map(address))
  await holdDrawings()
  // The spy is set after `holdDrawings` has finished, so only decodes from here on are counted.
  const read = vi.spyOn(HTMLImageElement.prototype, 'decode')
  await readDrawingsAhead()
  expect((read.mock.contexts as HTMLImageElement[]).map(({ src }) => src)).toEqual(
    ['gone', 'logo_v0', 'logo_v1'].map(address),
  )

  const image = document.body.appendChild(new Image())
  const show = (src: string) => new Promise((done) => Object.assign(image, { src, onload: done }))
  await show(address('logo_v0'))
  await show('data:image/svg+xml,<svg xmlns="http://www.w3.org/2000/svg"/>')
  // The newest comes last: showing `logo_v0` again moves it behind `logo_v1`. Neither `gone` nor
  // the `data:` picture is in the list.
  expect(await left()).toEqual(['logo_v1', 'logo_v0'].map(address))
})
