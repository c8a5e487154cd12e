/*
 * Runs the picture components and their caches in a real browser, with fetch, the clock or the
 * cache replaced where a test needs a failure or a certain age. Several tests follow a picture
 * from its source to the img element and recognise it by its natural width. Others let a load
 * fail, dispatch the online event and wait for a second attempt. The hook after each test restores
 * spies but clears neither the documents nor pictureCache, so tests use addresses of their own.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { render } from 'vitest-browser-vue'
import { documents } from '@/platform/files'
import { assetUrl, renewReplacedAssets } from './asset_url'
import KxCacheNetImage from './kx_cache_net_image.vue'
import { KxImageCache } from './kx_image_cache'
import { KxImageLoadingUtils } from './kx_image_loading_utils'
import KxSvgNetworkPicture from './kx_svg_network_picture.vue'
import { followOwnPictures, loadAgain } from './load_again'
import { pictureCache } from './picture_cache'

/**
 * The size becomes the natural width of the loaded image, so a number such as 77 or 55 tells which
 * copy is on the screen.
 */
const drawing = (size: number) =>
  `<svg xmlns="http://www.w3.org/2000/svg" width="${size}" height="${size}"><rect width="9" height="9"/></svg>`
const picture = (size: number) => new Blob([drawing(size)], { type: 'image/svg+xml' })

// Pictures are cached only once the browser is idle. On a busy machine, that can take a while.
vi.setConfig({ testTimeout: 60_000 })
/**
 * A single wait ends well before the test's own limit, so a failure reports the expectation that
 * didn't hold.
 */
const until = <T>(check: () => T) => vi.waitFor(check, 30_000)

/**
 * Until the img exists, reading its width throws, and until it has loaded, the width is 0. Both
 * make the check fail, and it is tried again.
 */
const widthOf = (view: { container: Element }) =>
  until(() => {
    const { naturalWidth } = view.container.querySelector('img')!
    expect(naturalWidth).toBeGreaterThan(0)
    return naturalWidth
  })

afterEach(() => vi.restoreAllMocks())

test('a hot update replaces a picture, but no raster picture whose source the server names', async () => {
  const vector = 'assets/common/default_coin.svg'
  await documents.write(vector, drawing(77))
  await documents.write('assets/images/jackpot/coin_op.png', drawing(77))
  // assetUrl answers at once, while documents are read asynchronously. That is why the replaced
  // files are renewed after the writes, and again after the removal.
  await renewReplacedAssets()
  const view = await render(KxImageLoadingUtils.builder, { props: { source: vector } })
  expect(await widthOf(view)).toBe(77)
  // assetUrl does know the replacement for this key. The builder still has to show the packaged
  // address, which ends in .svg.
  expect(assetUrl('assets/images/jackpot/coin_op.png')).toMatch(/^blob:/)
  await view.rerender({ source: 'assets/images/jackpot/coin_op.png' })
  expect(view.container.querySelector('img')!.getAttribute('src')).toBe('/assets/images/jackpot/coin_op.svg')

  expect(await documents.remove('assets')).toBe(true)
  await renewReplacedAssets()
  expect(assetUrl(vector)).toBe(`/${vector}`)
})

test('no path leads out of the documents', async () => {
  // These are a climb at the start, an absolute path, a climb that leaves the root from within a
  // folder, and a climb written with backslashes.
  for (const path of ['../pictures/x', '/x', 'assets/../../x', 'a\\..\\b'])
    await expect(documents.write(path, 'x')).rejects.toThrow('Not a path')
})

test('a stored picture shows when its server is down; others leave an empty box', async () => {
  const gone = 'https://pictures.test/cover.svg'
  const fetched = vi.spyOn(window, 'fetch').mockResolvedValue(new Response(picture(55)))
  // The second call comes before the first copy can exist, so the request under way has to serve
  // both.
  for (let i = 0; i < 2; i++) pictureCache.keep(gone)
  await until(async () => expect(await pictureCache.copy(gone)).toMatch(/^blob:/))
  expect(fetched).toHaveBeenCalledTimes(1)
  const view = await render(KxCacheNetImage, {
    props: { source: gone, width: 60, height: 40 },
    slots: { placeholder: 'loading' },
  })
  expect(await widthOf(view)).toBe(55)
  expect(await KxImageCache.preCacheImageAsyncWithUrl(gone)).toBe(true)

  // Names under .test are reserved and don't resolve, so this picture can't be loaded from its
  // address.
  await view.rerender({ source: 'https://pictures.test/other.png', width: 60, height: 40 })
  await until(() => expect(view.container.querySelector('img')).toBeNull())
  // The placeholder text has to go along with the image, but the box keeps its width of 60, so the
  // layout around it doesn't move.
  expect([view.container.textContent, view.container.firstElementChild!.clientWidth]).toEqual(['', 60])
  expect(await KxImageCache.preCacheImageAsyncWithUrl('https://pictures.test/other.png')).toBe(false)
})

