/*
 * Follows the earnings of a team with two phones, hers for the logged-in player and his for a
 * friend who registers. The tests must run in order: the first logs in and opens the referral
 * page, and the later ones go on from where the one before stopped. Amounts are compared with what
 * the page showed earlier, or with bets that a test has just had booked through the server.
 */
import { expect, test } from 'vitest'
import { logIn, type Phone, usePhone } from '../phone'

const hers = usePhone()
const his = usePhone()
/**
 * Takes the last match, because a page lying below the current one can hold a button of the same
 * name.
 */
const button = ({ page }: Phone, name: string) => page.getByRole('button', { name, exact: true }).last()

test('what the team has earned is paid once', async () => {
  const { page } = hers
  await page.locator('nav').getByText('Wallet').tap()
  await logIn(page, 'demo', 'Demo1234')
  await page.locator('button.drawer').tap()
  await page.getByText('Refer & Earn', { exact: true }).tap()

  const amount = page.locator('.invitation-amount b')
  // A zero amount does not match, so the poll goes on until real earnings show. An amount below
  // one peso, such as ₱0.50, would not match either.
  await expect.poll(() => amount.innerText()).toMatch(/^₱[1-9]/)
  const earned = await amount.innerText()
  let claims = 0
  // Counts the requests rather than the answers, and listens before the double click, so that a
  // second claim would be noticed even if the server refused it.
  page.on('request', (request) => {
    if (request.url().endsWith('/inviteAndBetCommission/receive')) claims++
  })
  await button(hers, 'Claim').dblclick()
  const paid = page.locator('.congratulations .amount')
  // The commas are taken out because this dialog shows the amount without them: ₱1,234.50 on the
  // page has to match ₱1234.50 here.
  await expect.poll(() => paid.innerText()).toBe(earned.replaceAll(',', ''))
  await button(hers, 'OK').tap()
  await expect.poll(() => amount.innerText()).toBe('₱0.00')
  expect(claims).toBe(1)
  expect(hers.errors).toEqual([])
})

test('what was earned in a month is listed to its first day', async () => {
  const { page } = hers
  const click = (element: HTMLElement) => element.click()
  await button(hers, 'Record').evaluate(click)
  // No real taps: they would stop the tabs, which are still sliding.
  await page.locator('.days-button').last().evaluate(click)
  await page.locator('.calendar-view .arrow').first().tap()
  const days = page.locator('.calendar-view .day')
  await days.first().tap()
  await days.last().tap()
  // The range is shown on several lines, and its first line is the day on which it begins. The
  // list below has to reach back to that same text.
  const [first] = (await page.locator('.calendar-view .range').innerText()).split('\n')
  await button(hers, 'Confirm').tap()
  const list = page.locator('.refer-tab .paged-rows').last()
  // Scrolls to the present bottom on each poll, because rows that arrive after one scroll move the
  // end further down.
  const toItsEnd = async () => {
    await list.evaluate((rows) => rows.scrollTo(0, rows.scrollHeight))
    return list.innerText()
  }
  await expect.poll(toItsEnd).toContain(first)
  // Leaves the page on the tab that holds INVITE NOW, which the next test taps first.
  await page.getByRole('tab', { name: 'Invitation' }).tap()
})

test('a friend who registers by the link that a player shared is in the team', async () => {
  const { page } = hers
  // With the network off, the link has to appear without any answer from the server.
  await hers.context.setOffline(true)
  await button(hers, 'INVITE NOW').tap()
  const link = await page.getByText('?c=').innerText()
  await hers.context.setOffline(false)
  await page.goBack()

  // He never opens the link. It only lies on his clipboard, so the app has to pick up the code
  // from there for him to end up in her team.
  await his.context.grantPermissions(['clipboard-read', 'clipboard-write'])
  // Real links begin with "https:".
  await his.page.evaluate((text) => navigator.clipboard.writeText(text), link.replace('http:', 'https:'))
  await his.page.locator('nav').getByText('Wallet').tap()
  await button(his, 'Create an account').tap()
  await his.page.getByRole('tab', { name: 'Login ID' }).last().tap()
  for (const [label, text] of Object.entries({ 'Login ID': 'pablo', Username: 'Pablo', Password: 'secret1' }))
    await his.page.getByLabel(label, { exact: true }).last().fill(text)
  const registered = his.page.waitForResponse('**/api/web/register')
  await button(his, 'Sign Up').tap()
  // The server chooses the ID, so it is taken from the answer and then used to find him in her
  // list.
  const { id } = (await (await registered).json()).data
  await his.page.getByText('Hello Pablo').waitFor()
  expect(his.errors).toEqual([])

  await page.getByRole('tab', { name: 'Subordinate Data' }).tap()
  const search = page.getByPlaceholder('Enter a user ID to search')
  await search.fill(String(id))
  await search.press('Enter')
  await page.getByText(`ID:${id}`).waitFor()
})

test('the figures lead from all teams down to a friend of a friend', async () => {
  const { page } = hers
  // Has the server create a player and returns the new ID. `account` places the player under that
  // login, `below` under a player made earlier.
  const join = async (data: object) =>
    (await (await page.request.post('/operator/subordinate', { data })).json()).data.uid as number
  const friend = await join({ account: 'demo', deposit: 1000, bet: 250 })
  const theirs = await join({ below: friend, bet: 40 })

  await page.getByRole('tab', { name: 'My Data' }).tap()
  await page.getByText('My Team Members').tap()
  const card = (uid: number) => page.locator('.subordinate-item-widget').filter({ hasText: `ID:${uid}` })
  const search = page.getByPlaceholder('Enter a user ID to search').last()
  await search.fill(String(friend))
  await search.press('Enter')
  await expect.poll(() => page.locator('.subordinate-item-widget').count()).toBe(1)
  // `[^]*` also matches line breaks, which a dot would not, so other figures may stand between the
  // two amounts.
  await expect
    .poll(() => card(friend).innerText())
    .toMatch(/Bet Amounts: ₱250\.00[^]*Invite Bonus\s+₱100\.00/)

  await card(friend).getByRole('button', { name: 'His Subordinates' }).tap()
  await page.getByText(`Subordinates of user id ${friend}`).waitFor()
  await expect.poll(() => card(theirs).innerText()).toContain('Bet Amounts: ₱40.00')
  await page.goBack()

  await page.getByRole('tab', { name: 'Commission' }).tap()
  await page.locator('.day-row button').first().tap()
  const contributors = page.locator('.refer-sheet p').last()
  // Unknown until the list has loaded.
  expect(await contributors.innerText()).not.toBe('Contributor: 1')
  await expect.poll(() => contributors.innerText()).toMatch(/: \d+$/)
})
