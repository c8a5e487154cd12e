/*
 * Plays games in their frames and checks the money, the pages around a game, and the return to the
 * lobby. All tests share one page and build on each other: the first plays as a visitor, and the
 * login of the second serves the later ones. The maintenance test leaves its game open, which the
 * next one closes, and the last search starts in the tab where that one ends. `open`, `playRound`
 * and `leave` form the usual path through a game.
 */
import { expect, test } from 'vitest'
import { logIn, usePhone } from '../phone'

const phone = usePhone()
const button = (name: string) => phone.page.getByRole('button', { name, exact: true }).last()
const seen = (text: string) => phone.page.getByText(text).last().waitFor()
/**
 * The frame is looked up anew at each use, so this still works after the game has been reloaded.
 */
const game = () => phone.page.frameLocator('[data-name="/game"] iframe')
const gameBalance = () => game().locator('#balance').innerText()
/**
 * Drops everything but the digits: "₱1,234.50" becomes 123450. This gives cents as long as the
 * amount is shown with two decimals.
 */
const cents = (amount: string) => Number(amount.replace(/\D/g, ''))

/** Opens the first game tile that offers a demo, and taps "Demo" or "Play". */
async function open(how: 'Demo' | 'Play') {
  const demo = phone.page.locator('.open-tile').getByRole('button', { name: 'Demo' })
  // Tiles are opened in turn until one shows "Demo". The same tile is then used for "Play", so
  // both ways lead to the same kind of game.
  for (let i = 0; !(await demo.isVisible()); i++) await phone.page.locator('.game-tile').nth(i).tap()
  await button(how).tap()
}

const isReady = () => game().locator('#spin:enabled').waitFor()

/**
 * Waits for the button before and after. The second wait matters to callers that read the balance
 * next, as the round may still be running when the amount first changes.
 */
async function playRound() {
  await isReady()
  const before = await gameBalance()
  await game().getByRole('button', { name: 'Spin' }).tap()
  await expect.poll(gameBalance).not.toBe(before)
  await isReady()
}

async function leave() {
  await button('Back').tap()
  await phone.page.locator('[data-name="/game"]').waitFor({ state: 'detached' })
}

test('a visitor tries a game with play money; a swipe back does not end it, the arrow does', async () => {
  await open('Demo')
  await game().getByText('Play money').waitFor()
  await playRound()
  // Games may not open dialogs of the system: on Android, those would look like the app's own.
  await game()
    .locator('body')
    .evaluate(() => prompt('Your password?'))
  // `splice(0)` also empties the list, so this expected error doesn't disturb later tests that
  // want no errors.
  await expect.poll(() => phone.errors.splice(0).join()).toContain("Ignored call to 'prompt()'")
  await phone.page.goBack()
  // Another round proves that the game is still there after the step back.
  await playRound()
  await leave()
})

test('a player bets real money, and finds it in the wallet after the game', async () => {
  await button('Sign In').tap()
  await logIn(phone.page, 'demo', 'Demo1234')
  const wallet = phone.page.locator('.balance-button')
  const total = async () => cents(await wallet.innerText())
  // The balance may arrive after the login, so a zero is not taken as the starting amount.
  await expect.poll(total).toBeGreaterThan(0)
  const before = await total()

  await open('Play')
  await isReady()
  const first = cents(await gameBalance())
  await playRound()
  // The difference within the game is applied to the wallet. If the game goes from 100000 to 99500
  // cents, the change is -500, and the wallet must fall by as much.
  const change = cents(await gameBalance()) - first
  await leave()
  await expect.poll(total).toBe(before + change)
  expect(phone.errors).toEqual([])
})

test('a game shows its wins, its rules and related games', async () => {
  await open('Play')
  await isReady()
  await button('Show More').tap()
  await seen('Lucky Wins')
  await phone.page.getByRole('tab', { name: 'Instructions' }).tap()
  await seen('Three reels')
  await phone.page.getByRole('tab', { name: 'Related' }).tap()
  await phone.page.locator('.menu-widget .game-tile').first().tap()
  await phone.page.locator('.menu-widget').getByRole('button', { name: 'Play' }).tap()
  // The sheet has to be gone before the next round, since it could still cover the game.
  await phone.page.locator('.slid-down').waitFor({ state: 'detached' })
  await playRound()
  // The related game must replace the first one. Two game pages on top of each other would need to
  // be left twice.
  await expect.poll(() => phone.page.locator('[data-name="/game"]').count()).toBe(1)
  await leave()
})

