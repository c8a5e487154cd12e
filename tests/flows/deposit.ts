/*
 * Pays money in by three ways: at a cashier page, to a crypto address, and by a transfer that the
 * player reports. The tests run in order with one player, Noor, whom the first registers and logs
 * in. They share the list of orders, filled by a listener that the first test adds, so the later
 * ones look at its end or skip its start. Held and lost answers are produced by routes that let
 * the server do its work first.
 */
import type { Route } from 'playwright'
import { expect, test } from 'vitest'
import { logIn, usePhone } from '../phone'
import { restart } from '../restart'

const phone = usePhone()
const seen = (text: string) => phone.page.getByText(text).last().waitFor()
const button = (name: string) => phone.page.getByRole('button', { name, exact: true }).last()
const balance = () => phone.page.locator('.kx-currency b').innerText()

/** The orders that the app has sent. */
const orders: object[] = []

/**
 * Registers by requests alone, without the app's forms. The code has to be sent before it can be
 * read back, and the registration needs it. The player is not logged in on the page afterwards.
 */
async function register(email: string, username: string) {
  const post = async (path: string, data: object) => (await phone.page.request.post(path, { data })).json()
  await post('/api/web/sendRegisterEmailCode', { account: email })
  const { data: code } = await (await phone.page.request.get(`/operator/codes?account=${email}`)).json()
  await post('/api/web/registerByCode', { email, username, password: 'Secret12', areaCode: 'PH', code })
}

/** Taps the button twice, as fast as possible, once it is enabled. */
async function tapTwice(name: string) {
  // A trial tap waits until the button can be tapped, but doesn't tap it. The clicks below don't
  // wait, and would do nothing on a disabled button.
  await button(name).tap({ trial: true })
  await button(name).evaluate((element: HTMLElement) => {
    element.click()
    element.click()
  })
}

test('a deposit is paid at the cashier, and added to the wallet', async () => {
  const { page } = phone
  await register('noor@kelvo.test', 'Noor')
  page.on('request', (request) => {
    if (request.url().endsWith('/pay/recharge')) orders.push(request.postDataJSON())
  })
  await page.locator('nav').getByText('Wallet').tap()
  await logIn(page, 'noor@kelvo.test')
  await page.locator('nav').getByText('Wallet').tap()
  // Fits '3000' and '3,000'. The word boundary keeps out a longer number such as '30000'.
  await page.getByRole('button', { name: /^3,?000\b/ }).tap()
  await seen('Extra +')
  await tapTwice('Submit Deposit Info')

  const cashier = page.frameLocator('.kx-web-page iframe')
  await cashier.getByText('₱3,000.00').waitFor()
  await cashier.getByRole('button', { name: 'Pay now' }).tap()
  await cashier.getByText('Paid.').waitFor()
  await page.goBack()
  await page.locator('.kx-web-page').waitFor({ state: 'detached' })
  // The balance is 90 more than the 3,000 paid.
  await expect.poll(balance).toBe('₱3,090.00')
  // This bonus can only be used once.
  await page.getByText('First Deposit Bonus').waitFor({ state: 'detached' })
  // Exactly one order, although the button was clicked twice.
  expect(orders).toMatchObject([{ amount: 3000, currency: 'PHP' }])
})

