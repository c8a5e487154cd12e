import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { render } from 'vitest-browser-vue'
import Layers from '@/kernel/layers.vue'
import { navigator } from '@/kernel/navigator'
import { KxDialogType, KxDialogWidget } from './kx_dialog_widget'
import { onlyOne } from './only_one'

test('long words and labels leave a dialog and its buttons on the screen', async () => {
  await page.viewport(360, 640)
  await render(Layers)
  const address = '0x'.padEnd(90, 'f')
  KxDialogWidget.showDialog(address, address, KxDialogType.typeDefault, {
    leftBtnString: 'Keep this address in my list',
    rightBtnString: 'Remove this address from my list',
  })
  await expect.element(page.getByText('Remove this')).toBeVisible()
  const box = document.querySelector('.kx-dialog .box')!
  const ends = [box, ...box.querySelectorAll('button')].map((each) => each.getBoundingClientRect().right)
  expect(Math.max(...ends)).toBeLessThan(360)
})

test('a dialog that is asked for again and again lies there once, and comes back when it was closed', () => {
  const before = navigator.layers.length
  const show = onlyOne(() => KxDialogWidget.showDialog('', '', KxDialogType.typeSingle))
  for (let i = 0; i < 3; i++) void show()
  expect(navigator.layers).toHaveLength(before + 1)
  show().layer.close()
  void show()
  expect(navigator.layers).toHaveLength(before + 1)
})
