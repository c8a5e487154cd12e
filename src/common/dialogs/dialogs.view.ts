import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { render } from 'vitest-browser-vue'
import Layers from '@/kernel/layers.vue'
import { KxDialogType, KxDialogWidget } from './kx_dialog_widget'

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
