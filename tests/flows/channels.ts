/*
 * Takes one logged-in player through the life of a chat channel in a single long test: search,
 * subscription, a refused and a granted unsubscription, a report, and the making of a channel. The
 * steps build on each other, because the room that is open and the list of own channels carry over
 * from one to the next. Routes on the browser context stand between the app and the server where
 * an answer has to fail, and listeners count what the app really sends.
 */
import { expect, test } from 'vitest'
import { logIn, usePhone } from '../phone'

const phone = usePhone()
const button = (name: string) => phone.page.getByRole('button', { name, exact: true }).last()
const room = () => phone.page.locator('.room-bar bdi').innerText()
const ownChannels = () => phone.page.locator('.subscribed-channel b').allInnerTexts()

/** Taps the button twice, as fast as possible. */
const tapTwice = (name: string) =>
  button(name).evaluate((element: HTMLElement) => {
    // No timer or answer can run between the two clicks, so the app must ignore the second one by
    // itself.
    element.click()
    element.click()
  })

/**
 * Expects the chat to be open, since the Channels button is looked for at once.
 */
async function openFromMenu(page: string) {
  await button('Channels').tap()
  await button(page).tap()
}

test('a player finds a channel, keeps it, leaves it, makes one, and reports a message', async () => {
  const { page, context } = phone
  await page.locator('nav').getByText('Wallet').tap()
  await logIn(page, 'demo', 'Demo1234')
  await page.locator('nav').getByText('Chat').tap()
  await button('Got it').tap()

  // Find and subscribe
  await openFromMenu('Discovery Channel')
  await page.getByPlaceholder('Game name/channel name').fill('er')
  await page.getByText('Private Channel').waitFor()
  // The tab narrows the search for 'er' further, until 'Fishing Pier' is the one row left.
  await page.getByRole('tab', { name: 'Fishing' }).tap()
  await expect.poll(() => page.locator('.channel-row b').allInnerTexts()).toEqual(['Fishing Pier'])
  await page.locator('.channel-row').tap()
  await expect.poll(room).toBe('Fishing Pier')
  await button('Subscribe').tap()
  await page.getByText('Subscription successful').waitFor()
  // After a start, the bell is hidden until the subscriptions have loaded.
  await page.reload()
  await page.locator('nav').getByText('Chat').tap()
  // Read once instead of polled: a bell that first showed 'Subscribe' and then corrected itself
  // would pass a poll.
  expect(await page.getByLabel(/^(Subscribe|Unsubscribe)$/).getAttribute('aria-label')).toBe('Unsubscribe')

  // Unsubscribe: the channel stays until the server has agreed
  const UNSUBSCRIBE = '**/chatChannel/unsubscribe'
  // The refusal is made up here and never reaches the server, so the player is still subscribed
  // when the bell is tapped again below.
  await context.route(UNSUBSCRIBE, (route) => route.fulfill({ json: { code: 500, message: 'Not now' } }))
  await button('My Subscription').tap()
  const bell = page.locator('.subscribed-channel', { hasText: 'Fishing Pier' }).locator('.bell')
  await bell.tap()
  await page.getByText('Not now').waitFor()
  expect(await ownChannels()).toContain('Fishing Pier')
  await context.unroute(UNSUBSCRIBE)
  await bell.tap()
  await expect.poll(ownChannels).not.toContain('Fishing Pier')
  await page.locator('.subscribed-channel').getByText('Global').tap()
  await expect.poll(room).toBe('Global')

  // Report
  const reports: unknown[] = []
  // Must listen before the report is submitted, or the request would be missed.
  page.on('request', (request) => {
    if (request.url().endsWith('/msgReport')) reports.push(request.postDataJSON())
  })
  await page.locator('.message-row.text:not(.own) p').last().tap()
  await button('Report').tap()
  await page.getByRole('checkbox', { name: 'Other' }).tap()
  await page.getByRole('checkbox', { name: 'Political' }).tap()
  await tapTwice('Submit')
  await page.getByText('Your report has been received').waitFor()
  // The array has to match in length as well, so a second report from the double tap would fail
  // here.
  expect(reports).toMatchObject([{ channelsId: '999999', createBy: 'LuckyMara', violationType: '1,0' }])
  await expect.poll(() => room()).toBe('Global')

  // Create a channel, whose answer gets lost because the phone goes offline
  await openFromMenu('Create Channel')
  await page.getByPlaceholder('Channel Name').fill('Night Owls')
  await button('Game Tag').tap()
  await page.getByPlaceholder('Search').last().fill('dragon')
  await page.locator('.polular-game-item2').first().tap()
  await button('Channel Category').tap()
  await page.getByRole('option', { name: 'Slots' }).tap()
  let made = 0
  await context.route('**/chatChannel/create', async (route) => {
    made++
    // The order matters: the server makes the channel, then the phone goes offline, and only then
    // does the request fail, so that the app is already offline when it learns of the failure.
    await route.fetch()
    await context.setOffline(true)
    await route.abort()
  })
  await tapTwice('Create Now')
  await page.getByText('You’ll be told once you are back online').waitFor()
  await context.setOffline(false)
  await page.getByText('Channel Created Successfully').waitFor()
  await expect.poll(room).toBe('Night Owls')
  // The route is still in place after the phone is back online, so a repeated request would have
  // raised this to 2.
  expect(made).toBe(1)
  await button('My Subscription').tap()
  await expect.poll(ownChannels).toContain('Night Owls')
  // Leaves out the errors that this test causes itself, by lost connections and the refusal 'Not
  // now'. Whatever else was logged fails the test.
  expect(
    phone.errors.filter((error) => !/ERR_(FAILED|NETWORK|INTERNET)|Network error|Not now/.test(error)),
  ).toEqual([])
})
