/*
 * Takes the login form through wrong passwords, a restart, a small screen, a captcha and a code
 * sent by mail. The tests depend on their order: the first registers the account that the next
 * ones use and leaves it logged in, the second ends that session and leaves the login form open
 * for the third and fourth. The fourth logs out again, so that the last can come in with another
 * account.
 */
import { expect, test } from 'vitest'
import { solveCaptcha } from '../captcha'
import { usePhone } from '../phone'
import { restart } from '../restart'

const phone = usePhone()
const account = () => phone.page.getByLabel('Email / Phone / Login ID')
const password = () => phone.page.getByLabel('Password', { exact: true })
const signInButton = () => phone.page.locator('form').getByRole('button', { name: 'Sign In' })
const signIn = () => signInButton().tap()
const seen = (text: string) => phone.page.getByText(text).last().waitFor()
const openWallet = () => phone.page.locator('nav').getByText('Wallet').tap()

/**
 * Needs a logged-in page. The tap waits for the dialog, so when this returns, the app has learned
 * that its session is over.
 */
async function endSession() {
  await phone.page.request.post('/operator/end_sessions', { data: { account: 'mira' } })
  await phone.page.getByRole('alertdialog').getByRole('button', { name: 'Logout' }).tap()
}

test('a wrong password is reported, and the account name stays; the right one logs in', async () => {
  const form = { accountName: 'mira', username: 'Mira', password: 'Secret12', areaCode: 'PH' }
  await phone.page.request.post('/api/web/register', { data: form })
  await openWallet()
  // The promise runs its callback at once, so `answer` is set before anything can call it. The
  // route holds back the first login request until then, and `times: 1` lets the corrected one
  // pass.
  let answer!: () => void
  const isDue = new Promise<void>((done) => (answer = done))
  await phone.page.route('**/api/web/login', (route) => isDue.then(() => route.continue()), { times: 1 })
  await account().fill('mira')
  await password().fill('secre')
  await password().press('Enter')
  await phone.page.locator('form [aria-busy=true]').waitFor()
  // A correction can be sent at once, although the server hasn't answered yet.
  await phone.page.keyboard.type('t')
  await signIn()
  await seen('The password is wrong')
  answer()
  // The letter typed during the request must have reached the field: "secre" and "t" give
  // "secret". The late answer to the first try may not clear either field.
  expect([await account().inputValue(), await password().inputValue()]).toEqual(['mira', 'secret'])

  await password().fill('Secret12')
  await signIn()
  await seen("Glad you're back, Mira")
  await account().waitFor({ state: 'detached' })
})

test('the player is still logged in after a restart, until the server ends the session', async () => {
  // Listening starts before the restart, because the socket could otherwise open and send its
  // frame unnoticed.
  const channel = phone.page
    .waitForEvent('websocket')
    .then((socket) => socket.waitForEvent('framesent', ({ payload }) => payload.includes('"playId"')))
  await restart(phone)
  await openWallet()
  await phone.page.locator('[data-name="/wallet"]').waitFor()

  // The session is ended after the app has sent its `playId` over the socket, not while it is
  // still connecting.
  await channel
  await endSession()
  await openWallet()
  await password().waitFor()
})

test('on a small phone the keyboard hides neither the field nor what belongs to it', async () => {
  await phone.page.setViewportSize({ width: 360, height: 640 })
  await password().tap()
  // Taking 270 of the 640 pixels away stands for the keyboard. The lower edge of the button has to
  // move above 370, and the usual size is restored for the tests that follow.
  await phone.page.setViewportSize({ width: 360, height: 370 })
  const box = async () => (await signInButton().boundingBox())!
  await expect.poll(async () => (await box()).y + (await box()).height).toBeLessThan(370)
  await phone.page.setViewportSize({ width: 375, height: 812 })
})

test('after several wrong passwords a captcha has to be solved, however many slips it takes', async () => {
  await account().fill('mira')
  for (const wrong of ['secret', 'secret1', 'Secret1']) {
    await password().fill(wrong)
    // The message about the last try may still be there, so this waits for the new answer.
    const answer = phone.page.waitForResponse('**/login')
    await signIn()
    await answer
    await seen('The password is wrong')
  }
  // After three failures even the right password leads to the captcha first.
  await password().fill('Secret12')
  await signIn()
  // This tap doesn't move the piece, so the answer is wrong.
  await phone.page.getByRole('slider').tap({ position: { x: 20, y: 20 } })
  await seen('Verification failed')
  // Solving it finishes the login that is already under way, without another tap on the button.
  await solveCaptcha(phone.page)
  await seen("Glad you're back, Mira")
  await endSession()
})

test('a login that the server wants confirmed is finished with the code that it has sent', async () => {
  await openWallet()
  await account().fill('mail@kelvo.test')
  await password().fill('Demo1234')
  await signIn()
  await seen('ma***@kelvo.test')
  const confirm = () => phone.page.getByRole('button', { name: 'Confirm' }).tap()
  // Two digits are refused before anything is confirmed. The spaced code passes that check and is
  // turned down only after the tap, as a wrong one.
  await phone.page.getByLabel('OTP').fill('12')
  await seen('Please enter a valid OTP')
  await phone.page.getByLabel('OTP').fill('12 34 56')
  await confirm()
  await seen('The code is wrong or has expired')
  const { data: code } = await (
    await phone.page.request.get('/operator/codes?account=mail@kelvo.test')
  ).json()
  await phone.page.getByLabel('OTP').fill(code)
  await confirm()
  await seen("Glad you're back, CodeByMail")
  await account().waitFor({ state: 'detached' })
  expect(phone.errors).toEqual([])
})
