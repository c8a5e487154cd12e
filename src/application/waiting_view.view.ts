/*
 * Compares two places where a view can be loading: inside a page that is already shown, and as the
 * page itself.
 */
import { h } from 'vue'
import { expect, test } from 'vitest'
import { render } from 'vitest-browser-vue'
import { page } from 'vitest/browser'
import Layers from '@/kernel/layers.vue'
import { lazyView, setWaitingView } from '@/kernel/lazy_view'
import { navigator } from '@/kernel/navigator'
import WaitingView from './waiting_view.vue'

test('only a whole page that is loading has a back button of its own', async () => {
  setWaitingView(WaitingView)
  // A promise that never settles keeps the waiting view on the screen for as long as the test
  // looks at it.
  const never = () => new Promise<never>(() => {})
  const Tab = lazyView(() => never())
  await render(Layers)
  navigator.to({ render: () => h('div') })
  const { layer } = navigator.to({ render: () => h('main', h(Tab)) })
  await expect.poll(() => document.querySelector('main .waiting-view')).not.toBeNull()
  expect(page.getByRole('button').elements()).toEqual([])
  layer.close()

  navigator.to(never)
  await page.getByRole('button', { name: 'Back' }).click()
  // Only the first page is left, so the button has closed the loading one.
  await expect.poll(() => navigator.layers.length).toBe(1)
})
