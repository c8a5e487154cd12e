/*
 * Opens a second browser tab beside the phone's page and checks what the two share: the login, and
 * the lock that decides which of them stores the pictures. The last test closes the phone's page,
 * so no further test could use it.
 */
import type { Page } from 'playwright'
import { expect, test } from 'vitest'
import { logIn, usePhone } from '../phone'

const phone = usePhone()
const signIn = (page: Page) => page.locator('.kx-app-bar').getByText('Sign In').first()

test('a login or logout in one browser tab applies to all', async () => {
  const here = phone.page
  const player = { accountName: 'twotabs', username: 'TwoTabs', password: 'Secret12', areaCode: 'PH' }
  await here.request.post('/api/web/register', { data: player })
  const there = await phone.context.newPage()
  await there.goto('/')
  // Makes sure that this tab starts logged out, or its later change would prove nothing.
  await signIn(there).waitFor()

  await here.locator('nav').getByText('Wallet').tap()
  await logIn(here, 'twotabs')
  await signIn(there).waitFor({ state: 'detached' })

  await here.request.post('/operator/end_sessions', { data: { account: 'twotabs' } })
  await here.getByRole('alertdialog').getByRole('button', { name: 'Logout' }).tap()
  await signIn(here).waitFor()
  await signIn(there).waitFor()
  // After a reload the tab knows only what was stored, so the logout must have been stored too.
  await there.reload()
  await signIn(there).waitFor()
  // Closed, because the next test counts the tabs that wait for the lock on the pictures.
  await there.close()
})

test('one tab stores the pictures, and another one takes over when it closes', async () => {
  const other = await phone.context.newPage()
  const errors: string[] = []
  other.on('console', (line) => line.type() === 'error' && errors.push(line.text()))
  await other.goto('/')
  // Counts the requests for locks that are still queued. One means that the new tab waits behind
  // the first, and zero, once the first is closed, that it has been given the lock.
  const waiting = () => other.evaluate(async () => (await navigator.locks.query()).pending!.length)
  await expect.poll(waiting).toBe(1)
  await phone.page.close()
  await expect.poll(waiting).toBe(0)
  expect(errors).toEqual([])
})
