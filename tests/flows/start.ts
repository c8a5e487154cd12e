import { expect, test } from 'vitest'
import { usePhone } from '../phone'

const phone = usePhone({ locale: 'es-MX' })

test('the first start opens the root page in the language of the device, without an error', async () => {
  await phone.page.getByText('Billetera', { exact: true }).waitFor()
  expect(phone.errors).toEqual([])
})

test('a page opened without a connection can be left, and comes with the connection', async () => {
  const { page, context } = phone
  const wallet = page.getByText('Billetera', { exact: true })
  const login = page.locator('[data-name="/login"]')
  await context.setOffline(true)
  await wallet.tap()
  await login.locator('.page-bar button').tap()
  await login.waitFor({ state: 'detached' })
  await wallet.tap()
  await context.setOffline(false)
  await login.locator('form').waitFor()
})
