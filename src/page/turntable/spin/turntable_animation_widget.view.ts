/*
 * Checks in a real browser that the wheel stops with the drawn reward at the top, reports this
 * once, and returns to rest afterwards. The tests drive it as its owner does: the `isSpinning`
 * prop starts the turning, and events on the bus deliver or dismiss the result. Animations are
 * skipped rather than waited for, and positions are measured from the rendered elements.
 */
import { expect, test } from 'vitest'
import { render } from 'vitest-browser-vue'
import { TurntableInfo } from '@/api/turntable/turntable_info'
import { EventBusUtils } from '@/kernel/event_bus'
import TurntableAnimationWidget from './turntable_animation_widget.vue'

const wheelOf = (length: number) => {
  // The amount equals the index, so the text '$3' identifies the segment at place 3.
  const rewardConfigList = Array.from({ length }, (_, i) => ({ type: 2, amount: String(i) }))
  return TurntableInfo.fromJson({ rewardCurrency: 'USD', freeSpinRewardConfigVO: { rewardConfigList } })
}

/** Skips to the end of all animations, except endless ones. */
async function runOut() {
  // Repeats, because the end of one animation may start another, which shows up only after a
  // frame.
  for (let steps = 0; steps < 5; steps++) {
    for (const animation of document.getAnimations())
      if (Number.isFinite(animation.effect!.getComputedTiming().endTime)) animation.finish()
    await new Promise(requestAnimationFrame)
  }
}

const middle = (element: Element) => {
  const { x, y, width, height } = element.getBoundingClientRect()
  return { x: x + width / 2, y: y + height / 2 }
}

/** How far a segment has turned from the top, in degrees. */
function angleOf(container: Element, text: string) {
  const segments = [...container.querySelectorAll('.rewards .circle-segment')]
  const label = middle(segments.find((segment) => segment.textContent === text)!.firstElementChild!)
  const hub = middle(container.querySelector('.rewards')!)
  // Taking x first and the upward distance second puts 0 at the top: a label straight to the right
  // of the hub gives atan2(100, 0), which is 90. `Math.abs` also turns a rounded -0 into 0, which
  // `toBe(0)` requires.
  return Math.abs(Math.round((Math.atan2(label.x - hub.x, hub.y - label.y) * 180) / Math.PI))
}

test.each([
  [6, 0],
  [6, 2],
  [6, 5],
  [8, 3],
])('of %i rewards, the one at place %i comes to lie at the top and is shown', async (count, place) => {
  const { container, emitted, rerender } = await render(TurntableAnimationWidget, {
    props: { info: wheelOf(count), isSpinning: false },
  })
  await rerender({ isSpinning: true })
  await runOut()
  // Without a result the wheel must not report a stop, even after its finite animations have
  // ended.
  expect(emitted('animationComplete')).toBeUndefined()

  EventBusUtils.fire('freeSpinResult', place)
  await runOut()
  expect(emitted('animationComplete')).toHaveLength(1)
  expect(angleOf(container, `$${place}`)).toBe(0)
  expect(container.querySelector('.prize')!.textContent).toBe(`$${place}`)

  EventBusUtils.fire('freeSpinResultDismiss')
  await runOut()
  // At rest the first reward is at the top again, whichever place was drawn.
  expect(angleOf(container, '$0')).toBe(0)
  expect(getComputedStyle(container.querySelector('.prize')!).opacity).toBe('0')
})

test('after a refused spin the wheel turns back, and the next spin works', async () => {
  const { container, emitted, rerender } = await render(TurntableAnimationWidget, {
    props: { info: wheelOf(6), isSpinning: false },
  })
  await rerender({ isSpinning: true })
  // The spin ends here without any `freeSpinResult`, as when the server refuses it.
  await rerender({ isSpinning: false })
  EventBusUtils.fire('freeSpinResultDismiss')
  await runOut()
  expect([emitted('animationComplete'), angleOf(container, '$0')]).toEqual([undefined, 0])

  await rerender({ isSpinning: true })
  EventBusUtils.fire('freeSpinResult', 4)
  await runOut()
  expect([emitted('animationComplete')?.length, angleOf(container, '$4')]).toEqual([1, 0])
})