test.each([
  ['game cover', KxCacheNetImage],
  ['logo', KxImageLoadingUtils.builder],
])('a %s that failed is loaded again when the phone is online', async (_, Picture) => {
  const source = 'https://pictures.test/late.svg'
  // The cache has no copy and the address has no server, so the first attempt fails.
  const lost = vi.spyOn(pictureCache, 'copy').mockResolvedValue(null)
  const view = await render(Picture, { props: { source, width: 60, height: 40 } })
  await until(() => expect(lost).toHaveBeenCalled())
  // From here on the cache has a copy. The components must ask for it while the event is being
  // dispatched, as the expectation after it doesn't wait.
  const asked = vi.spyOn(pictureCache, 'find').mockReturnValue(URL.createObjectURL(picture(66)))
  dispatchEvent(new Event('online'))
  expect(asked).toHaveBeenCalled()
  expect(await widthOf(view)).toBe(66)
})

test('a built-in picture that failed is loaded again, and only once', async () => {
  followOwnPictures()
  const image = document.body.appendChild(new Image())
  image.addEventListener('error', loadAgain)
  // loadAgain was added before this handler and so runs first. Once the promise resolves, the
  // image has already been hidden.
  const failed = new Promise((done) => (image.onerror = done))
  image.src = '/assets/images/not-there.svg'
  await failed
  expect(image.style.visibility).toBe('hidden')
  // Counts each assignment to src by any image on the page. The spy has no replacement, so the
  // assignments still take effect.
  const asked = vi.spyOn(HTMLImageElement.prototype, 'src', 'set')
  dispatchEvent(new Event('online'))
  expect(asked).toHaveBeenCalledTimes(1)
  // A picture that does load must make the same element visible again.
  image.src = '/assets/common/arrow_back.svg'
  await vi.waitFor(() => expect(image.style.visibility).toBe(''))
  image.remove()
})

// The address stands either in the rule itself or in a custom property of the element, which the
// rule reads through var(). Both places have to be found.
test.each([
  ['a sheet', '.plate { background: URL }', ''],
  ['a view', '.plate { background: var(--ground) }', '--ground: URL'],
])('a background that %s names is drawn again once it can be loaded', async (by, rule, style) => {
  followOwnPictures()
  // Adds a style sheet that can't be read. The app must skip it and still search the ones after it.
  const lost = document.createElement('link')
  Object.assign(lost, { rel: 'stylesheet', href: 'http://localhost:1/lost.css' })
  const failed = new Promise((done) => (lost.onerror = done))
  document.head.prepend(lost)
  await failed
  // Once the buffer for these entries is full, the browser records no further requests, and
  // draws() would stop growing.
  performance.setResourceTimingBufferSize(9999)
  // The path for "a sheet" is /assets/images/a-sheet.svg, so each row counts only requests for its
  // own picture.
  const path = `/assets/images/${by}.svg`.replace(' ', '-')
  const filled = (text: string) => text.replace('URL', `url(${path})`)
  document.head.appendChild(document.createElement('style')).textContent = filled(rule)
  const plate = document.body.appendChild(document.createElement('div'))
  Object.assign(plate, { className: 'plate', style: filled(style) })
  // Counts the requests that CSS has made for this picture. The initiator type leaves out those
  // made by image elements.
  const draws = () => {
    const entries = performance.getEntriesByType('resource') as PerformanceResourceTiming[]
    return entries.filter(({ name, initiatorType }) => name.includes(path) && initiatorType === 'css').length
  }
  // Doesn't expect exactly one request: a busy browser may request a missing picture several times.
  await until(() => expect(draws()).toBeGreaterThan(0))
  const before = draws()
  // Pretends that the picture can be loaded now, so that the browser requests it again.
  const decoded = vi.spyOn(HTMLImageElement.prototype, 'decode')
  decoded.mockImplementation(() => new Promise((done) => setTimeout(done, 200)))
  dispatchEvent(new Event('online'))
  // A new fragment makes this a different address for the style, yet it names the same file, as
  // fragments are not sent to a server.
  await until(() => expect(getComputedStyle(plate).backgroundImage).toContain(`${path}#`))
  await until(() => expect(draws()).toBeGreaterThan(before))
  // Views that are drawn from now on use the new address, too.
  expect(assetUrl(path)).not.toBe(path)
  plate.remove()
  lost.remove()
})

