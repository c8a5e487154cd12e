/*
 * Opens a page bar above another page and clicks it twice: empty space must leave the layer on
 * top, the title must close it.
 */
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { render } from 'vitest-browser-vue'
import { h } from 'vue'
import Layers from '@/kernel/layers.vue'
import { navigator } from '@/kernel/navigator'
import PageBar from './page_bar.vue'

test('only the arrow and the title go back, not the empty part of the bar', async () => {
  navigator.to({ render: () => h('i') })
  await render(Layers)
  const { layer } = navigator.to(PageBar, { title: 'common_wallet' })
  await expect.poll(() => layer.settled).toBe(true)
  const bar = page.elementLocator(document.querySelector('.page-bar')!)
  // This point lies to the right of the title, where nothing may react.
  await bar.click({ position: { x: 250, y: 28 } })
  expect(navigator.top).toBe(layer)
  await page.getByText('Wallet').click()
  expect(navigator.layers).not.toContain(layer)
})
