/*
 * Tries out the frame of the app on one shared phone: the navigation bar, the pages stacked above
 * the root, the notice that covers them, and the language. Taps and back steps change the stack,
 * and `pages` reads it back as a list of names. Two tests replace answers of the server and then
 * reload, because the app has to start again to see them.
 */
import { expect, test } from 'vitest'
import { usePhone } from '../phone'

const phone = usePhone()
const item = (name: string) => phone.page.getByRole('navigation').getByRole('button', { name })
const selected = () => phone.page.getByRole('navigation').locator('[aria-current=true]').innerText()
/**
 * Gives the names in document order, so `['/root', '/login']` means that the login page was opened
 * on top of the root page.
 */
const pages = () =>
  phone.page.locator('.layer.page').evaluateAll((all) => all.map((each) => each.dataset.name))

test('a guest looks around: tabs switch in place, the wallet asks for a login, the chat opens once', async () => {
  await item('Jackpot').tap()
  await expect.poll(() => selected()).toBe('Jackpot')

  await item('Wallet').tap()
  await phone.page.locator('[data-name="/login"]').waitFor()
  await phone.page.goBack()
  await expect.poll(pages).toEqual(['/root'])
  // The wallet was only asked for, not reached, so the bar must still mark the tab from which the
  // guest came.
  await expect.poll(() => selected()).toBe('Jackpot')

  await item('Casino').tap()
  await phone.page.locator('.kx-app-bar .drawer').tap()
  await phone.page.getByRole('dialog').getByRole('button', { name: 'Sign In' }).tap()
  await expect.poll(pages).toEqual(['/root', '/login'])
  await phone.page.goBack()
  await expect.poll(pages).toEqual(['/root'])

  // The position is measured once, and both touches go straight to it. A normal `tap` would first
  // wait for the button to be reachable, and after the first touch the chat may already cover it.
  const { x, y } = (await item('Chat').boundingBox())!
  for (let i = 0; i < 2; i++) await phone.page.touchscreen.tap(x + 20, y + 20)
  await expect.poll(pages).toEqual(['/root', '/chat_page'])
  expect(phone.errors).toEqual([])
})

test('in a new browser tab, the back button still closes pages after it had nothing to close', async () => {
  const { page, context } = phone
  // Starts listening before the tab is opened, since the event is not repeated for a late
  // listener.
  const opened = context.waitForEvent('page')
  await page.evaluate(() => void open('/', '_blank', 'noopener'))
  const tab = await opened
  const wallet = tab.getByRole('navigation').getByRole('button', { name: 'Wallet' })
  await wallet.waitFor()
  // Nothing lies above the root page yet, so this step has no page to close. The next one must
  // close the login page and not leave the app.
  await tab.goBack()
  await wallet.tap()
  await tab.locator('[data-name="/login"] form').waitFor()
  await tab.goBack()
  await tab.locator('[data-name="/login"]').waitFor({ state: 'detached' })
  await tab.close()
})

test('a maintenance notice covers the screen, and live support opens above it', async () => {
  const announcement = '**/announcement/getInfo'
  // Given in seconds, while `Date.now()` counts milliseconds. The notice began at second 1 and
  // ends in an hour, so it is in force during the test.
  const endTime = Math.floor(Date.now() / 1000) + 3600
  await phone.context.route(announcement, (route) =>
    route.fulfill({ json: { code: 0, data: { beginTime: 1, endTime } } }),
  )
  await phone.page.reload()
  await phone.page.getByRole('alert').getByRole('button', { name: 'Live Support' }).tap()
  const chat = phone.page.frameLocator('iframe')
  await chat.getByText('How long does a withdrawal take?').first().tap()
  await chat.getByText('E-wallets take up to 30 minutes').waitFor()
  // Without this, the reload in the next test would bring the notice back over the bar and the
  // menu.
  await phone.context.unroute(announcement)
  expect(phone.errors).toEqual([])
})

test('bar and menu follow the language, whether the site or the player chooses it', async () => {
  // Fetches the real answer and replaces just the two language fields, so that the app still gets
  // the rest of its settings.
  await phone.context.route('**/hall/platform', async (route) => {
    const answer = await (await route.fetch()).json()
    Object.assign(answer.data, { languageCode: 'es', languageCodes: 'es,pt' })
    await route.fulfill({ json: answer })
  })
  await phone.page.reload()
  await item('Billetera').waitFor()

  await phone.page.locator('.kx-app-bar .drawer').tap()
  const language = phone.page.locator('.kx-drawer-page .language')
  // Spanish comes from the changed answer, as nobody has chosen a language so far. The tap on
  // Português then has to win over it.
  await expect.poll(() => language.innerText()).toBe('Español')
  await language.tap()
  await phone.page.getByRole('button', { name: 'Português' }).tap()
  await expect.poll(() => language.innerText()).toBe('Português')
})
