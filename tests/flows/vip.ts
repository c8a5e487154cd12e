/*
 * Follows a player's experience from the operator's grants to the card and badge of the open app,
 * then checks how the cards move with the list. Grants go straight to the operator, while
 * redeeming runs through a route that loses an answer. The second test needs the page that the
 * first leaves open, and its last check covers the errors of both.
 */
import { expect, test } from 'vitest'
import { logIn, usePhone } from '../phone'

const phone = usePhone()
const card = () => phone.page.locator('.level-card.shown')
const badge = () => phone.page.locator('.vip-level-exp')

test('granted experience is redeemed once, also when the answer gets lost, and raises the level', async () => {
  const { page } = phone
  const post = (path: string, data: object) => page.request.post(path, { data })
  const player = { accountName: 'vito', username: 'Vito', password: 'Secret12', areaCode: 'PH' }
  await post('/api/web/register', player)
  await post('/operator/vip', { account: 'vito', experience: 9_900 })
  // The award stays apart until it is redeemed: the card first shows 9,900, then 9,900 + 250 =
  // 10,150 as 10.1K, cut and not rounded up.
  await post('/operator/vip', { account: 'vito', experience: 250, award: true })

  await page.locator('nav').getByText('Wallet').tap()
  await logIn(page, 'vito')
  await page.locator('.kx-app-bar .drawer').tap()
  await page.getByRole('button', { name: 'Vito' }).last().tap()
  await page.locator('.vip-info').tap()
  await expect.poll(() => card().innerText()).toContain('EXP 9900 / 10.0K')

  let redemptions = 0
  // The first answer gets lost, so the request is repeated.
  await page.route('**/redeemExperienceAward', async (route) => {
    // The first request still reaches the operator, and just its answer is dropped. The repeat
    // must therefore not add 250 again.
    if (redemptions++) return route.continue()
    await route.fetch()
    await route.abort()
  })
  // Both clicks happen in one go, before an answer can arrive. If each sent a request, the count
  // below would exceed 2.
  await badge().evaluate((element: HTMLElement) => {
    element.click()
    element.click()
  })
  await expect.poll(() => card().innerText()).toContain('EXP 10.1K / 25.0K')
  await expect.poll(() => card().innerText()).toContain('Current Level')
  await expect.poll(() => badge().count()).toBe(0)
  await expect.poll(() => redemptions).toBe(2)

  // The open page has to show a new level at once.
  await post('/operator/vip', { account: 'vito', experience: 20_000 })
  await page.getByText('Congratulations on unlocking VIP level 5').waitFor()
  await expect.poll(() => card().innerText()).toContain('EXP 30.1K / 50.0K')
})

test('the cards shrink while the list scrolls, and hold still until it is back', async () => {
  const { page } = phone
  const tab = (name: string) => page.getByRole('tab', { name })
  const top = async () => (await card().boundingBox())!.y
  const before = await top()

  await tab('FAQ').tap()
  await page.getByRole('button', { name: 'Deposit Bonus' }).tap()
  await page.getByText('$100.00').waitFor()
  // A precision of -1 accepts a difference under 5 pixels.
  await expect.poll(top).toBeCloseTo(before - 37.5, -1)

  await card().tap({ position: { x: 40, y: 70 } })
  await expect.poll(top).toBeCloseTo(before, -1)
  await expect.poll(() => tab('Benefits').getAttribute('aria-selected')).toBe('true')
  expect(phone.errors.filter((error) => !/ERR_(FAILED|NETWORK)/.test(error))).toEqual([])
})
