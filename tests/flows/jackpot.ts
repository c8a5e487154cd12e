/*
 * Looks at the jackpot page as a guest, in one pass: the ranking of a running race, the winners of
 * the draw, and the race after its end. The race is ended by a request to the server in the middle
 * of the test, so what concerns the running one has to come before it.
 */
import { expect, test } from 'vitest'
import { usePhone } from '../phone'

const phone = usePhone()
const seen = (text: string | RegExp) => phone.page.getByText(text).last().waitFor()
const button = (name: string | RegExp) => phone.page.getByRole('button', { name }).last()

test('a guest follows a race to its end, and looks at who has won in the draw', async () => {
  const { page } = phone
  await page.locator('nav').getByText('Jackpot').tap()
  await page.locator('.ranking-top').nth(2).waitFor()
  await button('Full Table').tap()
  const rows = page.locator('.ranking-detail-page .kx-refresh-list')
  await rows.getByText('10', { exact: true }).waitFor()
  // The list starts with ten places. Scrolling to its end makes it load more, so place 12 appears.
  await rows.evaluate((list) => list.scrollTo(0, list.scrollHeight))
  await rows.getByText('12', { exact: true }).waitFor()
  await page.goBack()
  // The detailed table must be gone before the test goes on with the page below it.
  await rows.waitFor({ state: 'detached' })

  await page.locator('.kx-swiper-control button').last().tap()
  await button(/^Ninth Prize/).tap()
  await seen(/^All winners: \d+/)
  await page.locator('.kx-swiper-control button').first().tap()

  // Ends the race now, so that there is one to find under 'Finished'.
  await page.request.post('/operator/jackpot/end', { data: {} })
  await button('Active').tap()
  await page.getByRole('option', { name: 'Finished' }).tap()
  await seen('The battle is over')
  await page.locator('.ranking-top').nth(2).waitFor()
  expect(phone.errors).toEqual([])
})
