/*
 * Drags a sheet with simulated touches and watches the promise of `navigator.sheet()`, which
 * resolves when the sheet closes. Two drags must leave it open before the third closes it.
 */
import { expect, it, vi } from 'vitest'
import { render } from 'vitest-browser-vue'
import { defineComponent, h } from 'vue'
import Layers from '@/kernel/layers.vue'
import { navigator } from '@/kernel/navigator'
import { drag } from './finger'
import Sheet from './sheet.vue'

const Page = defineComponent(() => () => h('p', 'page'))
const Content = defineComponent(
  () => () =>
    h(Sheet, () =>
      h('div', { class: 'inner', style: 'height: 400px; overflow: auto' }, [
        h('p', { style: 'height: 900px' }),
      ]),
    ),
)

it('follows the finger, and closes when it is pulled far enough down', async () => {
  await render(Layers)
  navigator.to(Page)
  const closed = vi.fn()
  void navigator.sheet(Content).then(closed)
  await vi.waitFor(() => expect(document.querySelector('.inner')).toBeTruthy())
  const inner = document.querySelector('.inner')!

  // Content that is scrolled down can still move, so a long pull scrolls it and must not close the
  // sheet.
  inner.scrollTop = 50
  await drag(inner, 10, 300)
  inner.scrollTop = 0
  // The finger rests at 40, which brings the measured speed down to 0 before it lets go. A short
  // pull without speed isn't enough.
  await drag(inner, 10, 40, 40, 40, 40, 40, 40, 40, 40, 40)
  await new Promise((done) => setTimeout(done, 50))
  expect(closed).not.toBeCalled()

  await drag(inner, 10, 200)
  await vi.waitFor(() => expect(closed).toBeCalled())
})
