/*
 * Takes one player through withdrawals in pesos, coins and euros, while routes delay, drop or
 * refuse answers, and direct requests to the operator settle payments and identity checks. The
 * tests share a phone and build on each other: they need the login, the open form and the balance
 * left by those before. The peso wallet goes from 9,450 to 8,950, 8,250, 7,950 and 5,950. What the
 * app sends is compared too, since the screen alone would not tell how often an order was sent.
 */
import { expect, test } from 'vitest'
import { codeFor, logIn, usePhone } from '../phone'

const phone = usePhone()
/**
 * Playwright refuses to act on a locator with several matches, so these helpers take the last one.
 */
const seen = (text: string) => phone.page.getByText(text).last().waitFor()
const button = (name: string) => phone.page.getByRole('button', { name, exact: true }).last()
/** Closes the dialog of the order. Notices also have a button "Close". */
const closeOrder = () => phone.page.getByRole('dialog').getByRole('button', { name: 'Close' }).tap()
const fill = (label: string, text: string) => phone.page.getByLabel(label).last().fill(text)
const balance = () => phone.page.locator('.kx-currency b').innerText()

const email = 'vera@kelvo.test'

/** The orders that the app has sent. */
const orders: Record<string, unknown>[] = []

/**
 * These requests bypass the routes set on the page and its context, so the preparations are not
 * delayed or dropped by them.
 */
const post = async (path: string, data: object, headers = {}) =>
  (await (await phone.page.request.post(path, { data, headers })).json()).data

/** Registers Vera, who has ₱9,450. */
async function registerVera() {
  await post('/api/web/sendRegisterEmailCode', { account: email })
  // The order of the steps is fixed: the code can be read once it has been requested, and the
  // token that the deposit needs comes with the registration.
  const form = {
    email,
    username: 'Vera',
    password: 'Secret12',
    areaCode: 'PH',
    code: await codeFor(phone.page, email),
  }
  const { token } = await post('/api/web/registerByCode', form)
  const deposit = { payConfigId: 1000, currency: 'PHP', rechargeType: 1, amount: 9000 }
  const { payUrl } = await post('/api/web/pay/recharge', deposit, { Token: token })
  // Just the path of the payment link is used, so the request goes to the operator of this phone.
  await phone.page.request.post(new URL(payUrl).pathname, { data: { paid: 1 } })
}

/** Taps the button twice, as fast as possible. */
async function tapTwice(name: string) {
  // Clicking inside the page skips Playwright's waiting, so no answer can come between the two
  // clicks.
  await button(name).evaluate((element: HTMLElement) => {
    element.click()
    element.click()
  })
}

test('a withdrawal whose answer is late or lost is made once, and not called failed', async () => {
  const { page, context } = phone
  await registerVera()
  await page.locator('nav').getByText('Wallet').tap()
  await logIn(page, email)
  await page.locator('nav').getByText('Wallet').tap()
  await page.getByRole('tab', { name: 'Withdrawal' }).tap()

  // The promise runs its callback at once, so release already holds the real resolver when the
  // route is set.
  let release = () => {}
  const released = new Promise<void>((done) => (release = done))
  await context.route('**/pay/exchange', async (route) => {
    orders.push(route.request().postDataJSON())
    // The operator gets the order now, but the app hears of it after the release.
    const response = await route.fetch()
    await released
    await route.fulfill({ response })
  })
  await button('Submit Withdrawal Info').tap()
  await page.getByText('This field is required').waitFor()
  await fill('Account', '09171112222')
  await fill('Recipient Name', 'Vera Cruz')
  await fill('Amount', '500')
  await tapTwice('Submit Withdrawal Info')
  await expect.poll(() => orders.length).toBe(1)
  // The answer is still held back, so these clicks meet an order under way and must not add
  // another. The list of orders at the end would show it.
  await tapTwice('Submit Withdrawal Info')
  release()
  await seen('Review In Progress...')
  const order = await page.getByText(/^W\d+$/).innerText()
  await page.request.post('/operator/payee', { form: { order, paid: '1' } })
  await page.getByRole('dialog').getByText('Completed').waitFor()
  await page.getByRole('dialog').getByText('Vera Cruz').waitFor()
  await closeOrder()
  await expect.poll(balance).toBe('₱8,950.00')

  await context.unroute('**/pay/exchange')
  await context.route('**/pay/exchange', async (route) => {
    orders.push(route.request().postDataJSON())
    // The operator gets the order, yet the app sees a network failure and still has to show the
    // order as made.
    await route.fetch()
    await route.abort()
  })
  await fill('Amount', '700')
  await tapTwice('Submit Withdrawal Info')
  await seen('₱700.00')
  await closeOrder()
  await expect.poll(balance).toBe('₱8,250.00')
  // Arrays are compared with their length, so a third request would fail this. The account was
  // typed once and has to be still in the form for the second order.
  expect(orders).toMatchObject([{ amount: 500 }, { amount: 700, withdrawAccount: '09171112222', code: '' }])
  await context.unroute('**/pay/exchange')
})

