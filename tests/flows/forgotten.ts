/*
 * Leads a player through a forgotten password: a failed login, the request for a code, several
 * refused entries, and a login with the new password. The account must exist on the server
 * beforehand, as nothing here registers it. Both the reset and the login ask for a code, which is
 * read from the server just before it is typed.
 */
import type { Route } from 'playwright'
import { expect, test } from 'vitest'
import { usePhone } from '../phone'

const phone = usePhone()
const button = (name: string) => phone.page.getByRole('button', { name }).last()
const seen = (text: string) => phone.page.getByText(text).last().waitFor()
const code = async () =>
  (await (await phone.page.request.get('/operator/codes?account=9181234567')).json()).data as string

test('a player who forgot the password sets a new one by code, and logs in with it', async () => {
  await phone.page.locator('nav').getByText('Wallet').tap()
  const login = phone.page.getByLabel('Email / Phone / Login ID')
  const password = phone.page.getByLabel('Password', { exact: true })
  await login.fill('9181234567')
  await password.fill('forgotten1')
  await password.press('Enter')
  await seen('The password is wrong')
  await button('Forgot Password?').tap()
  const account = phone.page.getByLabel('Email Or Phone Number')
  // Differs from the real number in the last digit, so no account is found and the page stays open
  // for the correction.
  await account.fill('9181234568')
  await button('Reset Password').tap()
  await seen('Account does not exist')
  await account.fill('9181234567')
  await button('Reset Password').tap()

  // The number is masked to its first two and last two digits: 9181234567 becomes 91***67.
  await seen('+63 91***67')
  await phone.page.getByLabel('OTP').fill('123456')
  await phone.page.getByLabel('New Password').fill('fresh 123')
  await seen('Cannot include space character')
  await button('Confirm').tap()
  await seen('Password must be compliant')
  await phone.page.getByLabel('New Password').fill('fresh12')
  // 'fresh12' gets past the password rules, so this time it is the made-up code that is refused.
  await phone.page.getByLabel('New Password').press('Enter')
  await seen('The code is wrong or has expired')
  // The field still has the focus.
  await phone.page.keyboard.type('3')
  await phone.page
    .getByLabel('OTP')
    .last()
    .fill(await code())
  // The operator saves the new password, but its answer gets lost.
  const loseAnswer = (route: Route) => route.fetch().then(() => route.abort())
  await phone.page.route('**/resetPasswordByCode', loseAnswer, { times: 1 })
  await button('Confirm').tap()

  // The app is back at the login with an empty password field, although it never got the answer
  // that the password was saved.
  await expect.poll(() => password.inputValue()).toBe('')
  // The message of the first attempt must be gone as well. This count doesn't wait, so it relies
  // on the poll above.
  expect(await phone.page.getByText('The password is wrong').count()).toBe(0)
  await password.fill('fresh123')
  await button('Sign In').tap()
  await seen('+63｜91***567')
  await phone.page
    .getByLabel('OTP')
    .last()
    .fill(await code())
  await button('Confirm').tap()
  await seen("Glad you're back, CodeBySms")
})
