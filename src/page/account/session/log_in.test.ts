/*
 * Tests what follows a login: which data is loaded, what becomes of a session that arrives too
 * late, and which caller of `askToLogIn()` may go on. The requests go to the operator from
 * `useOperator()`, and `sent` keeps a record of them. The locator and the session are shared by
 * the tests, so both are filled before each test and emptied after it.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { UserRepository } from '@/api/account/user_repository'
import { UserService } from '@/api/account/user_service'
import { ReportEvent } from '@/api/report/report_event'
import { KxShowSnackbar } from '@/common/toasts/kx_show_snackbar'
import { KxToastWidget } from '@/common/toasts/kx_toast_widget'
import { Controller } from '@/kernel/controller'
import { locator } from '@/kernel/locator'
import { addRoutes, navigator } from '@/kernel/navigator'
import { HttpService } from '@/network/http_service'
import { useOperator } from '@/network/test_operator'
import { WebSocketManager } from '@/network/web_socket_manager'
import { AreacodeController } from '@/page/country/kx_areacode_controller'
import { HomeController } from '@/page/home/home_controller'
import { JackpotController } from '@/page/jackpot/jackpot_controller'
import { registerTempModel } from '@/page/root/root_state'
import { RootController } from '@/page/root/root_controller'
import { VipController } from '@/page/vip/vip_controller'
import { WalletController } from '@/page/wallet/wallet_controller'
import { session } from '@/session/session'
import { UserModel } from '@/session/user_model'
import { AccountVerifyDialogController } from '../account_verify/account_verify_dialog_controller'
import { LoginController } from '../login/kx_login_controller'
import { SocialLoginController } from '../outside/social_login_controller'
import { RegisterController } from '../register/register_controller'
import { askToLogIn, logIn } from './log_in'

vi.mock('@/platform/connectivity', () => ({
  onConnections: () => () => {},
  connections: async () => ['other'],
}))
const sent = useOperator()
class PlainController extends Controller {}
const requests = (name: string) => sent.filter(({ call }) => call === `GET /api/web/player/${name}`).length

beforeEach(() => {
  vi.spyOn(console, 'debug').mockReturnValue()
  vi.spyOn(ReportEvent, 'submit').mockResolvedValue()
  // The socket passes for connected and its messages succeed at once, so the tests need no real
  // connection.
  vi.spyOn(WebSocketManager.instace, 'isConnected', 'get').mockReturnValue(true)
  vi.spyOn(WebSocketManager.instace, 'sendAccessToken').mockResolvedValue()
  vi.spyOn(WebSocketManager.instace, 'sendPlatformInfo').mockResolvedValue()
  locator.put('HttpService', () => new HttpService())
  locator.put('UserService', () => new UserService())
})

afterEach(() => {
  locator.clear()
  // Without this, the next test would start logged in, and `askToLogIn()` would return `true` at
  // once.
  session.user = new UserModel()
})

test('in the whole app, a login loads the account and the wallets only once', async () => {
  const greet = vi.spyOn(KxShowSnackbar, 'showSnackbarMoreText').mockReturnValue()
  locator.put('JackpotController', () => new JackpotController())
  const { state: wallet } = locator.put('WalletController', () => new WalletController())
  const root = locator.put('RootController', () => new RootController())
  locator.put('HomeController', () => new HomeController())
  const vip = locator.put('VipController', () => new VipController())
  await vi.waitFor(() => expect(session.site.platformName).toBeTruthy())

  const { data } = await UserRepository.userLogin({ account: 'demo', password: 'Demo1234', normal: 1 })
  logIn(data.data, 'loginShowSnackbar')
  // The selected currency is known once the wallets have arrived, so this waits for the loading
  // that the login has set off.
  await vi.waitFor(() => expect(wallet.selectedCurrency).toBe('PHP'))
  // The root page, the VIP page and the session each hold the player's level, and all three have
  // to agree.
  expect([root.vipUserInfo?.vipLevel, vip.userInfo?.vipLevel, session.user.vipLevel]).toEqual([3, 3, 3])
  expect(greet.mock.calls[0]).toContain('LuckyMara')
  // Several controllers are alive here, yet together they may cause only one request of each kind.
  expect([requests('getRwInfo'), requests('getWalletInfo')]).toEqual([1, 1])
})

// Starts four logins at once: by password, by one-time code, through another service and by
// registration. Then the page is closed before any of them is answered.
test('a login is dropped, and its session ended, if the player has left the page', async () => {
  addRoutes({ '/login': { view: {} } })
  // Holds just a few members, so that the work of the real root controller doesn't run in this
  // test.
  const root = { state: { registerTemp: new registerTempModel() }, loginTypes: [], getLoginType() {} }
  locator.put('RootController', () => Object.assign(new PlainController(), root) as never)
  locator.put('AreacodeController', () => new AreacodeController())
  const told = vi.spyOn(KxToastWidget, 'showSuccess').mockReturnValue(undefined as never)
  const login = { account: 'mail@kelvo.test', password: 'Demo1234', normal: 0 }
  // Sent for its effect at the server: it makes the server issue the one-time code that the next
  // line fetches.
  await UserRepository.userLogin(login)
  const code = await HttpService.to.httpClient.get('/operator/codes', { queryParameters: login })
  const { layer } = navigator.toNamed('/login')

  const byPassword = locator.put('LoginController', () => new LoginController('login', () => {}), 'login')
  byPassword.state.account.text = 'demo'
  byPassword.state.password.text = 'Demo1234'
  const byCode = new AccountVerifyDialogController({
    ...login,
    scene: 'login',
    type: 'email',
    loginInfo: login,
  })
  byCode.code.text = code.data.data as string
  const registration = new RegisterController()
  // The texts follow the order of `RegisterForm.fields`: contact, user name, password.
  registration.form.fields.forEach((field, i) => (field.text = ['vera77', 'Vera', 'Secret12'][i]!))
  registration.state.ipAreaCode = 'PH'
  byPassword.login()
  const begun = [
    byCode.submitVerify(),
    new SocialLoginController().getTriPartiteCode({
      type: 'google',
      domain: '',
      loginInfo: '{"id":70110023}',
    }),
    registration.requestRegister(),
  ]
  // Nothing has been awaited since the first login began, so all four are still open when the page
  // closes.
  layer.close()
  // `login()` isn't among the promises in `begun`, so its end is seen from `isLoading`.
  await Promise.all([...begun, vi.waitUntil(() => !byPassword.isLoading)])
  // Nobody is logged in, and the one message is that of `openAccount()`: the account was created
  // all the same, and the player should know.
  expect([session.isLoggedIn, told.mock.calls]).toEqual([false, [[expect.stringContaining('Vera')]]])
  // A token can be sent more than once, because each `endSession()` also sends those still stored.
  // Hence the tokens are counted as a set.
  const ended = () =>
    sent.filter(({ call }) => call === 'POST /api/web/logout').map(({ headers }) => headers.token)
  // One token for each of the four logins. The limit of 3000 ms leaves room for the 1000 ms after
  // which an unused session is ended.
  await vi.waitFor(() => expect(new Set(ended()).size).toBe(4), 3000)
})

test('after a login, only the newest call of `askToLogIn()` continues, and none after leaving the login pages', async () => {
  addRoutes({ '/login': { view: {} }, '/register': { view: {} } })
  const first = askToLogIn()
  navigator.top!.close()
  expect(await first).toBe(false)

  // Both calls open a login page, and the second one replaces the first as the newest.
  const older = askToLogIn()
  const newest = askToLogIn()
  navigator.toNamed('/register')
  // Loops over a copy, since closing a layer changes the list.
  for (const { name, close } of [...navigator.layers]) if (name === '/login') close()
  // `logIn()` throws without a token or with an id below 1, so this is the least that it accepts.
  logIn({ id: 1, token: 'token' }, 'registerShowSnackbar')
  navigator.layers.at(-1)!.close()
  // The older call gives `false` although the player is logged in by now. The last one gives
  // `true` without opening a page.
  expect([await older, await newest, await askToLogIn()]).toEqual([false, true, true])
})
