/*
 * Drives the carousel in a real browser, with touches sent through the DevTools protocol. `show`
 * mounts it under a parent that writes each reported index back into its reactive state. A test
 * then acts as the finger, the parent or the controller, and compares what is on the screen with
 * what was reported and when.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { cdp } from 'vitest/browser'
import { render } from 'vitest-browser-vue'
import { defineComponent, h, nextTick, reactive } from 'vue'
import { setLocale } from '@/translation/message'
import { SwiperController } from './index_controller'
import KxSwiper from './kx_swiper.vue'
import { useMovement, wantLess } from '../../../tests/movement'

useMovement()

interface Settings {
  index?: number
  itemCount?: number
  loop?: boolean
  autoplay?: boolean
  autoplayDelay?: number
  locked?: boolean
}
function show(settings: Settings = {}) {
  const controller = new SwiperController()
  const reported: number[] = []
  const turnedAt: number[] = []
  const tapped: number[] = []
  // The render function spreads this state, which tracks its keys as well as its values. A test
  // can therefore add a setting later, such as `loop`, and the carousel is drawn again with it.
  const state = reactive({ index: 0, itemCount: 4, ...settings })
  render(
    defineComponent(() => () => [
      h('div', { style: 'position: fixed; inset: 0 0 auto; width: 300px; height: 100px' }, [
        h(
          KxSwiper,
          {
            ...state,
            controller,
            onIndexChanged: (index: number) => {
              // The parent accepts the new index at once. Each report adds one entry to `reported`
              // and one to `turnedAt`.
              reported.push((state.index = index))
              turnedAt.push(performance.now())
            },
            onTap: (index: number) => tapped.push(index),
          },
          { default: ({ index }: { index: number }) => h('b', `item ${index}`) },
        ),
      ]),
    ]),
  )
  return { controller, state, reported, turnedAt, tapped }
}

/** The text of the page in the middle of the carousel. */
const shown = () => {
  // The box is fixed at the top left and measures 300 by 100, so this point is its centre.
  const page = document.elementFromPoint(150, 50)?.closest('.page')
  // Without a page, `left` is NaN, the comparison below is false, and `page!` is not reached.
  const { left = NaN } = page?.getBoundingClientRect() ?? {}
  return Math.abs(left) < 1 ? page!.textContent : 'between pages'
}

/**
 * Touches the first point, moves through the others and lets go. A single point makes a tap.
 */
async function finger(...points: [x: number, y: number][]) {
  // The test runs in a frame that may be scaled, but the protocol counts from the outer page. In a
  // frame at x = 20 with a scale of 0.5, x = 150 becomes 20 + 75 = 95.
  const frame = frameElement!.getBoundingClientRect()
  const scale = frame.width / innerWidth
  const send = (type: string, touchPoints: { x: number; y: number }[]) =>
    (cdp() as unknown as { send(method: string, params: unknown): Promise<void> }).send(
      'Input.dispatchTouchEvent',
      { type, touchPoints },
    )
  for (const [i, [x, y]] of points.entries())
    await send(i ? 'touchMove' : 'touchStart', [{ x: frame.x + x * scale, y: frame.y + y * scale }])
  await send('touchEnd', [])
}
/** Swipes across most of the carousel, so that the page turns however slow the finger is. */
const swipe = (way: 1 | -1) =>
  finger(...Array.from({ length: 9 }, (_, i): [number, number] => [150 + way * 30 * (i - 4), 50]))

// The locale outlives a test, and the other tests rely on pages that run from left to right.
afterEach(() => setLocale('en', ''))

test('a finger turns the pages, round and round when they loop, and a tap is no swipe', async () => {
  const { reported, tapped } = show({ loop: true })
  // The finger goes right, from x = 30 to 270, which brings the previous page. Before item 0 of 4
  // comes item 3.
  await swipe(1)
  await vi.waitFor(() => expect(shown()).toBe('item 3'))
  await swipe(-1)
  await vi.waitFor(() => expect(shown()).toBe('item 0'))
  expect(tapped).toEqual([])
  // Waits until the carousel has stopped. Before that, a tap only stops it, and the browser sends no click.
  await new Promise((done) => setTimeout(done, 700))
  await finger([150, 50])
  await vi.waitFor(() => expect(tapped).toEqual([0]))
  expect(reported).toEqual([3, 0])
})

