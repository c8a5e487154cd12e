/*
 * Gives money away from the wallet and from the chat, and loses the server's answer on purpose. In
 * both tests a route notes the order, lets the server carry it out and then cuts the connection,
 * so the app has to find out for itself that it went through. The second test relies on the login
 * made in the first.
 */
import { expect, test } from 'vitest'
import { codeFor, logIn, usePhone } from '../phone'

const phone = usePhone()
const seen = (text: string) => phone.page.getByText(text).last().waitFor()
const tab = (name: string) => phone.page.getByRole('tab', { name, exact: true })
const balance = () => phone.page.locator('.kx-currency b').innerText()

/**
 * Finishes an order with the mailed code. The code is read only once the masked address shows, so
 * that it belongs to the order just placed.
 */
async function enterCode() {
  await seen('demo***@kelvo.test')
  await phone.page.getByLabel('OTP').fill(await codeFor(phone.page, 'demo@kelvo.test'))
  await phone.page.getByRole('button', { name: 'Confirm', exact: true }).tap()
}

/** Taps the button twice, as fast as possible. */
const tapTwice = (selector: string) =>
  phone.page
    .locator(selector)
    .first()
    .evaluate((element: HTMLElement) => {
      element.click()
      element.click()
    })

test('a tip whose answer gets lost arrives once, and stands in the records', async () => {
  const { page, context } = phone
  await page.locator('nav').getByText('Wallet').tap()
  await logIn(page, 'demo', 'Demo1234')
  await page.locator('nav').getByText('Wallet').tap()
  await tab('Tips').tap()
  await page.locator('.kx-currency .choice').tap()
  await page.locator('.kx-pop-wallet').getByText('USDT').tap()
  await expect.poll(balance).toBe('86.25')

  await page.getByLabel('Username').fill('IslaVerde')
  // One cent more than the balance, to show that the balance itself is the limit.
  await page.getByLabel('Amount').fill('86.26')
  await seen('The maximum value is 86.25')
  await page.getByLabel('Amount').fill('2.5')
  const orders: unknown[] = []
  // `fetch` passes the order on and waits until the server has answered, then `abort` keeps that
  // answer from the app. If the app sent the order again, `orders` would get a second entry.
  await context.route('**/chat/tip', async (route) => {
    orders.push(route.request().postDataJSON())
    await route.fetch()
    await route.abort()
  })
  await tapTwice('.custom-bottom-navigation-bar button')
  await enterCode()
  await seen('send success')
  // 86.25 less 2.5. A tip booked twice would leave 81.25.
  await expect.poll(balance).toBe('83.75')
  // An array has to match in length too, so this also shows that the order was sent once, despite
  // the double tap and the lost answer.
  expect(orders).toMatchObject([{ currency: 'USDT', money: '2.5', receivePlayerUsername: 'IslaVerde' }])

  await tab('Record').tap()
  const first = page.locator('.tips-cell').first()
  await expect.poll(() => first.innerText()).toMatch(/Give\s+2\.50\s+.*\s+IslaVerde/)
  await tab('Money Rain').tap()
  await page.locator('.tips-cell').getByText('5 Players').first().waitFor()
  // The second click comes before the app can have loaded anything for the first, and still only
  // one card may open.
  await tapTwice('.tips-cell')
  await seen('players share')
  expect(await page.locator('.pop-card').count()).toBe(1)
  // The connection that was cut on purpose shows up as a network error. Those are left out, and
  // any other error still fails the test.
  expect(phone.errors.filter((error) => !/ERR_(FAILED|NETWORK)/.test(error))).toEqual([])
})

test('a money rain falls once, in the room where its command was sent', async () => {
  const { page, context } = phone
  await page.request.post('/operator/chat', { data: { pace: 0 } })
  await page.goto('/')
  // The rules may cover the chat at a moment that the test cannot foresee. Playwright runs this
  // handler whenever they are in the way of an action.
  await page.addLocatorHandler(page.getByRole('button', { name: 'Got it' }), (rules) => rules.tap())
  await page.locator('nav').getByText('Chat').tap()
  // Only the beginning of the command is typed, and the rest comes from the list of suggestions.
  await page.getByPlaceholder('Your Message').fill('/ra')
  await page.locator('.chat-shortcut-page').getByText('/rain').tap()
  await page.getByRole('button', { name: 'Send', exact: true }).tap()

  await page.locator('.wallet-choice [aria-haspopup]').tap()
  await page.locator('.kx-pop-wallet').getByText('USDT').tap()
  // One above the limit of 50, so the message must come before anything is sent.
  await page.getByLabel('Number Of Users').fill('51')
  await seen('The number of users cannot exceed 50')
  await page.getByLabel('Number Of Users').fill('3')
  await page.getByLabel('Amount').fill('6')
  const orders: unknown[] = []
  await context.route('**/chatChannel/rain', async (route) => {
    orders.push(route.request().postDataJSON())
    await route.fetch()
    await route.abort()
  })
  await tapTwice('.custom-bottom-navigation-bar button')
  await enterCode()
  await page
    .locator('.message-row')
    .getByText('LuckyMara sent a money rain to the following 3 players')
    .waitFor()
  // The form has to close although its request ended in an error, because the order did reach the
  // server.
  await page.locator('.chat-shortcut-money-tip').waitFor({ state: 'detached' })
  // The room is not entered in the form, so it has to come from the chat in which the command was
  // sent.
  expect(orders).toMatchObject([{ currency: 'USDT', money: '6', peopleTotal: 3, roomId: 999999 }])
})
