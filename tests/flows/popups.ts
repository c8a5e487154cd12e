/*
 * Walks a guest through the pop-ups on one phone that has them switched on. The steps build on
 * each other: following a picture leads to a tab, the remaining pop-ups are closed, and only then
 * does the guest opt out for the day.
 */
import { expect, test } from 'vitest'
import { usePhone } from '../phone'

const phone = usePhone({ popups: true })
const popup = () => phone.page.getByRole('dialog')
const close = () => popup().getByRole('button', { name: 'Close' }).tap()

test('a guest is shown one pop-up after another, follows one of them, and sees none again that day', async () => {
  const { page } = phone
  await page.getByRole('tab', { name: 'Grows with every bet' }).tap()
  await expect.poll(() => page.getByRole('tab', { selected: true }).last().innerText()).toContain('Grows')
  // No real tap: the pictures change by themselves, and could do so just now.
  await page.locator('.pictures img[src*=jackpot]').dispatchEvent('click')
  await page.getByText('Receive $100.00 For Free').waitFor()
  await expect
    .poll(() => page.getByRole('navigation').locator('[aria-current=true]').innerText())
    .toBe('Jackpot')
  await close()
  await page.getByText('Official site').waitFor()
  await page.goBack()
  await close()
  await popup().waitFor({ state: 'detached' })

  await page.reload()
  await page.getByText("Don't Show Today").tap()
  await close()
  // Set up before the reload, or the answer could pass unnoticed. The extra second afterwards
  // gives a pop-up time to appear, since there is no event to wait for when nothing comes.
  const told = page.waitForResponse('**/popupList')
  await page.reload()
  await told
  await page.waitForTimeout(1000)
  expect(await popup().count()).toBe(0)
  expect(phone.errors).toEqual([])
})
