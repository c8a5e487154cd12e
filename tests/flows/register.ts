/*
 * Registers new players through the form, once by e-mail with a captcha and a code, and once by
 * login ID after an invitation link. Both tests work through `player`, whose helpers look things
 * up on the phone they are given. At the end one test checks that the login outlasts a restart,
 * the other that a single request went out and carried the invite code.
 */
import { describe, expect, test } from 'vitest'
import { solveCaptcha } from '../captcha'
import { codeFor, type Phone, usePhone } from '../phone'
import { restart } from '../restart'

const player = ({ page }: Phone) => ({
  // Takes the last one: the login page below also has a field for the password.
  field: (label: string) => page.getByLabel(label, { exact: true }).last(),
  tap: (name: string) => page.getByRole('button', { name, exact: true }).last().tap(),
  seen: (text: string) => page.getByText(text).last().waitFor(),
  openWallet: () => page.getByText('Wallet', { exact: true }).first().tap(),
})

// Two groups, so that only one phone is open at a time. Both together would be slow.
describe('by e-mail', () => {
  const hers = usePhone()

  test('a new player registers by e-mail, with a captcha and a code, and is still logged in after a restart', async () => {
    const { page } = hers
    const { field, tap, seen, openWallet } = player(hers)
    const email = 'nina@kelvo.test'
    // Three earlier tries with her address, so that the next one needs the captcha.
    for (let i = 0; i < 3; i++)
      await page.request.post('/api/web/sendRegisterEmailCode', { data: { account: email } })

    await openWallet()
    await tap('Create an account')
    await field('Email').fill(email)
    await field('Username').fill('LuckyMara')
    await field('Password').fill('secret1')
    // The message is awaited before Sign Up is tapped, so the form has to check the name while it
    // is being filled in.
    await seen('The username has been used.')
    await field('Username').fill('Nina')
    await tap('Sign Up')
    await solveCaptcha(page)
    await seen('nina***@kelvo.test')

    // Read only after the masked address has appeared, so that it is the code sent for this
    // registration.
    const code = await codeFor(page, email)
    await page.getByLabel('OTP').fill('123456')
    await tap('Confirm')
    // Corrects the code before the server has refused the old one.
    await page.getByLabel('OTP').fill(code)
    await seen('The code is wrong or has expired')
    // The late refusal belongs to 123456. It must not clear the corrected code, because this
    // second tap sends whatever stands in the field.
    await tap('Confirm')
    await seen('Hello Nina')
    await field('Username').waitFor({ state: 'detached' })

    await restart(hers)
    await openWallet()
    await page.locator('[data-name="/wallet"]').waitFor()
    expect(hers.errors).toEqual([])
  })
})

describe('by login id', () => {
  const his = usePhone()

  test('an invited player who registers by login id finds what was typed before, and is registered once', async () => {
    const { page } = his
    await page.goto('/?c=MARA7')
    const { field, tap, seen, openWallet } = player(his)
    // Collects the paths of all requests from here on, so that the end of the test can count how
    // often the registration was sent.
    const sent: string[] = []
    page.on('request', (request) => sent.push(new URL(request.url()).pathname))

    await openWallet()
    await tap('Create an account')
    await page.getByRole('tab', { name: 'Login ID' }).last().tap()
    await field('Login ID').fill('omar_')
    await seen('Cannot include any special characters or space')
    await field('Login ID').fill('omar')
    // Leaves the form half filled in. When it is opened again, the tab has to be chosen anew, but
    // the login ID must still be there.
    await page.goBack()
    await tap('Create an account')
    await page.getByRole('tab', { name: 'Login ID' }).last().tap()
    await expect.poll(() => field('Login ID').inputValue()).toBe('omar')

    // Submits with an empty password. The typing that follows goes to whatever has the focus, so
    // it would miss the field if the error had moved the focus away.
    await field('Password').press('Enter')
    await seen('This field is required')
    // The field still has the focus.
    await page.keyboard.type('secret1')
    await field('Username').fill('Omar')
    const button = page.getByRole('button', { name: 'Sign Up' }).last()
    // Waits from before the double click, because the request may leave before the click has
    // returned.
    const order = page.waitForRequest('**/api/web/register')
    await button.dblclick()
    await seen('Hello Omar')
    expect((await order).postDataJSON()).toMatchObject({ inviteCode: 'MARA7' })
    expect(sent.filter((path) => path === '/api/web/register')).toHaveLength(1)
    expect(his.errors).toEqual([])
  })
})
