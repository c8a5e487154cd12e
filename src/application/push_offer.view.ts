import { afterAll, beforeAll, expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { render } from 'vitest-browser-vue'
import { HomeReportEvent } from '@/api/home/home_report_event'
import Layers from '@/kernel/layers.vue'
import { locator } from '@/kernel/locator'
import { HttpService } from '@/network/http_service'
import { WebSocketManager } from '@/network/web_socket_manager'
import { BonusCenterController } from '@/page/bonus/bonus_center_controller'
import { WalletController } from '@/page/wallet/wallet_controller'
import { session } from '@/session/session'
import { UserModel } from '@/session/user_model'
import { dispatchPush } from './push_dispatch'

// Against the stand-in operator, from the push to the money.

const ask = async (path: string, body: unknown = {}) => {
  const headers = { 'Content-Type': 'application/json', token: session.user.token }
  return (await fetch(path, { method: 'POST', headers, body: JSON.stringify(body) })).json()
}

beforeAll(async () => {
  vi.spyOn(console, 'debug').mockImplementation(() => {})
  vi.spyOn(console, 'log').mockImplementation(() => {})
  vi.spyOn(HomeReportEvent, 'refreshListCurrency').mockImplementation(() => {})
  const { data } = await ask('/api/web/login', { account: 'demo', password: 'Demo1234', normal: 1 })
  session.user = UserModel.fromJson(data)
  locator.put('HttpService', () => new HttpService())
  locator.put('BonusCenterController', () => new BonusCenterController())
  locator.put('WalletController', () => new WalletController())
  WebSocketManager.onFrame = dispatchPush
  WebSocketManager.instace.init()
  void WebSocketManager.instace.sendAccessToken({ token: session.user.token })
  await vi.waitFor(() => expect(WebSocketManager.instace.isConnected).toBe(true))
})
afterAll(() => WebSocketManager.instace.disconnect())

test('what the operator offers after a loss can be claimed, and shows in the balance', async () => {
  const { state } = locator.find('WalletController')
  state.selectedCurrency = 'PHP'
  await vi.waitFor(() => expect(state.walletList).not.toEqual([]))
  const balance = () => Number(state.availableBalance.replaceAll(',', ''))
  const before = balance()

  render(Layers)
  await ask('/operator/luck_compensation')
  await page.getByText('Claim', { exact: true }).click()
  await expect.element(page.getByText('₱120.00')).toBeVisible()
  await vi.waitFor(() => expect(balance()).toBe(before + 120), 5000)
})
