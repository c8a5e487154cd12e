/*
 * Walks through the lobby, the search page, a list of games and the favourites on one phone page,
 * which the tests hand on to one another. The first three therefore end by scrolling back to the
 * top or by closing the page they have opened, so that the next can start from the lobby. The last
 * one logs in and stays in the favourites. Results that arrive late are polled or waited for,
 * while single checks follow a wait that has already settled them.
 */
import { expect, test } from 'vitest'
import { logIn, usePhone } from '../phone'

const phone = usePhone()
/**
 * `exact` keeps a short word from matching longer texts that contain it, and `last()` prefers the
 * match that comes latest in the document.
 */
const text = (text: string) => phone.page.getByText(text, { exact: true }).last()

test('a tile that is opened at the lower edge of the screen shows its buttons above the bar', async () => {
  const { page } = phone
  const bar = (await page.getByRole('navigation').boundingBox())!
  const tile = page.locator('.game-popular-list .game-tile').nth(1)
  // Brings the top of the second tile to 30 pixels above the bar. With the tile at 900 and the bar
  // at 740, the list scrolls by 190 and the tile ends up at 710.
  await page
    .locator('.scroller')
    .evaluate((list, by) => list.scrollBy(0, by), (await tile.boundingBox())!.y - bar.y + 30)
  // The old position is void after the scroll, so the tile is measured again. The tap goes to bare
  // coordinates because a tap on the locator may scroll the tile into view first, which would undo
  // the placement.
  const { x, y } = (await tile.boundingBox())!
  await page.touchscreen.tap(x + 50, y + 15)
  const play = tile.getByRole('button', { name: 'Play' })
  const end = async () => {
    const { y, height } = (await play.boundingBox())!
    return y + height
  }
  await expect.poll(end).toBeLessThan(bar.y)
  await page.locator('.scroller').evaluate((list) => list.scrollTo(0, 0))
})

test('a player finds a game by a part of its name, and nothing of what was erased', async () => {
  const { page } = phone
  await page.locator('.search-button').tap()
  const search = page.locator('[data-name="/search_game"]')
  const field = search.getByRole('textbox')
  const tiles = search.locator('.search-result-page .game-tile')
  await field.pressSequentially('dragon')
  await tiles.first().waitFor()

  // Selecting the old word first makes the new one replace it. The letters arrive one by one, so
  // the search also sees the unfinished words.
  await field.press('Control+A')
  await field.pressSequentially('xyz')
  await text('No Results Found').waitFor()
  expect(await tiles.count()).toBe(0)
  await search.getByRole('button', { name: 'Popular Games' }).tap()
  await page.locator('[data-name="/recommend"]').getByRole('button', { name: 'Back' }).tap()
  await search.getByRole('button', { name: 'Cherries' }).tap()
  await tiles.first().waitFor()
  await expect.poll(() => field.inputValue()).toBe('Cherries')

  await field.fill('')
  await text('Recent Searches').waitFor()
  // The newest search comes first. A tapped suggestion counts like a typed word, while "xyz",
  // which found nothing, is not kept.
  await expect
    .poll(() => search.locator('.recent-searches li').allInnerTexts())
    .toEqual(['Cherries', 'dragon'])
  await text('dragon').tap()
  await search.getByRole('tab', { name: 'Provider' }).tap()
  await text('Popular Games').waitFor()
  await search.getByRole('button', { name: 'Cancel' }).tap()
  await search.waitFor({ state: 'detached' })
})

test('a list of games is searched, and found again where the player has left it', async () => {
  const { page } = phone
  await page.locator('.section-header', { hasText: 'Slots' }).tap()
  const list = page.locator('[data-name="/recommend"]')
  const scroller = list.locator('.scroller')
  const top = () => scroller.evaluate((element) => element.scrollTop)
  // The browser limits `scrollTop` to the height of the content, so the value is read back.
  // Polling this repeats the scroll until enough rows are loaded to reach 1500.
  const scrollDown = () => scroller.evaluate((element) => ((element.scrollTop = 1500), element.scrollTop))
  await expect.poll(scrollDown).toBe(1500)

  await list.getByRole('button', { name: 'At Least 3 Characters' }).tap()
  await list.getByRole('textbox').fill('wolves')
  await expect.poll(top).toBe(0)
  await list.getByAltText('Wolves').first().waitFor()
  // An emptied field has to bring back the full list at its old offset, not at the top where the
  // results were shown.
  await list.getByRole('textbox').fill('')
  await expect.poll(top).toBe(1500)

  await list.getByRole('button', { name: 'Providers' }).tap()
  await page.getByRole('checkbox', { name: 'Tilliko' }).tap()
  await page.getByRole('button', { name: 'Confirm' }).tap()
  await list.getByRole('button', { name: 'Providers 1' }).waitFor()
  await expect.poll(top).toBe(0)
  await list.getByRole('button', { name: 'At Least 3 Characters' }).tap()
  // A single letter is enough to give up the chosen provider: once the field is empty again, the
  // button has gone from "Providers 1" to "Providers All".
  await list.getByRole('textbox').fill('w')
  await list.getByRole('textbox').fill('')
  await list.getByRole('button', { name: 'Providers All' }).waitFor()
  await list.getByRole('button', { name: 'Back', exact: true }).tap()
  await list.waitFor({ state: 'detached' })
})

test('a game is among the favourites until its heart is tapped', async () => {
  const { page } = phone
  await page.getByRole('button', { name: 'Sign In' }).tap()
  await logIn(page, 'demo', 'Demo1234')

  await page.locator('.drawer').tap()
  await text('Favourites').tap()
  const tab = page.getByRole('tabpanel').first()
  const tiles = tab.locator('.game-tile')
  await tiles.first().waitFor()
  // Counting has to wait for the first tile. An early count of 0 would make the test expect -1
  // tiles below.
  const before = await tiles.count()
  await tiles.first().tap()
  await tab.getByRole('button', { name: 'Favourites' }).tap()
  await expect.poll(() => tiles.count()).toBe(before - 1)

  await page.getByRole('tab', { name: 'Recent' }).tap()
  const recent = page.getByRole('tabpanel').last().locator('.scroller')
  await expect.poll(() => recent.evaluate((list) => ((list.scrollTop = 600), list.scrollTop))).toBe(600)
  expect(phone.errors).toEqual([])
})
