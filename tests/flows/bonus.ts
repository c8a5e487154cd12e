/*
 * Follows a player's bonuses from the first claim to the record, in one browser page that both
 * tests share. The first test registers a player, logs in and claims two bonuses; the second goes
 * on from there, still logged in and on the bonus page, so it can't run alone. The balance carries
 * over too: 50 and 20 make 70, and a code worth 300 makes 370.
 */
import { expect, test } from 'vitest'
import { logIn, usePhone } from '../phone'

const phone = usePhone()
const seen = (text: string) => phone.page.getByText(text, { exact: true }).last().waitFor()
const button = (name: string) => phone.page.getByRole('button', { name, exact: true }).last()
const card = (title: string) => phone.page.locator('.bonus-item').filter({ hasText: title })
const balance = () => phone.page.locator('.bonus-center-page .kx-app-bar').innerText()

/** How many claims the app has sent. */
let claims = 0

/** Taps the button twice, as fast as possible. */
const claim = (title: string) =>
  card(title)
    .getByRole('button', { name: 'Claim' })
    .evaluate((element: HTMLElement) => {
      // Both clicks happen in one synchronous run inside the page, so no answer from the server
      // can come between them.
      element.click()
      element.click()
    })

test('bonuses are claimed once each, also when the answer gets lost', async () => {
  const { page } = phone
  const post = (path: string, data: object) => page.request.post(path, { data })
  await post('/api/web/register', {
    accountName: 'bea',
    username: 'Bea',
    password: 'Secret12',
    areaCode: 'PH',
  })
  await post('/operator/bonus', { account: 'bea', finish: 93 })
  // Listens before the guest's tap, so a claim sent without a login would be counted too.
  page.on('request', (request) => {
    if (request.url().endsWith('/receiveBonus')) claims++
  })

  // Guests see the bonuses of a new player.
  await page.locator('nav').getByText('Bonus').tap()
  await card('Get the App').getByRole('button', { name: 'Claim' }).tap()
  await logIn(page, 'bea')

  await claim('Get the App')
  await seen('Congratulations!')
  await seen('₱50.00')
  await button('OK').tap()
  await card('Get the App').waitFor({ state: 'detached' })
  await expect.poll(balance).toContain('50.00')

  await page.route('**/receiveBonus', async (route) => {
    // The server handles the claim, but the page sees a failed request.
    await route.fetch()
    await route.abort()
  })
  await claim('Bind Email')
  await seen('₱20.00')
  await button('OK').tap()
  await card('Bind Email').waitFor({ state: 'detached' })
  await expect.poll(balance).toContain('70.00')
  // One request for each bonus: the second clicks and the lost answer add none.
  expect(claims).toBe(2)
})

test('a code is redeemed, and appears in the bonus record', async () => {
  const { page } = phone
  const code = page.getByPlaceholder('Redeem Bonus Code Here')
  await code.fill(' LUCKY-7')
  await button('Redeem').tap()
  await seen('₱300.00')
  await button('OK').tap()
  await expect.poll(() => code.inputValue()).toBe('')
  await expect.poll(balance).toContain('370.00')

  // The same code as ' LUCKY-7' above: the space and the hyphen make no difference, so it is
  // refused as used.
  await code.fill('LUCKY7')
  await button('Redeem').tap()
  await seen('You have redeemed this code already')
  expect(await code.inputValue()).toBe('LUCKY7')

  await button('Bonus Record').tap()
  // Index 2 is the third record, after claims of 50, 20 and 300; the latest is expected on top.
  await page.locator('.bonus-record').nth(2).waitFor()
  await expect.poll(() => page.locator('.bonus-record').first().innerText()).toContain('₱300.00')
})
