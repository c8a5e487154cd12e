/*
 * Sends a tip that gets no answer and is booked only 31 seconds later, and restarts the app in
 * between. After the restart the app must still know of the order and report its success once it
 * is booked.
 */
import { expect, test } from 'vitest'
import { codeFor, logIn, usePhone } from '../phone'
import { restart } from '../restart'

const phone = usePhone()

test('a slow answer is not called a failure, even if the app restarts meanwhile', async () => {
  const { page, context } = phone
  const balance = async () => Number(await page.locator('.kx-currency b').innerText())
  const openTips = async () => {
    await page.locator('nav').getByText('Wallet').tap()
    await page.getByRole('tab', { name: 'Tips', exact: true }).tap()
    await page.locator('.kx-currency .choice').tap()
    await page.locator('.kx-pop-wallet').getByText('USDT').tap()
  }
  await page.locator('nav').getByText('Wallet').tap()
  await logIn(page, 'demo', 'Demo1234')
  await openTips()
  await expect.poll(balance).toBe(86.25)
  await page.getByLabel('Username').fill('IslaVerde')
  await page.getByLabel('Amount').fill('2.5')

  let isBooked = false
  // Resolves as soon as the order has left the app. The route is never answered, and the address,
  // headers and body are copied because the restart comes before the timer fires.
  const isSent = new Promise<void>((sent) =>
    context.route('**/chat/tip', (route) => {
      const request = route.request()
      const [url, headers, data] = [request.url(), request.headers(), request.postData()!]
      sent()
      setTimeout(() => {
        isBooked = true
        void context.request.post(url, { headers, data })
      }, 31_000)
    }),
  )
  await page.locator('.custom-bottom-navigation-bar button').first().tap()
  await page.getByText('demo***@kelvo.test').waitFor()
  await page.getByLabel('OTP').fill(await codeFor(page, 'demo@kelvo.test'))
  await page.getByRole('button', { name: 'Confirm', exact: true }).tap()
  await isSent
  await restart(phone)

  const told = page.locator('.custom-loading-widget').getByText('IslaVerde')
  // Has to allow for more than the 31 seconds until the booking.
  await told.waitFor({ timeout: 60_000 })
  // Compares both together, so a success reported before the booking would fail here.
  expect([isBooked, await told.innerText()]).toEqual([true, expect.stringContaining('send success')])
  await openTips()
  // 86.25 less the tip of 2.5, taken off once.
  await expect.poll(balance).toBe(83.75)
})
