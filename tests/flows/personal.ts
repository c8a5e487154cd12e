import { expect, test } from 'vitest'
import { type Phone, usePhone } from '../phone'

const phone = usePhone()
const other = usePhone()
const button = (name: string) => phone.page.getByRole('button', { name, exact: true }).last()
const seen = (text: string) => phone.page.getByText(text).last().waitFor()
const goBack = () => phone.page.locator('.page-bar .leading').last().tap()

async function logIn({ page }: Phone) {
  await page.locator('nav').getByText('Wallet').tap()
  await page.getByLabel('Email / Phone / Login ID').fill('ownrooms')
  await page.getByLabel('Password', { exact: true }).fill('Secret12')
  await page.locator('form').getByRole('button', { name: 'Sign In' }).tap()
  await page.getByText("Glad you're back").waitFor()
}

test('a player changes his picture, ends a session elsewhere and forgives another player', async () => {
  const { page } = phone
  const player = { accountName: 'ownrooms', username: 'OwnRooms', password: 'Secret12', areaCode: 'PH' }
  const { data } = await (await page.request.post('/api/web/register', { data: player })).json()
  const ignored = { data: { targetUsername: 'IslaVerde' }, headers: { Token: data.token } }
  await page.request.post('/api/web/chatChannel/ignore', ignored)
  await logIn(phone)
  await logIn(other)

  await page.locator('.kx-app-bar .drawer').tap()
  await button('OwnRooms').tap()
  await page.getByRole('heading', { name: 'OwnRooms' }).waitFor()

  await button('Edit Your Avatar').tap()
  await button('3').tap()
  await page.route('**/updateHeadImg', (route) => route.abort(), { times: 1 })
  await button('Submit').tap()
  await seen('Network error')
  await button('Submit').tap()
  await seen('Edit Success')
  await button('Edit Your Avatar').tap()
  await expect.poll(() => button('3').getAttribute('aria-pressed')).toBe('true')
  await goBack()

  await button('Sessions').tap()
  await seen('Current')
  // The newest comes first.
  await page.getByRole('button', { name: 'Remove' }).first().tap()
  await seen('Remove sessions success.')
  await other.page.getByRole('alertdialog').getByRole('button', { name: 'Logout' }).tap()
  await other.page.locator('.kx-app-bar').getByText('Sign In').first().waitFor()
  await goBack()

  await button('Lgnored Users').tap()
  await seen('IslaVerde')
  await button('Remove').tap()
  await seen('Oops! There is no data yet!')
  expect(phone.errors.filter((error) => !/ERR_(FAILED|NETWORK)/.test(error))).toEqual([])
})