test('a withdrawal to a new account asks for a code, and arrives', async () => {
  const { page } = phone
  await fill('Account', '09173334444')
  await fill('Amount', '300')
  await button('Submit Withdrawal Info').tap()
  await seen('vera***@kelvo.test')
  const code = await codeFor(page, email)
  // Picks a code that is sure to be wrong: if the real one is 111111, it types 222222.
  await page.getByLabel('OTP').fill(code === '111111' ? '222222' : '111111')
  await button('Confirm').tap()
  await seen('The code is wrong or has expired')
  // The app empties the field after a refusal. Typed any earlier, the right code could be wiped.
  await expect.poll(() => page.getByLabel('OTP').inputValue()).toBe('')
  await page.getByLabel('OTP').fill(code)
  await button('Confirm').tap()
  await seen('Review In Progress...')
  const order = await page.getByText(/^W\d+$/).innerText()
  await closeOrder()

  await page.getByRole('tab', { name: 'Record' }).tap()
  const record = page.locator('.wallet-record-cell', { hasText: order })
  await record.getByText('In Progress').waitFor()
  await page.request.post('/operator/payee', { form: { order, paid: '1' } })
  await seen('has been successfully processed')
  await record.getByText('Completed').waitFor()
  await page.getByRole('tab', { name: 'Withdrawal' }).first().tap()
  await expect.poll(balance).toBe('₱7,950.00')
  expect(phone.errors.filter((error) => !error.includes('ERR_'))).toEqual([])
})

/**
 * Turns ₱7,950.00 into 7950, so that amounts can be subtracted.
 */
const pesos = (amount: string) => Number(amount.replace(/[₱,]/g, ''))

test('pesos are paid out as coins: all that the exchange promises, less the fee, leaves the wallet', async () => {
  const { page, context } = phone
  const before = pesos(await balance())
  await page.locator('.transfer-pill').tap()
  await page.getByLabel('Amount PHP').fill('2000')
  const promised = await page.getByLabel('Amount USDT').inputValue()
  await button('Next').tap()

  const address = '0x52908400098527886E0F7030069857D2E4169EE7'
  await context.grantPermissions(['clipboard-read', 'clipboard-write'])
  // The copied text is a payment link, with a scheme before the address and a chain number after
  // it. The order must carry the bare address.
  await page.evaluate((link) => navigator.clipboard.writeText(link), `ethereum:${address}@1`)
  await page.getByLabel('USDT Address').press('Control+v')
  const warning = page.getByText('Are you sure this is a valid TRX address?')
  await warning.waitFor()
  await page.getByRole('button', { name: 'Network' }).tap()
  await page.getByRole('option', { name: 'Ethereum' }).tap()
  await warning.waitFor({ state: 'detached' })
  await button('All').tap()
  // Listening starts before the tap, or a quick request could be missed.
  const request = context.waitForEvent('request', (one) => one.url().includes('pay/exchange'))
  await button('Submit Withdrawal Info').tap()
  // The amount is taken out because it is compared with a tolerance: a promise of 35 would give 34
  // after the fee of 1.
  const { amount, ...order } = (await request).postDataJSON()
  // Three withdrawals a day are free, and this is the fourth.
  expect(amount).toBeCloseTo(Number(promised) - 1, 8)
  const exchange = { baseExchangeAmount: '2000', baseExchangeCurrency: 'PHP' }
  expect(order).toMatchObject({ withdrawAccount: address, network: 'ETH', ...exchange })
  await seen('Review In Progress...')
  await closeOrder()
  await expect.poll(async () => pesos(await balance())).toBe(before - 2000)
})

