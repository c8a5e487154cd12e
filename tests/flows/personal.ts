/*
 * Covers the personal pages: avatar, sessions, preferences, ignored players, inbox and bets, and
 * also zooming. Two phones are in use. The first test registers an account and logs both in, then
 * ends the session of `other` from `phone`; this leaves `other` free to log in with a different
 * account in the last test. Several requests are made to fail or to lose their answer, so the
 * tests also show how the app recovers.
 */
import type { Locator, Route } from 'playwright'
import { expect, test } from 'vitest'
import { logIn, type Phone, usePhone } from '../phone'

const phone = usePhone()
const other = usePhone()
const button = (name: string) => phone.page.getByRole('button', { name, exact: true }).last()
const seen = (text: string) => phone.page.getByText(text).last().waitFor()
const goBack = () => phone.page.locator('.page-bar .leading').last().tap()

/**
 * The default account exists only after the first test has registered it.
 */
async function comeIn({ page }: Phone, account = 'ownrooms', password = 'Secret12') {
  await page.locator('nav').getByText('Wallet').tap()
  await logIn(page, account, password)
}

/**
 * Taps the lower edge of a button with a touch as wide as a fingertip. The browser then has to guess which button is
 * meant.
 */
async function tapWithFinger(target: Locator) {
  // A trial waits until the target is visible and at rest, scrolling if necessary, but doesn't
  // tap. The box measured next is therefore the final one.
  await target.tap({ trial: true })
  const { x, y, width, height } = (await target.boundingBox())!
  // The touch is 22 pixels wide. On a target 40 pixels high its centre lies 36 below the top, so
  // it reaches 7 pixels past the lower edge.
  const finger = { x: x + width / 4, y: y + 0.9 * height, radiusX: 11, radiusY: 11 }
  const device = await phone.context.newCDPSession(phone.page)
  await device.send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints: [finger] })
  // The list names the fingers that are still down, so it is empty at the end of a touch.
  await device.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] })
}

test('a player changes his picture, ends a session elsewhere, and no longer ignores another player', async () => {
  const { page } = phone
  const player = { accountName: 'ownrooms', username: 'OwnRooms', password: 'Secret12', areaCode: 'PH' }
  // The token of the new account allows one player to be ignored by a plain request, so the list
  // has an entry before the app is opened.
  const { data } = await (await page.request.post('/api/web/register', { data: player })).json()
  const ignored = { data: { targetUsername: 'IslaVerde' }, headers: { Token: data.token } }
  await page.request.post('/api/web/chatChannel/ignore', ignored)
  await comeIn(phone)
  // This login has to come second, because the test later removes the newest session and expects
  // it to be this one.
  await comeIn(other)

  // The greeting would cover the top of the drawer.
  await page.getByText("Glad you're back").waitFor({ state: 'detached' })
  await page.locator('.kx-app-bar .drawer').tap()
  await tapWithFinger(page.locator('.drawer-header h1'))
  await page.getByRole('heading', { name: 'OwnRooms' }).waitFor()

  await button('Edit Your Avatar').tap()
  await button('3').tap()
  // The first attempt fails, and the second tap on "Submit" has to work without choosing the
  // picture again.
  await page.route('**/updateHeadImg', (route) => route.abort(), { times: 1 })
  await button('Submit').tap()
  await seen('Network error')
  await button('Submit').tap()
  await seen('Edit Success')
  await button('Edit Your Avatar').tap()
  await expect.poll(() => button('3').getAttribute('aria-pressed')).toBe('true')
  await goBack()

  await button('Sessions').tap()
  await seen('Current')
  // The newest session comes first: that on the other phone.
  await page.getByRole('button', { name: 'Remove' }).first().tap()
  await seen('Session removed successfully.')
  await other.page.getByRole('alertdialog').getByRole('button', { name: 'Logout' }).tap()
  await other.page.locator('.kx-app-bar').getByText('Sign In').first().waitFor()
  await goBack()

  // Saving one card of the preferences leaves unsaved changes in the others.
  await button('Preferences').tap()
  await page.getByRole('switch', { name: 'Enable Ghost Mode' }).tap()
  const marketing = page.getByRole('switch', { name: 'Receive Email Marketing' })
  await marketing.tap()
  // Read after the tap, so the test doesn't depend on how the switch was set before. Saving the
  // first card must leave this value as it is.
  const chosen = await marketing.getAttribute('aria-checked')
  const save = page.getByRole('button', { name: 'Save', exact: true })
  await save.first().tap()
  await seen('Save Success')
  // A disabled button tells that the first card has nothing left to save.
  await expect.poll(() => save.first().isDisabled()).toBe(true)
  expect(await marketing.getAttribute('aria-checked')).toBe(chosen)
  await goBack()

  // The status is 200, and the failure stands in the body alone. The app has to show that message
  // and offer to load the list again.
  const refuse = (route: Route) => route.fulfill({ json: { code: 500, message: 'Not now' } })
  await page.route('**/ignore/findPage', refuse, { times: 1 })
  await button('Ignored Users').tap()
  await seen('Not now')
  await button('Reconnect').tap()
  await seen('IslaVerde')
  await button('Remove').tap()
  await seen('Oops! There is no data yet!')
  // The aborted request leaves a network error of its own, which is left out of the comparison.
  expect(phone.errors.filter((error) => !/ERR_(FAILED|NETWORK)/.test(error))).toEqual([])
})

