import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { UserRepository } from '@/api/account/user_repository'
import { UserService } from '@/api/account/user_service'
import { ReportEvent } from '@/api/report/report_event'
import { KxShowSnackbar } from '@/common/toasts/kx_show_snackbar'
import { locator } from '@/kernel/locator'
import { navigator } from '@/kernel/navigator'
import { useOperator } from '@/network/test_operator'
import { WebSocketManager } from '@/network/web_socket_manager'
import { HomeController } from '@/page/home/home_controller'
import { JackpotController } from '@/page/jackpot/jackpot_controller'
import { RootController } from '@/page/root/root_controller'
import { VipController } from '@/page/vip/vip_controller'
import { WalletController } from '@/page/wallet/wallet_controller'
import { session } from '@/session/session'
import { UserModel } from '@/session/user_model'
import { logIn, whenLoggedIn } from './log_in'

vi.mock('@/platform/connectivity', () => ({ onConnections: () => () => {} }))
const sent = useOperator()
const requests = (name: string) => sent.filter(({ call }) => call === `GET /api/web/player/${name}`).length

beforeEach(() => {
  vi.spyOn(console, 'debug').mockReturnValue()
  vi.spyOn(ReportEvent, 'submit').mockResolvedValue()
  vi.spyOn(WebSocketManager.instace, 'isConnected', 'get').mockReturnValue(true)
  vi.spyOn(WebSocketManager.instace, 'sendAccessToken').mockResolvedValue()
  vi.spyOn(WebSocketManager.instace, 'sendPlatformInfo').mockResolvedValue()
  locator.put('UserService', () => new UserService())
})

afterEach(() => {
  locator.clear()
  session.user = new UserModel()
})

test('with the whole app listening, a login asks for the account once, and once for the wallets', async () => {
  const greet = vi.spyOn(KxShowSnackbar, 'showSnackbarMoreText').mockReturnValue()
  locator.put('JackpotController', () => new JackpotController())
  const { state: wallet } = locator.put('WalletController', () => new WalletController())
  const root = locator.put('RootController', () => new RootController())
  locator.put('HomeController', () => new HomeController())
  const vip = locator.put('VipController', () => new VipController())
  await vi.waitFor(() => expect(session.site.platformName).toBeTruthy())

  const { data } = await UserRepository.userLogin({ account: 'demo', password: 'Demo1234', normal: 1 })
  logIn(data.data, 'loginShowSnackbar')
  await vi.waitFor(() => expect(wallet.selectedCurrency).toBe('PHP'))
  expect([root.vipUserInfo.vipLevel, vip.userInfo.vipLevel, session.user.vipLevel]).toEqual([3, 3, 3])
  expect(greet.mock.calls[0]).toContain('LuckyMara')
  expect([requests('getRwInfo'), requests('getWalletInfo')]).toEqual([1, 1])
})

test('what a guest wants comes once, after the login, unless it is called off', async () => {
  const open = vi.spyOn(navigator, 'toNamed').mockReturnValue(undefined as never)
  const [go, other] = [vi.fn(), vi.fn()]
  whenLoggedIn(go)
  whenLoggedIn(other)()
  expect(open.mock.calls).toEqual([['/login'], ['/login']])
  for (let i = 0; i < 2; i++) {
    logIn({ id: 1, token: 'token' }, 'registerShowSnackbar')
    await Promise.resolve()
  }
  expect([go, other].map(({ mock }) => mock.calls.length)).toEqual([1, 0])
  whenLoggedIn(other)
  expect(other).toHaveBeenCalledOnce()
})
