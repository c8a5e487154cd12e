/*
 * Opens the real sheet in a browser and operates it by role and label, to check the text it
 * resolves with.
 */
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { render } from 'vitest-browser-vue'
import Layers from '@/kernel/layers.vue'
import { AccountKYCDatePicker } from './account_kyc_date_picker'

test('the date picker starts at the given day, and uses the last day of a month that is shorter', async () => {
  await render(Layers)
  const confirm = page.getByRole('button', { name: 'Confirm' }).last()
  // Months count from 0, so 10 is November. One minute before midnight, a conversion to UTC could
  // shift the day.
  const unchanged = AccountKYCDatePicker.show(new Date(1990, 10, 5, 23, 59))
  await confirm.click()
  expect(await unchanged).toBe('1990-11-05')

  const turned = AccountKYCDatePicker.show(new Date(2023, 0, 31))
  await page.getByRole('option', { name: 'February' }).last().click()
  await expect.element(page.getByRole('option', { name: '29', exact: true })).not.toBeInTheDocument()
  await confirm.click()
  expect(await turned).toBe('2023-02-28')
})
