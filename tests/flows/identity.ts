import { expect, test } from 'vitest'
import { usePhone } from '../phone'

const phone = usePhone()
const seen = (text: string) => phone.page.getByText(text).last().waitFor()
const tap = (name: string) => phone.page.getByRole('button', { name, exact: true }).last().tap()

/** The code that the operator has sent to an address. */
async function codeFor(account: string) {
  const answer = await phone.page.request.get(`/operator/codes?account=${account}`)
  return (await answer.json()).data as string
}

/** An account with an e-mail address that was changed and not verified again. */
async function iris() {
  const post = async (path: string, data: object, headers = {}) =>
    (await (await phone.page.request.post(path, { data, headers })).json()).data
  const email = 'iris.old@kelvo.test'
  await post('/api/web/sendRegisterEmailCode', { account: email })
  const form = { email, username: 'Iris', password: 'Secret12', areaCode: 'PH', code: await codeFor(email) }
  const { token } = await post('/api/web/registerByCode', form)
  await post('/api/web/player/updateEmail', { account: 'iris.lane@kelvo.test' }, { Token: token })
}

test('a player verifies a new e-mail address, and logs out', async () => {
  const { page } = phone
  await iris()
  await page.locator('nav').getByText('Wallet').tap()
  await page.getByLabel('Email / Phone / Login ID').fill('iris.lane@kelvo.test')
  await page.getByLabel('Password', { exact: true }).fill('Secret12')
  await page.locator('form').getByRole('button', { name: 'Sign In' }).tap()
  await seen("Glad you're back, Iris")

  await page.locator('.kx-app-bar .drawer').tap()
  await tap('email')
  const email = page.getByLabel('Email', { exact: true })
  await expect.poll(() => email.inputValue()).toBe('iris***@kelvo.test')
  await email.fill('demo@kelvo.test')
  await tap('Save')
  await seen('This e-mail address is in use')
  await email.fill('iris.hill@kelvo.test')
  await tap('Save')
  await tap('To Verify')
  await seen('iris.hi***@kelvo.test')
  await page.getByLabel('OTP').fill(await codeFor('iris.hill@kelvo.test'))
  await tap('Confirm')
  await seen('Email verification successful.')
  await seen('Verified')
  expect(await email.isDisabled()).toBe(true)

  await tap('Logout')
  await page.getByRole('alertdialog').getByRole('button', { name: 'Logout' }).tap()
  await page.getByRole('button', { name: 'Sign In' }).first().waitFor()
  expect(phone.errors).toEqual([])
})
