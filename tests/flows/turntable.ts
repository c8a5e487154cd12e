import { expect, test } from 'vitest'
import { usePhone } from '../phone'

const phone = usePhone()
const button = (name: string) => phone.page.getByRole('button', { name, exact: true }).last()

/** Someone who has made a deposit and has a spin left; gives what sets his wheel. */
async function winner() {
  const post = async (path: string, data: object, headers = {}) =>
    (await (await phone.page.request.post(path, { data, headers })).json()).data
  const form = { accountName: 'wanda', username: 'Wanda', password: 'Secret12', areaCode: 'PH' }
  const { token: Token } = await post('/api/web/register', form)
  const deposit = { payConfigId: 1000, currency: 'PHP', rechargeType: 1, amount: 500 }
  const { payUrl } = await post('/api/web/pay/recharge', deposit, { Token })
  await phone.page.request.post(new URL(payUrl).pathname, { data: { paid: 1 } })
  const arrange = (wheel: object) => post('/operator/turntable', wheel, { Token })
  await arrange({ amount: '80.00', times: 4, spins: 1, easy: 2 })
  return arrange
}

test('the wheel turns to a prize; what was won is cashed out and stands among the cash-outs', async () => {
  const { page } = phone
  const arrange = await winner()
  await page.locator('nav').getByText('Wallet').tap()
  await page.getByLabel('Email / Phone / Login ID').fill('wanda')
  await page.getByLabel('Password', { exact: true }).fill('Secret12')
  await page.locator('form').getByRole('button', { name: 'Sign In' }).tap()
  await page.getByText("Glad you're back, Wanda").waitFor()

  await page.locator('button.drawer').tap()
  await page.getByText('Spin', { exact: true }).tap()
  await button('Spin').tap()
  await page.locator('.turntable-winning').waitFor()
  await arrange({ amount: '100.00' })
  await page.getByRole('button', { name: 'Back' }).last().tap()

  await page.locator('button.drawer').tap()
  await page.getByText('Spin', { exact: true }).tap()
  await page.getByText('You have reached your goal').waitFor()
  await button('Cash Out').tap()
  await page.getByText('successfully cashed out').waitFor()
  await button('OK').tap()
  await page.locator('[data-name="/turntable"]').waitFor({ state: 'detached' })

  await page.locator('button.drawer').tap()
  await page.getByText('Spin', { exact: true }).tap()
  // A new round has begun.
  await page.getByText('Choose Your Bonus').waitFor()
  await button('Close').tap()
  await button('Cash Out Record').tap()
  await page.getByText('₱5,813.95').waitFor()
  expect(phone.errors).toEqual([])
})
