import { beforeAll, expect, test } from 'vitest'
import { usePhone } from '../phone'

const phone = usePhone()
const account = () => phone.page.getByLabel('Email / Phone / Login ID')
const password = () => phone.page.getByLabel('Password', { exact: true })
const signIn = () => phone.page.getByRole('button', { name: 'Sign In' }).tap()
const seen = (text: string) => phone.page.getByText(text).last().waitFor()
const openWallet = () => phone.page.getByText('Wallet', { exact: true }).first().tap()

/** What the operator tells people at a desk. */
const ask = async (what: string) => (await (await phone.page.request.get(`/operator/${what}`)).json()).data

async function endSession() {
  await phone.page.request.post('/operator/end_sessions', { data: { account: 'mira' } })
  await phone.page.getByRole('alertdialog').getByRole('button', { name: 'Logout' }).tap()
}

/** Drags the piece of the captcha to this share of the picture, as soon as there is one. */
async function dragTo(share: number) {
  await phone.page.locator('.safe-verify:not(:has([aria-busy]))').waitFor()
  const slider = phone.page.getByRole('slider')
  const { x, y, width, height } = (await slider.boundingBox())!
  const thumb = height / 2
  await slider.hover({ position: { x: thumb, y: thumb } })
  await phone.page.mouse.down()
  await phone.page.mouse.move(x + thumb + share * (width - height), y + thumb, { steps: 8 })
  await phone.page.mouse.up()
}

beforeAll(async () => {
  const form = { accountName: 'mira', username: 'Mira', password: 'Secret12', areaCode: 'PH' }
  await phone.page.request.post('/api/web/register', { data: form })
})

test('a wrong password is told and leaves the account in place; the right one lets the player in', async () => {
  await openWallet()
  await account().fill('mira')
  await password().fill('secret')
  await signIn()
  await seen('The password is wrong')
  expect(await account().inputValue()).toBe('mira')

  await password().fill('Secret12')
  await signIn()
  await seen("Glad you're back, Mira")
  await account().waitFor({ state: 'detached' })
})

test('the player is still logged in after a restart, until the server ends the session', async () => {
  const channel = phone.page
    .waitForEvent('websocket')
    .then((socket) => socket.waitForEvent('framesent', ({ payload }) => payload.includes('"playId"')))
  await phone.page.reload()
  await openWallet()
  await phone.page.locator('[data-name="/wallet"]').waitFor()

  await channel
  await endSession()
  await openWallet()
  await password().waitFor()
})

test('on a small phone the keyboard hides neither the field nor what belongs to it', async () => {
  await phone.page.setViewportSize({ width: 360, height: 640 })
  await password().tap()
  await phone.page.setViewportSize({ width: 360, height: 370 })
  const box = async () => (await phone.page.getByRole('button', { name: 'Sign In' }).boundingBox())!
  await expect.poll(async () => (await box()).y + (await box()).height).toBeLessThan(370)
  await phone.page.setViewportSize({ width: 375, height: 812 })
})

test('after several wrong passwords a captcha has to be solved, however many slips it takes', async () => {
  await account().fill('mira')
  for (const wrong of ['secret', 'secret1', 'Secret1']) {
    await password().fill(wrong)
    await signIn()
    await seen('The password is wrong')
  }
  await password().fill('Secret12')
  await signIn()
  await dragTo(0)
  await seen('Verification failed')
  await dragTo((await ask('captcha')) / 303)
  await seen('Verification Passed')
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
  await phone.page.getByLabel('OTP').fill('12')
  await seen('Please enter a valid OTP')
  await phone.page.getByLabel('OTP').fill('12 34 56')
  await confirm()
  await seen('The code is wrong or has expired')
  await phone.page.getByLabel('OTP').fill(await ask('codes?account=mail@kelvo.test'))
  await confirm()
  await seen("Glad you're back, CodeByMail")
  await account().waitFor({ state: 'detached' })
  expect(phone.errors).toEqual([])
})