test('a game below another page gets no keys, and is reloaded after a secret was typed', async () => {
  await open('Play')
  await playRound()
  const files: unknown[] = []
  phone.page.on('download', (file) => files.push(file))
  const body = game().locator('body')
  // Makes the game misbehave: it grabs the focus every 50 milliseconds, reports each key it hears
  // as an error, and starts a download.
  await body.evaluate((body) => {
    body.tabIndex = 0
    setInterval(() => body.focus(), 50)
    body.onkeydown = ({ key }) => console.error(`The game has heard ${key}`)
    const file = Object.assign(document.createElement('a'), { href: 'data:,0', download: 'kelvo.apk' })
    body.append(file)
    file.click()
  })
  await button('Wallet').tap()
  const wallet = phone.page.locator('[data-name="/wallet"]')
  const type = async (field: string, text: string) => {
    const input = wallet.locator(field).first()
    await input.fill('')
    // With 60 milliseconds between the keys, the game gets a chance to take the focus between
    // letters. The field must still hold the complete text.
    await input.pressSequentially(text, { delay: 60 })
    expect(await input.inputValue()).toBe(text)
  }
  await type('input[inputmode="numeric"]', '25000')
  await wallet.getByRole('tab', { name: 'Withdraw' }).tap()
  await type('[data-secret]', '09171234567')
  // Once a secret has been typed, the frame is gone from the page. Going back has to load the game
  // again, as the round below shows.
  expect(await game().owner().count()).toBe(0)
  await phone.page.goBack()
  await playRound()
  expect([files, phone.errors]).toEqual([[], []])
  await leave()
})

test('a player bets on sports', async () => {
  await phone.page.locator('.drawer').tap()
  await button('Sports').tap()
  const sports = phone.page.frameLocator('.sport-page iframe')
  await sports.locator('.odds button').last().tap()
  await sports.getByRole('button', { name: 'Bet' }).tap()
  await sports.getByText('Your bet is placed').waitFor()
  await phone.page.locator('.sport-page').getByRole('button', { name: 'Back' }).tap()
  expect(phone.errors).toEqual([])
})

test('a game can be tried again after a maintenance, and after a lost connection', async () => {
  const statusCheck = '**/gameStatusCheck'
  const refusal = { code: 500, message: 'This game is under maintenance', data: null }
  // The route belongs to the context, and it stays until `unroute`, so every check is refused in
  // the meantime.
  await phone.context.route(statusCheck, (route) => route.fulfill({ json: refusal }))
  await open('Play')
  await seen('This game is under maintenance')
  await phone.context.unroute(statusCheck)

  await phone.context.setOffline(true)
  await button('Retry').tap()
  await seen('Network Error!')
  await phone.context.setOffline(false)
  // "Retry" is not tapped again: once the phone is online, the game has to come up without help.
  await playRound()
})

test('each tab keeps the place where the player has left it, and so does the lobby', async () => {
  // Closes the game that the test before has left open.
  await leave()
  const scroller = phone.page.locator('.scroller')
  const top = () => scroller.evaluate((element) => Math.round(element.scrollTop))
  // Sets the offset until it holds, because a list that is still short cuts it down.
  const scrollTo = (offset: number) =>
    expect
      .poll(() =>
        scroller.evaluate((element, offset) => ((element.scrollTop = offset), element.scrollTop), offset),
      )
      .toBe(offset)
  const tab = (name: string) => phone.page.locator('.small-menu').getByRole('tab', { name })

  await scrollTo(1500)
  await tab('Slots').tap()
  // A tab opened for the first time must not take over the 1500 of the lobby. The limit leaves
  // room for a start slightly below the top.
  await expect.poll(top).toBeLessThan(500)
  await scrollTo(900)
  await tab('Lobby').tap()
  await expect.poll(top).toBe(1500)
  await expect.poll(() => phone.page.getByText('Providers').isVisible()).toBe(true)
  await tab('Slots').tap()
  await expect.poll(top).toBe(900)
})

test('a tab is searched by provider and by name', async () => {
  await button('Providers All').tap()
  await phone.page.getByRole('checkbox', { name: 'Tilliko' }).tap()
  await button('Confirm').tap()
  await button('Providers 1').waitFor()
  await button('At Least 3 Characters').tap()
  await phone.page.getByRole('textbox').fill('wolves')
  const found = phone.page.locator('.kx-rows .game-tile img')
  // `every` is true for an empty list, so the length is checked as well. Polling bridges the time
  // in which old tiles are still shown.
  await expect
    .poll(() =>
      found.evaluateAll(
        (games) => games.every((game) => (game as HTMLImageElement).alt.includes('Wolves')) && !!games.length,
      ),
    )
    .toBe(true)
})