test('two fingers zoom the app, and a game is shown in its own size', async () => {
  const { page, context } = phone
  const device = await context.newCDPSession(page)
  // Each place is the x of one finger, all at the height of 650. The index serves as `id`, so the
  // browser can follow a finger from one event to the next.
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', ...places: number[]) =>
    device.send('Input.dispatchTouchEvent', { type, touchPoints: places.map((x, id) => ({ x, y: 650, id })) })
  const scale = () => page.evaluate(() => visualViewport!.scale)
  await page.reload()
  const play = page.locator('.open-tile').getByRole('button', { name: 'Play' })
  for (let i = 0; !(await play.isVisible()); i++) await page.locator('.game-tile').nth(i).tap()
  await touch('touchStart', 150, 220)
  // The fingers start 70 pixels apart and move outwards by 5 each. After 15 steps they are at 75
  // and 295, which is 220 apart.
  for (let i = 1; i <= 15; i++) await touch('touchMove', 150 - 5 * i, 220 + 5 * i)
  await touch('touchEnd')
  await expect.poll(scale).toBeGreaterThan(1)
  // The event goes straight to the button, so it doesn't matter where the enlarged view has moved
  // it. Opening the game must reset the scale.
  await play.dispatchEvent('click')
  await expect.poll(scale).toBe(1)
})

test('a player claims a gift once, looks up a bet, and ignores another player', async () => {
  const { page, errors } = other
  const gift = {
    account: 'demo',
    title: 'For your birthday',
    context: 'Enjoy',
    amount: '7.5',
    currency: 'PHP',
  }
  await page.request.post('/operator/inbox', { data: gift })
  await comeIn(other, 'demo', 'Demo1234')
  // Empties the array in place, so `errors` stays the same object and errors from before this
  // point don't count at the end.
  errors.length = 0

  // The operator pays, but its answer gets lost.
  let claims = 0
  // `fetch` lets the server do its work, and `abort` then keeps the answer from the app.
  await page.route('**/message/receive*', async (route) => {
    claims++
    await route.fetch()
    await route.abort()
  })
  await page.getByRole('button', { name: 'Notices' }).tap()
  await page.getByRole('tab', { name: 'Messages' }).tap()
  await page.getByText('For your birthday').waitFor()
  const news = { account: 'demo', title: 'Just in', context: 'Hello' }
  await page.request.post('/operator/inbox', { data: news })
  // The new message has to appear while the list is open, without a reload.
  await page.getByText('Just in').waitFor()
  const claim = page.getByRole('button', { name: 'Receive', exact: true })
  // The double click tries to claim twice, but one request may go out. The gift must still be
  // shown as received although its answer was lost.
  await claim.dblclick()
  await page.getByRole('alertdialog').getByText('₱7.50').waitFor()
  await page.getByRole('button', { name: 'OK', exact: true }).tap()
  expect(claims).toBe(1)
  // The deletion is carried out as well, and again the app doesn't hear of it. It has to report
  // success and drop the message all the same.
  await page.route('**/message/delete*', (route) => route.fetch().then(() => route.abort()), { times: 1 })
  await page.getByRole('button', { name: 'Delete', exact: true }).tap()
  await page.getByText('Operation successful').waitFor()
  await expect.poll(() => page.getByText('For your birthday').count()).toBe(0)
  await page.locator('[data-name="/notifications"]').getByRole('button', { name: 'Close' }).tap()

  await page.locator('nav').getByText('Jackpot').tap()
  // Skips players without a name, the player herself, and those whom she ignores already.
  const passed = ['?', 'LuckyMara', 'LeoCarvalho', 'AnhTuan_99', 'SariWangi']
  // Builds a chain such as `:not([aria-label="?"]):not([aria-label="LuckyMara"])`, which follows
  // the class in the selector.
  const stranger = passed.map((name) => `:not([aria-label="${name}"])`).join('')
  await page.locator(`.player-head${stranger}`).first().tap()
  await page.getByRole('button', { name: 'ignore user', exact: true }).tap()
  await page.getByText('User ignored successfully.').waitFor()
  // On the next visit, the button is hidden until it is known that the player is ignored.
  await page.locator('.page-bar .leading').tap()
  await page.locator(`.player-head${stranger}`).first().tap()
  // The pattern fits "ignore user" and "unignore user" alike. The state is then read once from the
  // picture, so a button that first appeared with the wrong one could fail the test.
  const ignoring = page.getByRole('button', { name: /ignore user$/ })
  expect(await ignoring.locator('img').getAttribute('alt')).toBe('unignore user')
  await ignoring.tap()
  await page.getByText('The user is no longer ignored.').waitFor()
  await page.locator('.page-bar .leading').tap()

  await page.locator('nav').getByText('Casino').tap()
  await page.locator('.kx-app-bar .drawer').tap()
  await page.getByRole('button', { name: 'LuckyMara' }).last().tap()
  await page.getByRole('button', { name: 'Bets', exact: true }).tap()
  await page.getByRole('tab', { name: 'Sports' }).tap()
  await page.locator('.kx-bets-info-cell').first().tap()
  await page.getByText('Placed By: LuckyMara').waitFor()
  await page.getByRole('button', { name: 'Share', exact: true }).tap()
  await page.getByText(/\?gameNo=sport:\d+/).waitFor()
  expect(errors.filter((error) => !/ERR_(FAILED|NETWORK)/.test(error))).toEqual([])
})
