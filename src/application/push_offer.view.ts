/*
 * Plays a luck compensation push through the real server in a browser, from the offer to the
 * wallet's balance. The setup logs in once and fills the locator, and all tests share that session
 * and those controllers. Each test gets its offer from the operator's endpoint, hands it to
 * `dispatchPush()` as if it had been pushed, and clicks the card that appears in the freshly
 * rendered layers.
 */
import { afterEach, beforeAll, beforeEach, expect, test, vi } from 'vitest'
import { render } from 'vitest-browser-vue'
import { page } from 'vitest/browser'
import { HomeReportEvent } from '@/api/home/home_report_event'
import { Controller } from '@/kernel/controller'
import Layers from '@/kernel/layers.vue'
import { locator } from '@/kernel/locator'
import { navigator } from '@/kernel/navigator'
import Overlays from '@/kernel/overlays.vue'
import { HttpService } from '@/network/http_service'
import { NetworkErrorType } from '@/network/response'
import { BonusCenterController } from '@/page/bonus/bonus_center_controller'
import { WalletController } from '@/page/wallet/wallet_controller'
import { session } from '@/session/session'
import { UserModel } from '@/session/user_model'
import './features'
import { dispatchPush } from './push_dispatch'

class Home extends Controller {
  unReadCount = async () => {}
}

/**
 * Uses `fetch` directly instead of the `HttpService`, so it works before the locator is filled,
 * and the replaced `request` of the last test doesn't affect it.
 */
async function ask(path: string, body: unknown = {}) {
  const headers = { 'Content-Type': 'application/json', token: session.user.token }
  const answer = await fetch(path, { method: 'POST', headers, body: JSON.stringify(body) })
  return (await answer.json()).data
}

beforeAll(async () => {
  vi.spyOn(console, 'debug').mockImplementation(() => {})
  vi.spyOn(console, 'log').mockImplementation(() => {})
  vi.spyOn(HomeReportEvent, 'refreshListCurrency').mockImplementation(() => {})
  const login = { account: 'demo', password: 'Demo1234', normal: 1 }
  // The token is read from the session at each call, so requests after this line are made as the
  // demo player.
  session.user = UserModel.fromJson(await ask('/api/web/login', login))
  locator.clear()
  locator.put('HttpService', () => new HttpService())
  locator.put('HomeController', () => new Home() as never)
  locator.put('BonusCenterController', () => new BonusCenterController())
  locator.put('WalletController', () => new WalletController())
})

/** Offers the player a bonus after a loss, and returns its amount. */
async function offer(change = {}): Promise<number> {
  // `change` comes last and so overrides what the server sent: with another `rewardDetailId`, the
  // card still shows a bonus, but claims one that wasn't offered.
  const data = { ...(await ask('/operator/luck_compensation')), ...change }
  dispatchPush({ type: 'push_luck_compensation', payload: { data } })
  return Number(data.freeBonus)
}
const claim = page.getByText('Claim', { exact: true })
const congratulations = (bonus: number) => page.getByText(`₱${bonus.toFixed(2)}`)

beforeEach(() => {
  render(Layers)
  render(Overlays)
})
afterEach(() => {
  // Loops over a copy, because removing layers from the list being looped over could skip some.
  for (const layer of [...navigator.layers]) navigator.remove(layer)
})

test('an expired offer says so once, and closes', async () => {
  await offer({ rewardDetailId: 'another' })
  await claim.click()
  await expect.element(page.getByText('This bonus has ended')).toBeVisible()
  await expect.element(claim).not.toBeInTheDocument()
})

test('what the operator offers after a loss can be claimed, and shows in the balance', async () => {
  const { state } = locator.find('WalletController')
  state.selectedCurrency = 'PHP'
  // The wallets arrive asynchronously. Without waiting, `before` could be read from an empty list.
  await vi.waitFor(() => expect(state.walletList).not.toEqual([]))
  // `Number('1,234.50')` would be NaN, so the commas go first.
  const balance = () => Number(state.availableBalance.replaceAll(',', ''))
  const before = balance()
  const bonus = await offer()
  await claim.click()
  await expect.element(congratulations(bonus)).toBeVisible()
  await page.getByText('OK', { exact: true }).click()
  await vi.waitFor(() => expect(balance()).toBeCloseTo(before + bonus))
})

test('a claim has succeeded even if its answer got lost', async () => {
  const { httpClient } = HttpService.to
  const { request } = httpClient
  vi.spyOn(httpClient, 'request').mockImplementation(async (method, path, options) => {
    // The real request is completed first, so the server has already handled the claim when the
    // error is thrown. Answers to other paths pass through.
    const answer = await request.call(httpClient, method, path, options)
    if (path.endsWith('receiveBonus')) throw NetworkErrorType.networkError.toException()
    return answer
  })
  const bonus = await offer()
  await claim.click()
  await expect.element(congratulations(bonus)).toBeVisible()
})
