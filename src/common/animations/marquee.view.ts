/*
 * Checks the marquee in a real browser, by steering its animation by hand instead of waiting for
 * it. One test covers direction, speed and the seamless change between rounds, the other the still
 * text under reduced motion.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { render } from 'vitest-browser-vue'
import { setLocale } from '@/translation/message'
import Marquee from './marquee.vue'
import { useMovement, wantLess } from '../../../tests/movement'

useMovement()

afterEach(() => setLocale('en', ''))

// `way` is the sign of the movement: -1 to the left, 1 to the right. It follows the text and not
// the language: "Won!" moves left on an Arabic page too, as does a text whose Arabic word is
// isolated.
test.each([
  ['en', 'Won!', -1],
  ['ar', 'Won!', -1],
  ['ar', '\u2068\u2068فاز\u2069 No.1\u2069', -1],
  ['ar', 'فاز!', 1],
])(
  '%s: the text "%s" scrolls by with its beginning first, without a gap, and reports its end once',
  async (language, text, way) => {
    await setLocale(language, '')
    const onDone = vi.fn()
    const props = { text, gap: 500, startOffset: 10, speed: 100, numberOfRounds: 1, onDone }
    await render(Marquee, { props })
    const [first, second] = document.querySelectorAll('.round')
    const { width, x } = first!.getBoundingClientRect()
    await vi.waitFor(() => expect(document.getAnimations()).toHaveLength(1))
    const run = document.getAnimations()[0]!
    run.pause()
    const duration = Number(run.effect!.getComputedTiming().duration)
    // At 100 pixels per second, each pixel takes 10 ms: a round 200 pixels wide lasts 2000 ms.
    expect(duration).toBeCloseTo(width * 10, 0)

    run.currentTime = duration / 2
    expect(first!.getBoundingClientRect().x).toBeCloseTo(x + (way * width) / 2, 0)
    // Just before the end, the second copy must stand where the first began. Otherwise the text
    // would jump when a round repeats.
    run.currentTime = duration - 0.01
    expect(second!.getBoundingClientRect().x).toBeCloseTo(x, 0)
    run.finish()
    await vi.waitFor(() => expect(onDone).toHaveBeenCalledOnce())
  },
)

test('with reduced motion, a text stands still for as long as it would have scrolled, and can be scrolled', async () => {
  await wantLess(true)
  const onDone = vi.fn()
  const props = {
    text: 'Won! '.repeat(40),
    gap: 0,
    startOffset: 300,
    speed: 10_000,
    numberOfRounds: 1,
    onDone,
  }
  await render(Marquee, { props })
  const box = document.querySelector('.marquee')!
  const text = document.querySelector('.round')!
  const { x } = text.getBoundingClientRect()
  // The text starts at the edge of the box, despite the `startOffset` of 300.
  expect(x).toBe(box.getBoundingClientRect().x)
  await vi.waitFor(() => expect(onDone).toHaveBeenCalledOnce())
  expect(text.getBoundingClientRect().x).toBe(x)
  // `scrollWidth` is a whole number, so the text's width is rounded down before comparing.
  expect(box.scrollWidth).toBeGreaterThanOrEqual(Math.floor(text.getBoundingClientRect().width))
  await wantLess(false)
})
