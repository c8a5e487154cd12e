/*
 * Carries a jackpot prize from a shared link to the help of a friend, using two phones. The first
 * test logs her in through Google, and the second creates his player through Telegram. The third
 * depends on both logins: she wins and shares, he opens her link and helps, and her balance must
 * have grown by the prize and the reward.
 */
import { expect, test } from 'vitest'
import { usePhone } from '../phone'

const hers = usePhone()
const his = usePhone()

test('a shared jackpot opens from its link once the player has logged in with Google', async () => {
  const { page, context } = hers
  const button = (name: string) => page.getByRole('button', { name, exact: true }).last()
  // Holds a page address in encoded quotes. The whole link is encoded again for the query, so that
  // its own question marks and equals signs stay part of `link`.
  const link = 'activityinapp://com.nimbra.game.activity?value=%22/jackpot-attached?a=302%22'
  await page.goto(`/?link=${encodeURIComponent(link)}`)

  // The login site opens in a window of its own. The wait has to begin before the tap, or the
  // window could open unseen.
  const site = context.waitForEvent('page')
  await button('Google').tap()
  await (await site).getByText('Mara Santos').tap()
  const event = page.frameLocator('iframe')
  await event.getByText('LuckyMara, share your win in the Lucky Drop Jackpot').waitFor()

  await event.getByText('My shares').tap()
  await page.locator('[data-name="/jack_share"]').waitFor()
  // The list of shares lies above the event. Going back must close just the list, because the
  // event's own Close button is tapped next.
  await page.goBack()
  await event.getByLabel('Close').tap()
  await page.locator('iframe').waitFor({ state: 'detached' })
  expect(hers.errors).toEqual([])
})

test('a Telegram account that is new here gets a player of its own', async () => {
  const { page, context } = his
  const button = (name: string) => page.getByRole('button', { name, exact: true }).last()
  await page.getByText('Wallet', { exact: true }).first().tap()
  const site = context.waitForEvent('page')
  await button('Telegram').tap()
  await (await site).getByText('Jun Reyes').tap()

  // Tapped first with the fields still empty, which has to show the complaint and keep the form
  // open.
  await button('Play Now').tap()
  await page.getByText('This field is required').first().waitFor()
  await page.getByLabel('Username', { exact: true }).last().fill('JunReyes')
  await page.getByLabel('Password', { exact: true }).last().fill('secret1')
  await button('Play Now').tap()
  await page.getByText('Hello JunReyes').waitFor()
  await button('Play Now').waitFor({ state: 'detached' })
  expect(his.errors).toEqual([])
})

test('a prize won in a game is claimed and shared, and a friend helps', async () => {
  const { page, context } = hers
  const button = (name: string) => page.getByRole('button', { name, exact: true }).last()
  const dialog = page.getByRole('alertdialog')
  // Keeps only the digits, so ₱1,234.50 becomes 123450 and sums are whole numbers without rounding
  // errors. It relies on two decimals: ₱5 would count as 5 cents.
  const cents = (amount: string) => Number(amount.replace(/\D/g, ''))
  const balance = async () => cents(await page.locator('.balance-button').last().innerText())
  // Waits for the real balance. A zero read while it is still loading would spoil the sum at the
  // end.
  await expect.poll(balance).toBeGreaterThan(0)
  const before = await balance()
  // Any request that carries her token will do. The token is needed further down, to tell the
  // server which player is to win.
  const call = page.waitForRequest((request) => !!request.headers().token)
  await page.locator('.game-tile').first().tap()
  await page.locator('.open-tile').getByRole('button', { name: 'Play' }).tap()
  const { token } = (await call).headers()
  // The spin button is enabled once the game is ready, and the win is triggered only after that.
  await page.frameLocator('[data-name="/game"] iframe').locator('#spin:enabled').waitFor()

  await page.request.post('/operator/jackpot/win', { headers: { token: token! }, data: { level: 3 } })
  await dialog.getByText('Third Prize').waitFor()
  const prize = cents(await dialog.locator('b').innerText())
  // The dialog ignores taps at first, since it opens by itself.
  await page.locator('.sudden').waitFor({ state: 'detached' })
  // The button pulsates. Without `force`, Playwright would wait for ever until it stands still.
  await dialog.getByRole('button').tap({ force: true })

  await page.frameLocator('.winning-prize-share iframe').getByText('Share', { exact: true }).tap()
  // Answers for WhatsApp with an empty page, so the test needs no outside service. The address of
  // the new window still holds the shared text.
  await context.route('https://api.whatsapp.com/**', (route) => route.fulfill({ body: '' }))
  const messenger = context.waitForEvent('page')
  await button('whatsApp').tap()
  const link = new URL((await messenger).url()).searchParams.get('text')!
  // The link goes to other people, so it must not contain the token of her session.
  expect(link).not.toContain(token)
  // Imitates leaving the app for the messenger and coming back: hidden, then visible, with the
  // event sent after each change. `configurable` is needed so that the second round can define the
  // property again.
  for (const hidden of [true, false])
    await page.evaluate((hidden) => {
      Object.defineProperty(document, 'hidden', { value: hidden, configurable: true })
      document.dispatchEvent(new Event('visibilitychange'))
    }, hidden)
  const reward = cents(await dialog.locator('bdi').innerText())
  await dialog.getByRole('button', { name: 'Claim' }).tap()

  await his.page.goto(link)
  await his.page.getByText('Help in the app').tap()
  await his.page.frameLocator('iframe').getByText('Help', { exact: true }).tap()
  // This is the player created in the test before. His name has to appear on her page without a
  // reload.
  await page.getByText('JunReyes').waitFor()

  await button('Back').tap()
  // All in cents: with 10000 before, a prize of 5000 and a reward of 250, the balance has to
  // become 15250.
  await expect.poll(balance).toBe(before + prize + reward)
  expect([...hers.errors, ...his.errors]).toEqual([])
})
