import { expect, test } from 'vitest'
import { usePhone } from '../phone'

const phone = usePhone()
const text = (text: string) => phone.page.getByText(text, { exact: true }).last()

test('a player finds a game by a part of its name, and nothing of what was erased', async () => {
  const { page } = phone
  await page.locator('.search-button').tap()
  const search = page.locator('[data-name="/search_game"]')
  const field = search.getByRole('textbox')
  const tiles = search.locator('.search-result-page .game-tile')
  await field.pressSequentially('dragon')
  await tiles.first().waitFor()

  await field.press('Control+A')
  await field.pressSequentially('xyz')
  await text('No Found Result').waitFor()
  expect(await tiles.count()).toBe(0)
  await search.getByRole('button', { name: 'Cherries' }).tap()
  await tiles.first().waitFor()
  expect(await field.inputValue()).toBe('Cherries')

  await field.fill('')
  await text('Recent Searches').waitFor()
  expect(await search.locator('.recent-searches li').allInnerTexts()).toEqual(['Cherries', 'dragon'])
  await text('dragon').tap()
  await search.getByRole('tab', { name: 'Provider' }).tap()
  await text('Popular Games').waitFor()
  await search.getByRole('button', { name: 'Cancel' }).tap()
  await search.waitFor({ state: 'detached' })
  expect(phone.errors).toEqual([])
})