test('the bank that was tapped gets the money, even if the open list changes', async () => {
  const { page, context } = phone
  const banks = page.waitForResponse('**/listExchangeBank')
  await button('BANK').tap()
  const { data, ...rest } = await (await banks).json()
  await page.getByLabel('Select a Bank').tap()
  // Drops the first bank. The list that is already open has to keep it as a disabled option.
  const json = { ...rest, data: data.slice(1) }
  await context.route('**/listExchangeBank', (route) => route.fulfill({ json }))
  // Plays leaving the app and coming back, after which the open list has to show the changed
  // banks.
  for (const hidden of [true, false])
    await page.evaluate((hidden) => {
      // Without configurable, the second round could not redefine the property and would throw.
      Object.defineProperty(document, 'hidden', { value: hidden, configurable: true })
      document.dispatchEvent(new Event('visibilitychange'))
    }, hidden)
  await page.getByRole('option', { name: 'BDO Unibank', disabled: true }).waitFor()
  await page.getByRole('option', { name: 'Landbank' }).tap()

  await fill('Bank Account', '001284417702')
  await fill('Account Name', 'Vera Cruz')
  await fill('Amount', '500')
  // This order is refused, so that the next test can make the last withdrawal of the day.
  const refusal = { code: 500, message: 'Closed for today' }
  await context.route('**/pay/exchange', (route) => route.fulfill({ json: refusal }), { times: 1 })
  const request = context.waitForEvent('request', (one) => one.url().endsWith('/pay/exchange'))
  await button('Submit Withdrawal Info').tap()
  expect((await request).postDataJSON()).toMatchObject({ amount: 500, originBank: 'Landbank' })
  await seen('Closed for today')
})

/** Gives Vera €500. The operator has refused her identity papers, and the payment service has yet to check her. */
async function giveEuros() {
  const { token: Token } = await post('/api/web/login', { account: email, password: 'Secret12' })
  const introduce = () => post('/api/web/pay/createRechargeUserKyc', { currency: 'EUR' }, { Token })
  await introduce()
  const deposit = { payConfigId: 1220, currency: 'EUR', rechargeType: 1, amount: 500 }
  const { remark } = await post('/api/web/pay/recharge', deposit, { Token })
  await phone.page.request.post('/operator/payee', { form: { order: remark, paid: '1' } })
  // From here on the payment service refuses identities, so the introduction that follows meets a
  // different answer than the one before the deposit.
  await post('/operator/cashier', { identity: 'fails' })
  await introduce()

  // The first name is a single letter, which the refusal below asks to correct.
  const person = { firstName: 'V', lastName: 'Cruz', birthDate: '05-11-1990', country: 'PH', city: 'Cebu' }
  const contact = { residentialAddress: '7 Rizal Street', postalCode: '6000', email, mobile: '9175550177' }
  const document = { typeCode: 2, idNumber: 'P7654321', idValidTimeStart: '2020-01-01' }
  const papers = { ...person, ...contact, mobileArea: '63', ...document, idValidTimeEnd: '2090-01-01' }
  await post('/api/web/player/addKYC1', papers, { Token })
  const decision = { level: 1, outcome: 'fails', remark: 'Please type your whole name' }
  await post('/operator/identity', { account: email, ...decision })
}

test('euros are paid out only after the identity checks of operator and payment service', async () => {
  const { page, context } = phone
  await giveEuros()
  const sent: string[] = []
  // Starts after the preparations, so the list holds what the app itself sends from here on.
  context.on('request', (one) => {
    if (/addKYC1|createRechargeUserKyc|pay\/exchange$/.test(one.url())) sent.push(one.postData() ?? '')
  })
  await page.locator('.kx-currency .choice').tap()
  await page.locator('.kx-pop-wallet').getByRole('button', { name: 'EUR' }).tap()
  await seen('Please type your whole name')
  await fill('First Name', 'Vera')
  await tapTwice('Verify Now')

  await fill('Beneficiary Country Code', 'ES')
  await fill('Recipient Name', 'Vera Cruz')
  await fill('Bank Customer Type', 'PERSONAL')
  await fill('IBAN', 'ES9121000418450200051332')
  await fill('Amount', '50')
  await button('Submit Withdrawal Info').tap()
  await tapTwice('Verify Now')
  await seen('The bank could not confirm you')
  await page.goBack()
  // Lifts the refusal. The next tap repeats both checks and then has to send the order without
  // another tap on the submit button.
  await post('/operator/cashier', { identity: null })
  await button('Verify Now').tap()
  await seen('Review In Progress...')

  const whole = { firstName: 'Vera', birthDate: '05-11-1990', mobile: '9175550177', idNumber: 'P7654321' }
  const introduction = { currency: 'EUR', email, phoneNumber: '9175550177' }
  // One check by the operator, two rounds of both checks, and one order make 1 + 2 + 2 + 1 = 6
  // requests. A double tap that counted twice would make the list longer.
  expect(sent.map((body) => JSON.parse(body))).toMatchObject([
    ...[whole, whole, introduction, whole, introduction],
    { currency: 'EUR', amount: 50 },
  ])
})
