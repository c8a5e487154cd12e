/*
 * Uses the app with a mouse and a keyboard instead of touch, and checks sizes, focus and keys.
 * Both tests share one page, so the first gives the window back its narrow size before the second
 * logs in. The second walks from a game to the wallet and back, then to the sports page and the
 * chat, and checks at each place who gets the keys.
 */
import { expect, test } from 'vitest'
import { usePhone } from '../phone'

const computer = usePhone({ computer: true })
const button = (name: string) => computer.page.getByRole('button', { name, exact: true }).last()

test('a tile that the column cuts off opens inside it', async () => {
  const { page } = computer
  await page.setViewportSize({ width: 1000, height: 800 })
  // Gives the right edge of the first match in pixels from the left of the window: a box at 300
  // that is 400 wide ends at 700.
  const end = async (selector: string) => {
    const { x, width } = (await page.locator(selector).first().boundingBox())!
    return x + width
  }
  const column = await end('.layer')
  // Clicks 10 pixels inside the right edge of the column, at the height of the first row of tiles,
  // which hits the tile that the edge cuts off.
  await page.mouse.click(column - 10, (await page.locator('.game-tile').first().boundingBox())!.y + 30)
  await expect.poll(() => end('.game-tile.open')).toBeLessThanOrEqual(column)
  await page.setViewportSize({ width: 375, height: 812 })
})

test('keys reach a game without a click, Escape leaves the sports page, and Enter sends a chat message', async () => {
  const { page } = computer
  const { keyboard } = page
  const bar = page.locator('nav')
  await bar.getByText('Wallet').click()
  await page.getByLabel('Email / Phone / Login ID').fill('demo')
  await page.getByLabel('Password', { exact: true }).fill('Demo1234')
  await keyboard.press('Enter')
  await page.locator('.account-page').waitFor({ state: 'detached' })

  const play = page.locator('.open-tile').getByRole('button', { name: 'Play' })
  // Opens one tile after another until one offers Play. There is no upper limit: past the last
  // tile, the click waits until its time runs out.
  for (let i = 0; !(await play.isVisible()); i++) await page.locator('.game-tile').nth(i).click()
  await play.click()
  const game = page.frameLocator('[data-name="/game"] iframe')
  await game.locator('#spin:enabled').waitFor()
  await game.locator('body').evaluate((body) => {
    // Keeps each key that the game's own document hears. The test never clicks inside the frame,
    // so the keys arrive only if the app moves the focus there.
    body.dataset.heard = ''
    body.onkeydown = ({ key }) => (body.dataset.heard += key)
  })
  const heard = () => game.locator('body').getAttribute('data-heard')
  await keyboard.press('a')
  await expect.poll(heard).toBe('a')
  await button('Wallet').click()
  await page.locator('[data-name="/wallet"]').getByText('Deposit', { exact: true }).first().waitFor()
  // Pressed while the wallet lies over the game, so it must not be heard: the result below is
  // 'ac', without the 'b'.
  await keyboard.press('b')
  await page.goBack()
  // The focus can return to the game once the wallet is gone, so 'c' has to wait for that.
  await page.locator('[data-name="/wallet"]').waitFor({ state: 'detached' })
  await keyboard.press('c')
  await expect.poll(heard).toBe('ac')
  await button('Back').click()

  await page.locator('.kx-app-bar .drawer').click()
  await page.getByText('Sports', { exact: true }).last().click()
  const sports = page.locator('[data-name="/sports"]')
  await sports.frameLocator('iframe').locator('button:visible').first().waitFor()
  // The first Escape just brings up the warning, and the second one leaves.
  await keyboard.press('Escape')
  await page.getByText('Press back again to leave.').waitFor()
  await keyboard.press('Escape')
  await sports.waitFor({ state: 'detached' })

  await bar.getByText('Chat').click()
  await page.addLocatorHandler(page.getByRole('button', { name: 'Got it' }), (known) => known.click())
  const field = page.getByPlaceholder('Your Message')
  await field.click()
  await keyboard.type('Is anybody')
  await keyboard.press('Shift+Enter')
  await keyboard.type('here?')
  expect(await field.inputValue()).toBe('Is anybody\nhere?')
  await keyboard.press('Enter')
  // The next message begins before the first one has arrived.
  await keyboard.type('Me')
  // Playwright treats a line break as a space when it looks for text, so this finds the message of
  // two lines.
  await page.locator('.message-row').getByText('Is anybody here?', { exact: true }).waitFor()
  // The arrival of the first message must not empty the field, which already holds the next one.
  await expect.poll(() => field.inputValue()).toBe('Me')
  expect(computer.errors).toEqual([])
})
