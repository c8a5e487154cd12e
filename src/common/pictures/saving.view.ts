/*
 * Follows pictures from a drawn element or base64 text to the gallery. The replaced addToGallery
 * records what would be saved, and told collects the kinds of toasts; both records are emptied
 * after each test.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { render } from 'vitest-browser-vue'
import { h } from 'vue'
import { navigator } from '@/kernel/navigator'
import * as gallery from '@/platform/gallery'
import { KxToastWidget } from '../toasts/kx_toast_widget'
import { KxImageUtil } from './kx_image_util'

// The module keeps its real behaviour, but its functions can be watched and replaced one by one.
vi.mock('@/platform/gallery', { spy: true })
const taken = vi.mocked(gallery.addToGallery)
const told: string[] = []

beforeEach(() => {
  taken.mockResolvedValue(true)
  for (const kind of ['showSuccess', 'showError', 'showWarning'] as const)
    vi.spyOn(KxToastWidget, kind).mockImplementation(() => void told.push(kind))
})
afterEach(() => {
  vi.clearAllMocks()
  told.length = 0
})

test('what an element shows is saved at three times its size, with its pictures', async () => {
  const style = 'width: 40px; height: 20px; background: rgb(0 0 255)'
  const { container } = await render(() =>
    h('div', { style }, h('img', { src: '/assets/flags/Link-id-iconify-icon.svg', style: 'width: 20px' })),
  )
  await vi.waitFor(() => expect(container.querySelector('img')!.complete).toBe(true))
  expect(await KxImageUtil.savePhotosByKey(container.firstElementChild as HTMLElement)).toBe(true)
  const [picture, name] = taken.mock.calls[0]!
  expect(name).toMatch(/^qrcode_\d{13}$/)
  const image = await createImageBitmap(picture)
  expect([image.width, image.height]).toEqual([120, 60])
  const canvas = new OffscreenCanvas(120, 60).getContext('2d')!
  canvas.drawImage(image, 0, 0)
  // At three times the size, the flag covers x from 0 to 60. So x = 110 shows the blue of the box,
  // and x = 30 lies within the flag.
  expect([...canvas.getImageData(110, 30, 1, 1).data]).toEqual([0, 0, 255, 255])
  expect([...canvas.getImageData(30, 15, 1, 1).data]).toEqual([216, 0, 39, 255])
  expect(told).toEqual(['showSuccess'])
})

test('each kind of failure is shown', async () => {
  expect(await KxImageUtil.savePhotosByKey(null)).toBe(false)
  expect(await KxImageUtil.savePhotosByBase64('no*base64')).toBe(false)
  expect(taken).not.toHaveBeenCalled()
  // The text below can be decoded and gets as far as the gallery. A refusal there is an error,
  // while unusable input only gives a warning.
  taken.mockResolvedValue(false)
  expect(await KxImageUtil.savePhotosByBase64('aGVsbG8=')).toBe(false)
  expect(told).toEqual(['showWarning', 'showWarning', 'showError'])
})

test('without the permission nothing is saved, and a sheet says why', async () => {
  // clearAllMocks forgets calls but not this answer, so it would also hold for tests added below.
  vi.mocked(gallery.mayAddPictures).mockResolvedValue(false)
  expect(await KxImageUtil.savePhotosByBase64('aGVsbG8=')).toBe(false)
  expect([taken.mock.calls.length, told]).toEqual([0, []])
  expect(navigator.top?.kind).toBe('sheet')
})
