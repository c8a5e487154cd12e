import { expect, test } from 'vitest'
import { usePhone } from '../phone'

const hers = usePhone()
const his = usePhone()

test('a shared jackpot opens from its link once the player has logged in with Google', async () => {
  const { page, context } = hers
  const button = (name: string) => page.getByRole('button', { name, exact: true }).last()
  const link = 'activityinapp://com.nimbra.game.activity?value=%22/jackpot-attached?a=302%22'
  await page.goto(`/?link=${encodeURIComponent(link)}`)

  const site = context.waitForEvent('page')
  await button('Google').tap()
  await (await site).getByText('Mara Santos').tap()
  const event = page.frameLocator('iframe')
  await event.getByText('LuckyMara, share your win in the Lucky Drop Jackpot').waitFor()

  await event.getByText('My shares').tap()
  await page.locator('[data-name="/jack_share"]').waitFor()
  await page.goBack()
  await event.getByLabel('Close').tap()
  await page.locator('iframe').waitFor({ state: 'detached' })
  expect(hers.errors).toEqual([])
})

test('a Telegram account that is new here gets a player of its own', async () => {
  const { page, context } = his
  const button = (name: string) => page.getByRole('button', { name, exact: true }).last()
  await page.getByText('Wallet', { exact: true }).first().tap()
  const site = context.waitForEvent('page')
  await button('Telegram').tap()
  await (await site).getByText('Jun Reyes').tap()

  await button('Play Now').tap()
  await page.getByText('This field is required').first().waitFor()
  await page.getByLabel('Username', { exact: true }).last().fill('JunReyes')
  await page.getByLabel('Password', { exact: true }).last().fill('secret1')
  await button('Play Now').tap()
  await page.getByText('Hello JunReyes').waitFor()
  await button('Play Now').waitFor({ state: 'detached' })
  expect(his.errors).toEqual([])
})