test('a late answer is ignored in another currency, and an order whose answer is lost still opens the cashier', async () => {
  const { page, context } = phone
  // Does nothing until a held answer puts its own function here, which happens after the server
  // has answered.
  let release = () => {}
  const held = async (route: Route) => {
    // The real answer is fetched first and then kept back, so it is out of date by the time the
    // page gets it.
    const response = await route.fetch()
    await new Promise<void>((done) => (release = done))
    await route.fulfill({ response })
  }
  const choose = async (from: string, to: string) => {
    await button(from).tap()
    await page.getByRole('dialog').getByText(to, { exact: true }).tap()
  }
  await context.route('**/rechargeConfig/USD/list', held)
  await choose('PHP', 'USD')
  await page.locator('.alternating-balls').waitFor()
  await choose('USD', 'INR')
  await page.getByRole('button', { name: /^UPI/ }).first().waitFor()
  // Starts waiting before the release, or the response could pass unnoticed.
  const late = page.waitForResponse('**/rechargeConfig/USD/list')
  release()
  await late
  // Comes after the late answer: had that replaced the INR form, this field or the order below
  // would be wrong.
  await page.getByLabel('Your Real Name').fill('Noor Khan')

  const lose = async (route: Route) => {
    await route.fetch()
    await route.abort()
  }
  // Loses one answer only, so the app's next attempt gets through and can open the cashier.
  await context.route('**/pay/recharge', lose, { times: 1 })
  await tapTwice('Submit Deposit Info')
  await page.frameLocator('.kx-web-page iframe').getByRole('button', { name: 'Pay now' }).waitFor()
  await page.goBack()
  await button('View Now').waitFor()
  const order = { currency: 'INR', name: 'Noor Khan' }
  // Skips the order of the first test. The two left are the one whose answer was lost and its
  // repetition with the same currency and name; the double tap adds no third.
  expect(orders.slice(1)).toMatchObject([order, order])
})

test('the address is that of the chosen network, even if another one arrives later', async () => {
  const { page, context } = phone
  await context.grantPermissions(['clipboard-read', 'clipboard-write'])
  await context.unroute('**/pay/recharge')
  await page.getByText('Crypto', { exact: true }).tap()
  await page.locator('.kx-currency .choice').tap()
  await page.getByRole('dialog').getByText('USDT', { exact: true }).tap()
  const address = page.locator('.deposit-address bdi')
  await address.waitFor()

  // Holds one function for each waiting answer, in the order in which the server answered, so the
  // test can let them go in any order.
  const answers: (() => void)[] = []
  await context.route('**/pay/recharge', async (route) => {
    const response = await route.fetch()
    await new Promise<void>((done) => answers.push(done))
    await route.fulfill({ response })
  })
  const choose = async (network: string) => {
    await page.locator('.crypto-deposit-page .chooser').tap()
    await page.getByRole('option', { name: network }).tap()
  }
  await choose('ETH')
  // Waits until the ETH answer is held before BSC is chosen. This makes ETH number 0 and BSC
  // number 1.
  await expect.poll(() => answers.length).toBe(1)
  // While the answer is on its way, the address of the network before must not be shown, or money
  // could go to the wrong one.
  expect(await address.count()).toBe(0)
  await choose('BSC')
  await expect.poll(() => answers.length).toBe(2)
  // BSC, the current choice, is answered first. The ETH answer follows below, when it is no longer
  // wanted.
  answers[1]!()
  await address.waitFor()
  const late = page.waitForResponse('**/pay/recharge')
  answers[0]!()
  await late
  await context.unroute('**/pay/recharge')

  await button('Deposit Address').tap()
  const copied = await address.innerText()
  await expect.poll(() => page.evaluate(() => navigator.clipboard.readText())).toBe(copied)
  // Asks the server whose address was copied. It must name BSC and Noor, so an address replaced by
  // the late ETH answer fails here.
  const sent = await page.request.post('/operator/payee', { data: { address: copied, amount: 25 } })
  expect(await sent.text()).toMatch(/25 USDT<\/b>BSC<br>Noor/)
})

test('a transfer can be reported even if Android has ended the app meanwhile', async () => {
  const { page, context } = phone
  await context.unrouteAll()
  await page.getByText('Fiat', { exact: true }).tap()
  await page
    .getByRole('button', { name: /^Over the counter/ })
    .first()
    .tap()
  await tapTwice('Submit Deposit Info')
  const number = page.getByLabel(/Tracking No/)
  await number.fill('UTR 41')
  await restart(phone)
  // The number outlives the restart, and the space that was typed in 'UTR 41' is gone.
  await expect.poll(() => number.inputValue()).toBe('UTR41')
  await page.getByLabel('Real Name').fill('Noor Khan')
  await tapTwice('Submit Order')
  await number.waitFor({ state: 'detached' })
  // The report goes to the same path as an order, so it is the last entry of the list.
  expect(orders.at(-1)).toMatchObject({ utr: 'UTR41', realityName: 'Noor Khan' })
})
