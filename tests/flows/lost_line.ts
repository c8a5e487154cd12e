/*
 * Withdraws coins while the connection breaks at the worst moment, and checks that the form keeps
 * its content and that a single order goes out. The test notes the body of each order request,
 * cuts the line during the check that comes before the order, then lets a list fail once after the
 * return. `form` reads the visible fields, so the same comparison serves before, during and after
 * the trouble.
 */
import { expect, test } from 'vitest'
import { logIn, usePhone } from '../phone'

const phone = usePhone()
const address = '0x52908400098527886E0F7030069857D2E4169EE7'
const submit = () => phone.page.getByRole('button', { name: 'Submit Withdrawal Info' }).tap()

/** What the form shows. */
const form = async () => ({
  network: await phone.page.getByRole('button', { name: /^Network/ }).innerText(),
  address: await phone.page.getByLabel('USDT Address').inputValue(),
  amount: await phone.page.getByLabel('Quantity').inputValue(),
})

test('a phone that goes offline sends coins once, in the chosen network and to the same address', async () => {
  const { page, context } = phone
  const orders: object[] = []
  // The event fires when a request is issued, even if it fails later, so an attempt made offline
  // would be noted too.
  page.on('request', (request) => {
    if (request.url().endsWith('/pay/exchange')) orders.push(request.postDataJSON())
  })
  await page.locator('nav').getByText('Wallet').tap()
  await logIn(page, 'demo', 'Demo1234')
  await page.locator('nav').getByText('Wallet').tap()
  await page.getByRole('tab', { name: 'Withdrawal' }).tap()
  await page.getByText('Crypto', { exact: true }).tap()
  await page.locator('.kx-currency .choice').tap()
  await page.getByRole('dialog').getByText('USDT', { exact: true }).tap()
  await page.getByRole('button', { name: /^Network/ }).tap()
  await page.getByRole('option', { name: 'BSC' }).tap()
  await page.getByLabel('USDT Address').fill(address)
  await page.getByLabel('Quantity').fill('12.5')
  const filled = { network: 'BSC', address, amount: '12.5' }
  expect(await form()).toEqual(filled)

  // Going offline inside the handler ties the loss to this very request, after the tap and before
  // any order.
  await context.route('**/pay/checkExchangeBefore', async (route) => {
    await context.setOffline(true)
    await route.abort()
  })
  await submit()
  await page.getByText('nothing was sent').waitFor()
  expect([await form(), orders]).toEqual([filled, []])

  // After the phone is online again, the first request for this list fails.
  await context.unroute('**/pay/checkExchangeBefore')
  // This counts requests, not just failures. The first finds 0 and gets status 500, later ones
  // find 1 or more and go through, so a count above 1 proves that the app has tried again.
  let failures = 0
  await context.route('**/cashConfig/USDT/list', (route) =>
    failures++ ? route.continue() : route.fulfill({ status: 500 }),
  )
  await context.setOffline(false)
  await expect.poll(() => failures).toBeGreaterThan(1)
  // Loading the list anew must not reset the network that the player has chosen.
  expect(await form()).toEqual(filled)

  await submit()
  await page.getByText('Review In Progress...').waitFor()
  // The arrays must have the same length, so a second order would fail here. The typed "12.5" is
  // sent as a number.
  expect(orders).toMatchObject([{ network: 'BSC', withdrawAccount: address, amount: 12.5 }])
})
