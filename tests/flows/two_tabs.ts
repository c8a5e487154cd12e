import type { Page } from 'playwright'
import { expect, test } from 'vitest'
import { logIn, usePhone } from '../phone'

const phone = usePhone()
const signIn = (page: Page) => page.locator('.kx-app-bar').getByText('Sign In').first()

test('who logs in or out in one tab of a browser does so in all', async () => {
  const here = phone.page
  const player = { accountName: 'twotabs', username: 'TwoTabs', password: 'Secret12', areaCode: 'PH' }
  await here.request.post('/api/web/register', { data: player })
  const there = await phone.context.newPage()
  await there.goto('/')
  await signIn(there).waitFor()

  await here.locator('nav').getByText('Wallet').tap()
  await logIn(here, 'twotabs')
  await signIn(there).waitFor({ state: 'detached' })

  await here.request.post('/operator/end_sessions', { data: { account: 'twotabs' } })
  await here.getByRole('alertdialog').getByRole('button', { name: 'Logout' }).tap()
  await signIn(here).waitFor()
  await signIn(there).waitFor()
  await there.reload()
  await signIn(there).waitFor()
  // It would wait for the pictures, too.
  await there.close()
})

test('one tab keeps the pictures, and the other one after it, without an error', async () => {
  const other = await phone.context.newPage()
  const errors: string[] = []
  other.on('console', (line) => line.type() === 'error' && errors.push(line.text()))
  await other.goto('/')
  const waiting = () => other.evaluate(async () => (await navigator.locks.query()).pending!.length)
  await expect.poll(waiting).toBe(1)
  await phone.page.close()
  await expect.poll(waiting).toBe(0)
  expect(errors).toEqual([])
})
