/*
 * Runs the packaged Android app through one long visit: login, restart, withdrawal, a game in a
 * separate web view, and the upload of identity papers. The player is prepared by requests to the
 * server, and the app is then driven through its page and through events and plugins of the phone.
 * Each start yields a new `page`, which the helpers read when they are called, so it has to be
 * assigned again after every restart. Balances and counters show whether something has happened
 * twice.
 */
import type { Page } from 'playwright'
import { expect, onTestFinished, test, vi } from 'vitest'
import { Refusal, startAndroid } from '../android'

let phone: Awaited<ReturnType<typeof startAndroid>>
let page: Page

const email = 'lea@kelvo.test'
const seen = (text: string) => page.getByText(text).last().waitFor()
const tap = (name: string) => page.getByRole('button', { name, exact: true }).last().tap()
const fill = (label: string, text: string) => page.getByLabel(label).last().fill(text)
/**
 * Unpacks the `data` field of the answer. The status isn't looked at, so a refused request shows
 * up later, where its result is used.
 */
const post = async (path: string, data: object, headers = {}) =>
  (await (await phone.request.post(path, { data, headers })).json()).data

/** Registers a player who has money and has handed in the first form of the identity check. */
async function registerLea() {
  // The server has to issue a code before it can be read back, and the registration needs that
  // code. The token it returns then authorises the deposit and the papers.
  await post('/api/web/sendRegisterEmailCode', { account: email })
  const { data: code } = await (await phone.request.get(`/operator/codes?account=${email}`)).json()
  const form = { email, username: 'Lea', password: 'Secret12', areaCode: 'PH', code }
  const { token: Token } = await post('/api/web/registerByCode', form)
  const deposit = { payConfigId: 1000, currency: 'PHP', rechargeType: 1, amount: 9000 }
  const { payUrl } = await post('/api/web/pay/recharge', deposit, { Token })
  // Just the path of the payment address is used, so the request goes to the base address of
  // `phone.request`.
  await phone.request.post(new URL(payUrl).pathname, { data: { paid: 1 } })

  const person = { firstName: 'Lea', lastName: 'Cruz', birthDate: '05-11-1990', country: 'PH', city: 'Cebu' }
  const contact = { residentialAddress: '7 Rizal Street', postalCode: '6000', email, mobile: '9175550177' }
  const document = { typeCode: 2, idNumber: 'P7654321', idValidTimeStart: '2020-01-01' }
  const papers = { ...person, ...contact, mobileArea: '63', ...document, idValidTimeEnd: '2090-01-01' }
  await post('/api/web/player/addKYC1', papers, { Token })
}

// The test may take so long because it builds the package first.
test('a player comes back, is paid once, and shows his papers', { timeout: 240_000 }, async () => {
  phone = await startAndroid()
  // Registered right after the start, so the phone is shut down even if a later step fails.
  onTestFinished(phone.end)
  await registerLea()
  page = await phone.start()
  await page.locator('nav').getByText('Wallet').tap()
  await fill('Email / Phone / Login ID', email)
  await page.getByLabel('Password', { exact: true }).fill('Secret12')
  await page.locator('form').getByRole('button', { name: 'Sign In' }).tap()
  await seen("Glad you're back, Lea")
  // The second start has to show the balance without a login. It is 450 more than the deposit of
  // 9000.
  page = await phone.start()
  await seen('9,450.00')
  // Capacitor serves files of other servers under the app's address, too. They must not run as scripts.
  const path = await page.locator('head script[src]').first().getAttribute('src')
  const foreign = page.addScriptTag({ url: `/_capacitor_http_interceptor_?u=${phone.operator}${path}` })
  await expect(foreign).rejects.toThrow('Content Security Policy')
  const icon = page.getByRole('tab', { name: 'Slots' }).first().locator('img').first()
  // `decode()` fails if the picture is broken.
  await icon.evaluate((image: HTMLImageElement) => image.decode())

  const { request } = phone.plugins.CapacitorHttp
  let orders = 0
  // The real request runs first, so the order reaches the server, and then the answer is replaced
  // by a timeout. The app has to find out that the order exists instead of sending it again.
  phone.plugins.CapacitorHttp.request = async (call) => {
    const answer = await request(call)
    if (!call.url.endsWith('/pay/exchange')) return answer
    orders++
    throw new Refusal('SocketTimeoutException')
  }
  await page.locator('nav').getByText('Wallet').tap()
  await page.getByRole('tab', { name: 'Withdrawal' }).tap()
  await fill('Account', '09171112222')
  await fill('Recipient Name', 'Lea Cruz')
  await fill('Amount', '500')
  await tap('Submit Withdrawal Info')
  await seen('Review In Progress...')
  expect(orders).toBe(1)

  const goBack = () => phone.emit('App', 'backButton')
  await goBack()
  await page.getByRole('dialog').waitFor({ state: 'detached' })
  // The first press closes the dialog, the second leaves the wallet. 9,450 less 500 is 8,950; a
  // second payment would show 8,450.
  await goBack()
  await seen('8,950.00')

  // This game forbids frames, which the app only finds out when the page loads.
  await page.context().route('**/operator/play/**', async (route) => {
    const response = await route.fetch()
    await route.fulfill({ response, headers: { ...response.headers(), 'X-Frame-Options': 'DENY' } })
  })
  // The spy still calls the real method, and just records that the app has turned to the web view.
  const opened = vi.spyOn(phone.plugins.CapgoInAppBrowser, 'openWebView')
  const demo = page.locator('.open-tile').getByRole('button', { name: 'Demo' })
  // Opens one tile after another until one offers a demo. If none does, the tap on a tile beyond
  // the last fails by its timeout.
  for (let i = 0; !(await demo.isVisible()); i++) await page.locator('.game-tile').nth(i).tap()
  await demo.tap()
  await expect.poll(() => opened.mock.calls.length).toBe(1)
  await phone.emit('CapgoInAppBrowser', 'browserPageLoaded', { id: 'outside' })
  const leaveGame = () => phone.emit('CapgoInAppBrowser', 'backKey', { id: 'outside' })
  // The first press merely brings up the hint, so the game page may close only after the second.
  await leaveGame()
  await seen('Press back again to leave.')
  await leaveGame()
  await page.locator('.game-page').waitFor({ state: 'detached' })

  await page.locator('.kx-app-bar .drawer').tap()
  await tap('KYC')
  await tap('Proof Of Identity (Front)')
  await tap('Camera')
  await seen('/100.00%')

  // Android ends the app while the camera is open.
  const { getPhoto } = phone.plugins.Camera
  // The picture must be fetched before the method is replaced. From then on the camera never
  // answers, as when the app is ended meanwhile.
  const data = await getPhoto()
  phone.plugins.Camera.getPhoto = () => new Promise(() => {})
  await tap('Proof Of Identity (Back)')
  await tap('Camera')
  await phone.emit('App', 'pause')
  page = await phone.start()
  // The restarted app gets the photo through this event, since the promise that waited for it is
  // gone.
  await phone.emit('App', 'appRestoredResult', { pluginId: 'Camera', success: true, data })
  // Two finished uploads are expected: the front, which must have outlasted the restart, and the
  // back, which was just restored.
  await expect.poll(() => page.getByText('/100.00%').count(), { timeout: 15_000 }).toBe(2)
  expect([...phone.files.keys()].filter((name) => name.endsWith('.png'))).toEqual([])
  expect(phone.astray).toEqual([])
  expect(phone.faults).toEqual([])
})
