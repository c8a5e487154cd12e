/*
 * Checks the two counters by the position of their wheels, not only by their text. `wheelsAt`
 * stops the animations at a chosen time, so positions in the middle of a roll can be read without
 * waiting. It leaves them paused; where a test needs a finished roll, it first calls
 * `wheelsAt(1000)`.
 */
import { expect, test } from 'vitest'
import { render } from 'vitest-browser-vue'
import AnimatedFlipCounter from './animated_flip_counter.vue'
import AnimatedFlipCounter2 from './animated_flip_counter2.vue'
import { useMovement } from '../../../tests/movement'

useMovement()

/** The digit that each wheel shows `time` milliseconds after it has begun to roll; 9.5 is halfway from 9 to 0. */
function wheelsAt(time: number) {
  for (const roll of document.getAnimations()) {
    roll.pause()
    roll.currentTime = time
  }
  return [...document.querySelectorAll('.wheel')].map((wheel) => {
    const { f: moved } = new DOMMatrix(getComputedStyle(wheel).transform)
    // A wheel is 11 rows high, so the moved share of its height times 11 is the digit, here
    // rounded to a tenth. `|| 0` also turns -0 into 0, which `toEqual` tells apart.
    return (Math.round((-moved / wheel.getBoundingClientRect().height) * 110) / 10) % 10 || 0
  })
}

// A number cannot hold the last value exactly, so the text must be formatted without converting
// it.
test.each([
  [0, 0, '0'],
  [0.5, 2, '0.50'],
  ['1234567', 0, '1,234,567'],
  ['1234567', 2, '1,234,567.00'],
  ['0.125', 2, '0.13'],
  [-999.995, 2, '-1,000.00'],
  ['90071992547409931.99', 2, '90,071,992,547,409,931.99'],
])('%s with %s decimals reads %s, and so do its wheels', async (value, fractionDigits, text) => {
  const props = { value, fractionDigits, duration: 0 }
  const { container } = await render(AnimatedFlipCounter, { props })
  expect(container.querySelector('[role=img]')!.ariaLabel).toBe(text)
  expect(wheelsAt(0).join('')).toBe(text.replace(/\D/g, ''))
})

test('each wheel rolls on from its position: forwards, backwards, and as a new digit', async () => {
  const props = { value: '19.99', fractionDigits: 2, duration: 1000, still: true }
  const { rerender } = await render(AnimatedFlipCounter, { props })
  expect(document.getAnimations()).toEqual([])

  await rerender({ value: '20.00' })
  expect(wheelsAt(500)).toEqual([1.5, 9.5, 9.5, 9.5])
  await rerender({ value: '20.01' })
  // The last wheel starts at 9.5 and has 1.5 steps to go to 1. After 800 ms it is at 9.5 + 1.2 =
  // 10.7, which reads 0.7.
  expect([wheelsAt(0).at(-1), wheelsAt(800).at(-1)]).toEqual([9.5, 0.7])

  wheelsAt(1000)
  await rerender({ value: '19.98' })
  expect(wheelsAt(0)).toEqual([2, 0, 0, 1])
  // The last wheel goes back three steps, from 1 over 0 and 9 to 8, so halfway it is between 0 and
  // 9.
  expect(wheelsAt(500)).toEqual([1.5, 9.5, 9.5, 9.5])

  wheelsAt(1000)
  await rerender({ value: '119.98' })
  expect(wheelsAt(500)[0]).toBe(0.5)
})

test('a large step skips the turns that would be too fast to see', async () => {
  const { rerender } = await render(AnimatedFlipCounter, { props: { value: 3, duration: 1000, still: true } })
  await rerender({ value: 5_000_008 })
  const turns = document.getAnimations().map(({ effect }) => effect!.getTiming().iterations!)
  // The last wheel would need about 500,000 turns within a second.
  expect(Math.max(...turns)).toBe(2)
  expect(wheelsAt(999.99).join('')).toBe('5000008')
})

test('the straight counter rolls only the digits that change, and none without `animate`', async () => {
  const { rerender } = await render(AnimatedFlipCounter2, { props: { value: 103.5, animate: false } })
  await rerender({ value: 107.5 })
  expect(document.getAnimations()).toEqual([])
  await rerender({ value: 203.5, animate: true })
  // The third wheel goes straight from 7 down to 3, although the value grows, and halfway it shows
  // 5.
  expect(wheelsAt(250)).toEqual([1.5, 0, 5, 5, 0])
})
