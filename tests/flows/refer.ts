import { expect, test } from 'vitest'
import { usePhone } from '../phone'

const hers = usePhone()
const his = usePhone()
const button = ({ page }: typeof hers, name: string) => page.getByRole('button', { name, exact: true }).last()

test('a friend registers by the link that a player shared', async () => {
  const { page } = hers
  await page.locator('nav').getByText('Wallet').tap()
  await page.getByLabel('Email / Phone / Login ID').fill('demo')
  await page.getByLabel('Password', { exact: true }).fill('Demo1234')
  await page.locator('form').getByRole('button', { name: 'Sign In' }).tap()
  await page.getByText("Glad you're back, LuckyMara").waitFor()
  await page.locator('button.drawer').tap()
  await page.getByText('Refer & Earn', { exact: true }).tap()
  await button(hers, 'INVITE NOW').tap()
  const link = await page.getByText('?c=').innerText()
  await page.goBack()

  await his.context.grantPermissions(['clipboard-read', 'clipboard-write'])
  // Players' sites are encrypted.
  await his.page.evaluate((text) => navigator.clipboard.writeText(text), link.replace('http:', 'https:'))
  await his.page.locator('nav').getByText('Wallet').tap()
  await button(his, 'Create an account').tap()
  await his.page.getByRole('tab', { name: 'Login ID' }).last().tap()
  for (const [label, text] of Object.entries({ 'Login ID': 'pablo', Username: 'Pablo', Password: 'secret1' }))
    await his.page.getByLabel(label, { exact: true }).last().fill(text)
  const registered = his.page.waitForResponse('**/api/web/register')
  await button(his, 'Sign Up').tap()
  await his.page.getByText('Hello Pablo').waitFor()
  const { id } = (await (await registered).json()).data

  await page.getByRole('tab', { name: 'Subordinate Data' }).tap()
  const search = page.getByPlaceholder('input userid to search')
  await search.fill(String(id))
  await search.press('Enter')
  await page.getByText(`ID:${id}`).waitFor()
  await page.getByRole('tab', { name: 'Invitation' }).tap()
  expect([...hers.errors, ...his.errors]).toEqual([])
})

test('what the team has earned is paid once, also when the answer gets lost', async () => {
  const { page } = hers
  const amount = page.locator('.invitation-amount b')
  const earned = await amount.innerText()
  let claims = 0
  await page.route('**/inviteAndBetCommission/receive', async (route) => {
    claims++
    await route.fetch()
    await route.abort()
  })
  await button(hers, 'Claim').dblclick()
  expect(await page.locator('.congratulations .amount').innerText()).toBe(earned)
  await button(hers, 'OK').tap()
  await expect.poll(() => amount.innerText()).toBe('₱0.00')
  expect(claims).toBe(1)
})
