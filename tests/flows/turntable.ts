/*
 * Plays one round of the wheel up to the cash-out, with a second phone for the friend. Requests to
 * the server first create the player, and `arrange` then sets the wheel, so the course of the
 * round does not depend on luck. The wheel is left and opened again after the friend has helped
 * and after the amount has been changed.
 */
import { expect, test } from 'vitest'
import { logIn, usePhone } from '../phone'

const phone = usePhone()
const friend = usePhone()
const button = (name: string) => phone.page.getByRole('button', { name, exact: true }).last()

const goBack = () => phone.page.getByRole('button', { name: 'Back' }).last().tap()

async function openWheel() {
  await phone.page.locator('button.drawer').tap()
  await phone.page.getByText('Spin', { exact: true }).tap()
}

/** Registers a player who has made a deposit and has no spin left. Returns a function that changes his wheel. */
async function registerWinner() {
  // Posts and returns the `data` part of the answer. Calls made for the player need the token from
  // the registration as a header.
  const post = async (path: string, data: object, headers = {}) =>
    (await (await phone.page.request.post(path, { data, headers })).json()).data
  const form = { accountName: 'wanda', username: 'Wanda', password: 'Secret12', areaCode: 'PH' }
  const { token: Token } = await post('/api/web/register', form)
  const deposit = { payConfigId: 1000, currency: 'PHP', rechargeType: 1, amount: 500 }
  const { payUrl } = await post('/api/web/pay/recharge', deposit, { Token })
  // Pays the deposit by a request, without opening the payment page. Only the path is kept, so the
  // request goes to the phone's own server, whatever host the address names.
  await phone.page.request.post(new URL(payUrl).pathname, { data: { paid: 1 } })
  const arrange = (wheel: object) => post('/operator/turntable', wheel, { Token })
  // Starts with no spin left, so the one used later has to come from the friend's help.
  await arrange({ amount: '80.00', times: 4, spins: 0, easy: 2 })
  return arrange
}

test('a friend brings a spin, the wheel turns to a prize, and what was won is cashed out', async () => {
  const { page, context } = phone
  const arrange = await registerWinner()
  await page.locator('nav').getByText('Wallet').tap()
  await logIn(page, 'wanda')

  await openWheel()
  await button('Invite Friends To Get Money').tap()
  await context.grantPermissions(['clipboard-read', 'clipboard-write'])
  await button('Copy Link').tap()
  const copied = () => page.evaluate(() => navigator.clipboard.readText())
  // The clipboard may be filled only after the tap has returned, so it is polled until it holds a
  // link to this site.
  await expect.poll(copied).toContain(new URL(page.url()).host)
  await friend.page.goto(await copied())
  await friend.page.getByText('Help in the app').tap()
  await logIn(friend.page, 'demo', 'Demo1234')
  const site = friend.page.frameLocator('iframe')
  await site.getByText('Help', { exact: true }).tap()
  await site.getByText('Thank you!').waitFor()
  // Closes the pages one by one down to the one with the drawer button, which `openWheel` needs.
  await goBack()
  await goBack()

  await openWheel()
  await page.getByText('Helper (1)').waitFor()
  await button('Spin').tap()
  await page.locator('.turntable-winning').waitFor()
  // Sets the amount to the goal directly, as the prize of the spin alone may not be enough to
  // reach it.
  await arrange({ amount: '100.00' })
  await goBack()

  await openWheel()
  await page.getByText('You have reached your goal').waitFor()
  await button('Cash Out').tap()
  await page.getByText('successfully cashed out').waitFor()
  await button('OK').tap()
  await page.locator('[data-name="/turntable"]').waitFor({ state: 'detached' })

  await openWheel()
  // A new round has begun.
  await page.getByText('Choose Your Bonus').waitFor()
  // The choice for the new round lies over the page and would keep the button for the records out
  // of reach.
  await page.getByRole('dialog').getByRole('button', { name: 'Close' }).tap()
  await button('Cash Out Record').tap()
  await page.getByRole('article').getByText('₱5,813.95').waitFor()
  expect([...phone.errors, ...friend.errors]).toEqual([])
})
