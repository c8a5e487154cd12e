/*
 * Runs the scanner's page in a real browser, with the stream of a canvas in place of the camera. A
 * timer keeps drawing `scene` on that canvas, so a test changes what the camera sees by changing
 * `scene`. The result of the page ends up in `closed`.
 */
import { toCanvas } from 'qrcode'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { render } from 'vitest-browser-vue'
import { EventBusUtils } from '@/kernel/event_bus'
import Layers from '@/kernel/layers.vue'
import { navigator as app } from '@/kernel/navigator'
import * as camera from '@/platform/camera'
import QRViewScanPage from './qr_view_scan_page.vue'

// Keeps the real functions but lets tests replace single ones. Closing the camera therefore really
// stops the tracks of the stream.
vi.mock('@/platform/camera', { spy: true })
const openCamera = vi.mocked(camera.openCamera)

/** What the fake camera shows: a QR code, and how far it is above the middle of the picture. */
const scene = { code: '', above: 0 }
const picture = document.createElement('canvas')
Object.assign(picture, { width: 1280, height: 720 })
const code = document.createElement('canvas')
let filming: ReturnType<typeof setInterval>

/**
 * Painting the background first removes the code of the previous picture. A code 180 pixels wide
 * is centred at x = (1280 - 180) / 2 = 550 and y = (720 - 180) / 2 = 270. With `above` at 260, it
 * starts at y = 10, near the upper edge.
 */
async function film() {
  const context = picture.getContext('2d')!
  context.fillStyle = '#9ab'
  context.fillRect(0, 0, 1280, 720)
  if (!scene.code) return
  await toCanvas(code, scene.code, { width: 180 })
  context.drawImage(code, 550, 270 - scene.above)
}

const closed = vi.fn<(code: unknown) => void>()

beforeEach(async () => {
  Object.assign(scene, { code: '', above: 0 })
  closed.mockClear()
  openCamera.mockClear()
  openCamera.mockImplementation(async () => picture.captureStream())
  filming = setInterval(film, 40)
  await render(Layers)
})
afterEach(() => {
  clearInterval(filming)
  while (app.layers.length) app.remove(app.layers.at(-1)!)
})

/**
 * The promise settles when the page closes, so tests don't await it; they watch `closed` instead.
 */
const open = () => app.to(QRViewScanPage).then(closed)
/**
 * Until the video has a width, the page has no picture to scan, and a check that nothing was read
 * would prove nothing.
 */
const seen = () => vi.waitFor(() => expect(document.querySelector('video')!.videoWidth).toBe(1280))
const pause = (time: number) => new Promise((done) => setTimeout(done, time))

test('reads only a code that is inside the frame', async () => {
  Object.assign(scene, { code: 'beside', above: 260 })
  void open()
  await seen()
  // The scanner looks every 150 ms, so a second leaves room for about six looks at the code
  // outside the frame.
  await pause(1000)
  expect(closed).not.toBeCalled()
  Object.assign(scene, { code: '0x52908400098527886E0F7030069857D2E4169EE7', above: 0 })
  await vi.waitFor(() => expect(closed).toBeCalled())
  expect(closed.mock.calls).toEqual([['0x52908400098527886E0F7030069857D2E4169EE7']])
})

test('the camera is off while the app is in the background', async () => {
  void open()
  await seen()
  const [first] = await Promise.all(openCamera.mock.results.map(({ value }) => value as MediaStream))
  EventBusUtils.fire('app-onInactive')
  await vi.waitFor(() => expect(first!.active).toBe(false))
  EventBusUtils.fire('app-onResume')
  // The code appears only after the first stream has ended, so it can only be read from a newly
  // opened one.
  scene.code = 'back again'
  await vi.waitFor(() => expect(closed).toBeCalledWith('back again'))
})

test("a denied permission shows a message, and isn't requested again", async () => {
  openCamera.mockRejectedValue(new DOMException('Refused by the player', 'NotAllowedError'))
  void open()
  await expect.element(page.getByText('Permission denied')).toBeVisible()
  EventBusUtils.fire('app-onResume')
  await expect.element(page.getByText('no Permission')).toBeVisible()
  // After a denial, returning to the app shows the message instead of calling `start()`, so the
  // count stays at one.
  expect(openCamera).toBeCalledTimes(1)
})

test.each([
  ['a code', 'T9yD14Nj9j7xAB4dbGeiX9h8unkKHxuWwb'],
  ['no code', undefined],
])('a picture of the gallery with %s closes the page', async (_, text) => {
  Object.assign(scene, { code: text ?? '', above: 260 })
  await film()
  const drawn = await new Promise<Blob | null>((done) => picture.toBlob(done))
  const file = new File([drawn!], 'code.png')
  // Without a live camera, only the chosen picture can close the page.
  openCamera.mockRejectedValue(new DOMException('', 'NotFoundError'))
  // The first click stands for a player who picks nothing, which leaves the page open. The second
  // returns the file. If that has no code, the list of codes is empty and the page closes with
  // `undefined`.
  let chosen: File | null = null
  vi.mocked(camera.pickPicture).mockImplementation(async () => chosen)
  void open()
  const gallery = page.getByRole('button', { name: 'Choose from Album' })
  await gallery.click()
  await pause(100)
  expect(closed).not.toBeCalled()
  chosen = file
  await gallery.click()
  await vi.waitFor(() => expect(closed).toBeCalledWith(text))
})
