/*
 * Browser tests for the promotions placed in the lobby: game tiles, pictures with a link, and
 * videos. The components are really rendered, clicked and scrolled, while small controllers take
 * the place of the home page and the wallet in the locator, and navigation is only recorded. The
 * video test makes its own recording, so it needs no file from outside.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { render } from 'vitest-browser-vue'
import { h, nextTick } from 'vue'
import { HomeReportEvent } from '@/api/home/home_report_event'
import { OperationConfig } from '@/api/lobby/operation_config'
import { Controller } from '@/kernel/controller'
import { locator } from '@/kernel/locator'
import { navigator } from '@/kernel/navigator'
import JumpKxAdWidget from './jump_kx_ad_widget.vue'
import OperationPlace from './operation_place.vue'
import VideoPlayPage from './video_play_page.vue'

/**
 * Tiles keep the key of the open game in this one field, so the places on a page share a single
 * open game.
 */
class Home extends Controller {
  filterBaseId = ''
}
class Wallet extends Controller {
  isLockedGame = (id: number) => id === 6
}

/**
 * Records the routes without leaving the test page.
 */
const toNamed = vi.spyOn(navigator, 'toNamed').mockImplementation(() => undefined as never)
beforeEach(() => {
  toNamed.mockClear()
  locator.put('HomeController', () => new Home() as never)
  locator.put('WalletController', () => new Wallet() as never)
})
// The controllers go after each test, so that no open tile carries over to the next.
afterEach(() => locator.clear())

const game = (more: object = {}) => ({ baseId: 5, gameName: 'Foxes', gameConfig: '{"model":"2"}', ...more })
const place = (type: number, content: object, more: object = {}) =>
  OperationConfig.fromJson({ promotionTemplateType: type, position: 1, id: 9, content, ...more })

test('a game that is shown in two places opens and closes in both', async () => {
  const advert = place(2, { gameContentList: [game()] }, { contentType: 3, resourcesUrl: '/' })
  const ranking = place(3, {
    gameContentList: [{ tagSlug: 'slots', gameList: [game(), game({ baseId: 6 })] }],
  })
  const { container } = await render(() => [advert, ranking].map((config) => h(OperationPlace, { config })))
  // The two badges belong to the two games of the ranking; the advert has none.
  await vi.waitFor(() => expect(container.querySelectorAll('.badge')).toHaveLength(2))
  const tap = async (selector: string) => {
    container.querySelector<HTMLElement>(selector)!.click()
    await nextTick()
    return container.querySelectorAll('.open-tile').length
  }
  // The advert and the first ranked game both have `baseId` 5 and so the same key, `kx_ad_5`. One
  // tap therefore opens two tiles.
  expect(await tap('.jump-kx-ad-widget')).toBe(2)
  expect(container.querySelectorAll('.open-tile .buttons')).toHaveLength(2)
  // This badge is the first ranked game's, so the tile that the advert opened is closed from the
  // other place.
  expect(await tap('.badge')).toBe(0)
  // The second game is locked by a bonus: a tap opens its tile, but without the play button.
  expect(await tap('.ranked-game + .ranked-game .badge')).toBe(1)
  expect(container.querySelector('.open-tile .buttons')).toBeNull()
  // Only a tap outside the games opens the page with all of them.
  expect(toNamed).not.toHaveBeenCalled()
  await tap('.card')
  expect(toNamed).toHaveBeenCalledExactlyOnceWith('/recommend', { slug: 'slots', title: 'Slots' })
})

test.each([
  [place(2, {})],
  [place(3, { gameContentList: [{ gameList: [] }] })],
  [place(4, { gameList: [] })],
  [place(1, {}, { resourcesUrl: '/' })],
])('a place without content takes no space (%#)', async (config) => {
  const { container } = await render(OperationPlace, { props: { config } })
  // Vue leaves HTML comments where nothing is rendered. They are removed before comparing, as they
  // take no space.
  expect(container.textContent + container.innerHTML.replace(/<!--.*?-->/g, '')).toBe('')
})

