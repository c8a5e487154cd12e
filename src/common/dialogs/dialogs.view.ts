/*
 * Renders dialogs and sheets in a real browser to check that they fit on small or turned screens,
 * and that `onlyOne()` keeps a repeated call from stacking dialogs. The tests share the layers of
 * `navigator`, and the first two leave a dialog open. Later tests therefore count from the layers
 * they find, or take the topmost match.
 */
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { render } from 'vitest-browser-vue'
import { defineComponent, h } from 'vue'
import Layers from '@/kernel/layers.vue'
import { navigator } from '@/kernel/navigator'
import Sheet from '../gestures/sheet.vue'
import { KxDialogType, KxDialogWidget } from './kx_dialog_widget'
import { onlyOne } from './only_one'
import PopupFrame from './popup_frame.vue'

test('long words and labels leave a dialog and its buttons on the screen', async () => {
  await page.viewport(360, 640)
  await render(Layers)
  // Ninety characters without a space, so the text offers no ordinary place to break the line.
  const address = '0x'.padEnd(90, 'f')
  KxDialogWidget.showDialog(address, address, KxDialogType.typeDefault, {
    leftBtnString: 'chat_report_report_select_title',
    rightBtnString: 'wallet_necessary_information',
  })
  await expect.element(page.getByText('Copy the necessary')).toBeVisible()
  const box = document.querySelector('.kx-dialog .box')!
  const ends = [box, ...box.querySelectorAll('button')].map((each) => each.getBoundingClientRect().right)
  expect(Math.max(...ends)).toBeLessThan(360)
})

test('a dialog that is opened repeatedly shows once, and can be opened again after it was closed', () => {
  const before = navigator.layers.length
  const show = onlyOne(() => KxDialogWidget.showDialog('', '', KxDialogType.typeSingle))
  for (let i = 0; i < 3; i++) void show()
  expect(navigator.layers).toHaveLength(before + 1)
  // While the dialog is open, `show()` returns it, so this closes the existing one. Its layer is
  // then gone from `navigator.layers`, and the next call opens a new dialog.
  show().layer.close()
  void show()
  expect(navigator.layers).toHaveLength(before + 1)
})

test.each([
  ['dialog', PopupFrame],
  ['sheet', Sheet],
] as const)('on a turned phone, all of a high %s is within reach', async (kind, frame) => {
  await page.viewport(812, 375)
  await render(Layers)
  // At 600 pixels, the content can't fit into a screen height of 375, so the button below it is
  // reached by scrolling.
  const content = () => [h('div', { style: 'flex: none; height: 600px' }), h('button', `last of the ${kind}`)]
  const { layer } = navigator[kind](defineComponent(() => () => h(frame, content)))
  const last = page.getByRole('button', { name: `last of the ${kind}` })
  await expect.element(last).toBeVisible()
  if (kind === 'dialog')
    await expect.element(page.getByRole('button', { name: 'Close' }).last()).toBeInViewport()
  last.element().scrollIntoView()
  await expect.element(last).toBeInViewport()
  layer.close()
})