test('in a language from right to left the next page comes from the left; the ends hold', async () => {
  await setLocale('ar', '')
  const { reported } = show()
  // In Arabic a finger that goes left asks for the page before item 0. Without `loop` there is
  // none.
  await swipe(-1)
  expect(shown()).toBe('item 0')
  await swipe(1)
  await vi.waitFor(() => expect(shown()).toBe('item 1'))
  expect(reported).toEqual([1])
})

test('a command ends with its movement, even if the parent requests the same', async () => {
  const { controller, state, reported } = show()
  // Vue has not yet drawn this change when the controller asks for the same item. The promise must
  // still last until the page has arrived, so the next check does not wait.
  state.index = 3
  await controller.move(3)
  expect(shown()).toBe('item 3')
  // The movement passes items 1 and 2 on its way, and they are reported too.
  expect(reported).toEqual([1, 2, 3])
  await controller.next()
  // Even without `loop`, `next` leads from the last item to the first.
  expect(shown()).toBe('item 0')
  await controller.move(2, { animation: false })
  expect([shown(), state.index]).toEqual(['item 2', 2])
})

test('the carousel goes on by itself, and waits a full period after a finger has let go', async () => {
  const { reported, state, turnedAt } = show({ loop: true, autoplay: true, autoplayDelay: 1000 })
  await vi.waitFor(() => expect(shown()).toBe('item 1'))
  let letGo = 0
  addEventListener('pointerup', () => (letGo = performance.now()), { once: true })
  await swipe(-1)
  // The swipe passes the middle of the page while the finger is still down, so its own turn comes
  // before `letGo`. The first later turn is that of the autoplay.
  const next = await vi.waitUntil(() => turnedAt.find((time) => time > letGo))
  expect(next - letGo).toBeGreaterThan(999)
  state.autoplay = false
  const turns = reported.length
  // 1200 ms is longer than the period of 1000 ms, so a timer that still ran would have turned the
  // page.
  await new Promise((done) => setTimeout(done, 1200))
  expect(reported.length).toBe(turns)
  await wantLess(true)
  state.autoplay = true
  await new Promise((done) => setTimeout(done, 1200))
  expect(reported.length).toBe(turns)
  await wantLess(false)
})

test('a page that the parent has chosen stays for a whole interval', async () => {
  const { state, turnedAt } = show({ autoplay: true, autoplayDelay: 1000 })
  // 700 of the 1000 ms are over when the parent chooses. If the interval did not start anew, the
  // next turn would come only 300 ms later.
  await new Promise((done) => setTimeout(done, 700))
  const chosenAt = performance.now()
  state.index = 2
  const next = await vi.waitUntil(() => shown() === 'item 3' && turnedAt.at(-1))
  expect(next - chosenAt).toBeGreaterThan(999)
})

test('more items keep the one that is shown', async () => {
  const { state, reported } = show({ index: 1, itemCount: 2 })
  Object.assign(state, { itemCount: 5, loop: true })
  // Two items have no "item 2", so this text proves that the new settings have been drawn.
  await vi.waitFor(() => expect(document.body.textContent).toContain('item 2'))
  expect([shown(), reported]).toEqual(['item 1', []])
})

test('with fewer items, the last one is shown and reported; a carousel that was swiped takes taps while it is locked', async () => {
  const { state, reported, tapped } = show({ index: 2 })
  await swipe(-1)
  await vi.waitFor(() => expect(shown()).toBe('item 3'))
  // Only items 0 and 1 remain, so item 3 gives way to item 1, and the report brings the parent's
  // index in line.
  state.itemCount = 2
  await vi.waitFor(() => expect(shown()).toBe('item 1'))
  expect([reported, state.index]).toEqual([[3, 1], 1])

  state.locked = true
  await nextTick()
  const page = document.elementFromPoint(150, 50) as HTMLElement
  // The click follows in the same task, so the earlier swipe must be forgotten by then, without
  // the help of a timer.
  page.dispatchEvent(new PointerEvent('pointerdown', { isPrimary: true, bubbles: true }))
  page.click()
  expect(tapped).toEqual([1])
})