// Kind 3 leads to a game and kind 2 to a promotion target. `undefined` means that the tap must
// lead nowhere: the game has status 2, the target has no details, or there is no kind at all.
test.each([
  [3, { gameContentList: [game({ gameConfig: '{"gameType":"SPORT"}' })] }, '/sports'],
  [3, { gameContentList: [game({ status: 2 })] }, undefined],
  [2, { promotionType: 2, jumpPageContentList: [{ promotion: 4, specificInfo: {} }] }, '/refer_eran'],
  [2, { promotionType: 2, jumpPageContentList: [{ promotion: 4 }] }, undefined],
  [null, {}, undefined],
])('a picture of kind %s with %j leads to %s', async (contentType, content, route) => {
  const click = vi.spyOn(HomeReportEvent, 'promotionBannerClick')
  const { container } = await render(JumpKxAdWidget, {
    props: { config: place(2, content, { contentType }) },
  })
  container.querySelector<HTMLElement>('.jump-kx-ad-widget')!.click()
  await nextTick()
  // The click is reported even when it leads nowhere. The first two values are the position and id
  // set in `place`; the last is the game's id, filled in just for kind 3.
  expect(click).toHaveBeenLastCalledWith('1', '9', '', contentType === 3 ? '5' : '')
  // Without a call the optional chain gives `undefined`, so the same line also checks the rows
  // without a route.
  expect(toNamed.mock.calls[0]?.[0]).toBe(route)
  expect(container.querySelector('.open-tile')).toBeNull()
})

test('a video loads once it is visible, and plays while it is, unless the player has paused it', async () => {
  const url = await filmed()
  // The space is three times as high as the list, so the video starts well outside the visible
  // part.
  const space = () => h('div', { style: 'height: 900px' })
  const { container } = await render(() =>
    h('div', { class: 'list', style: 'height: 300px; overflow: auto' }, [
      space(),
      h(VideoPlayPage, { url, autoPlay: true, style: 'width: 300px' }),
      space(),
    ]),
  )
  const video = container.querySelector('video')!
  // Playing and pausing follow the scrolling with a delay, so the state is polled instead of read
  // at once.
  const plays = (expected: boolean) => vi.waitFor(() => expect(video.paused).toBe(!expected))
  const scrollTo = (top: number) => (container.querySelector('.list')!.scrollTop = top)
  // Time in which a video that loads too early would show itself.
  await new Promise((done) => setTimeout(done, 300))
  expect(video.readyState).toBe(HTMLMediaElement.HAVE_NOTHING)
  scrollTo(900)
  await plays(true)
  // Browsers may refuse to start a video with sound before the player has touched the page.
  expect(video.muted).toBe(true)
  // Moves the video 80 pixels past the upper edge. If it is 300 by 150 pixels, like the recording,
  // less than half of it stays visible.
  scrollTo(980)
  await plays(false)
  scrollTo(900)
  await plays(true)

  container.querySelector<HTMLElement>('.video-play-page')!.click()
  // The tap on the video comes first, then its first button pauses it.
  await page.getByRole('button').first().click()
  await plays(false)
  scrollTo(0)
  await new Promise((done) => setTimeout(done, 100))
  scrollTo(900)
  // Nothing is expected to happen, so there is no event to wait for. The pause gives a wrong
  // restart time to occur.
  await new Promise((done) => setTimeout(done, 500))
  expect(video.paused).toBe(true)
})

/** Records a coloured video of two seconds, and returns its address. */
async function filmed() {
  // A new canvas measures 300 by 150 pixels, which is the area that each frame fills below.
  const canvas = document.createElement('canvas')
  const brush = canvas.getContext('2d')!
  const recorder = new MediaRecorder(canvas.captureStream(20), { mimeType: 'video/webm' })
  // The handler is in place before the recorder starts. As `start` gets no interval, the whole
  // recording arrives as one piece after `stop`.
  const film = new Promise<Blob>((done) => (recorder.ondataavailable = ({ data }) => done(data)))
  recorder.start()
  // 40 frames of 50 ms make the two seconds, at the 20 frames per second that the stream captures.
  // The hue runs from 0 to 351 degrees, so each frame differs from the one before.
  for (let i = 0; i < 40; i++) {
    brush.fillStyle = `hsl(${i * 9} 80% 50%)`
    brush.fillRect(0, 0, 300, 150)
    await new Promise((done) => setTimeout(done, 50))
  }
  recorder.stop()
  // A `data:` URL, because browsers load a blob at once, before the video is seen.
  const reader = new FileReader()
  reader.readAsDataURL(await film)
  // Setting the handler after the read has begun is early enough, because `load` fires in a later
  // task.
  await new Promise((done) => (reader.onload = done))
  return reader.result as string
}