test('an icon is fetched once, takes the colour of its view, and goes after a week', async () => {
  const fetched = vi.spyOn(window, 'fetch')
  // This file is as old as the icon's copy but lies in a folder. It shows that the clean-up spares
  // documents other than icons.
  await documents.write('kept/old.svg', drawing(1))
  const props = { source: 'lucide:star', width: 24, height: 24, color: 'red' }
  const first = await render(KxSvgNetworkPicture, { props })
  expect(await widthOf(first)).toBe(24)
  expect(decodeURIComponent(first.container.querySelector('img')!.src)).toContain('<svg color="red"')
  await until(async () => expect(await documents.exists('lucide:star.svg')).toBe(true))
  // The second view has to draw from what the first one fetched: the count below still is 1.
  expect(await widthOf(await render(KxSvgNetworkPicture, { props }))).toBe(24)
  expect(fetched).toHaveBeenCalledTimes(1)

  const now = Date.now()
  // Eight days later, the copy is past its week. Only Date.now is replaced, so timers run on and
  // until() still works.
  vi.spyOn(Date, 'now').mockReturnValue(now + 8 * 86_400_000)
  // The test calls no clean-up itself; it draws another icon and waits for the old copy to go. An
  // icon that doesn't exist leaves no element behind.
  const missing = await render(KxSvgNetworkPicture, { props: { ...props, source: 'lucide:no-such-icon' } })
  await until(() => expect(missing.container.children).toHaveLength(0))
  await until(async () => expect(await documents.exists('lucide:star.svg')).toBe(false))
  expect(await documents.exists('kept/old.svg')).toBe(true)
})

test('an icon that failed on a weak connection is loaded again', async () => {
  // Only the first request is rejected; later ones reach the real fetch. No online event follows,
  // so the component has to try again by itself.
  vi.spyOn(window, 'fetch').mockRejectedValueOnce(new TypeError('Failed to fetch'))
  const props = { source: 'lucide:bell', width: 24, height: 24 }
  const view = await render(KxSvgNetworkPicture, { props })
  await until(() => expect(view.container.children).toHaveLength(0))
  expect(await widthOf(view)).toBe(24)
})

test('an icon shows though the device is too full for its copy', async () => {
  // No other test here uses this icon, so an earlier copy can't hide a failure to draw it from the
  // fetched text.
  vi.spyOn(documents, 'write').mockRejectedValue(new DOMException('', 'QuotaExceededError'))
  const props = { source: 'lucide:heart', width: 24, height: 24 }
  expect(await widthOf(await render(KxSvgNetworkPicture, { props }))).toBe(24)
})

test('pictures that were not shown for longest make room for new ones', async () => {
  // Two covers of 40,000 bytes fit into this limit, but a third makes 120,000, so the first has to
  // go. The limit is a plain field that restoreAllMocks doesn't put back; a test added below would
  // run with it.
  pictureCache.limit = 100_000
  const addresses = [1, 2, 3].map((name) => `https://pictures.test/${name}.png`)
  const cover = new Blob([new Uint8Array(40_000)])
  // Builds a new Response for each call, because a body can be read only once.
  vi.spyOn(window, 'fetch').mockImplementation(async () => new Response(cover))
  for (const address of addresses) {
    pictureCache.keep(address)
    // Waiting for each copy before the next request makes the order of their ages certain.
    await until(async () => expect(await pictureCache.copy(address)).not.toBeNull())
  }
  // copy is passed without its object, so it has to work without relying on this.
  const copies = () => Promise.all(addresses.map(pictureCache.copy))
  await until(async () => expect((await copies()).map(Boolean)).toEqual([false, true, true]))
})
