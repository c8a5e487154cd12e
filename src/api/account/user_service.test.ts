/*
 * Drives `UserService` through logins, restarts, logouts, bans and lost answers, with
 * `useOperator()` recording the requests and the WebSocket calls stubbed. Each test begins with a
 * new service and an empty `session.user`, and usually gets its player through `logIn()` and
 * `take()`. Much of the service's work isn't awaited by its callers, so the tests poll with
 * `vi.waitFor()` or await a spy's result before they look at storage or request counts.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { EventBusUtils } from '@/kernel/event_bus'
import { locator } from '@/kernel/locator'
import { KxSharedPrefsUtil } from '@/kernel/preferences'
import { HttpClient } from '@/network/http_client'
import { HttpService } from '@/network/http_service'
import { NetworkErrorType, ResponseModel } from '@/network/response'
import { useOperator } from '@/network/test_operator'
import { WebSocketManager } from '@/network/web_socket_manager'
import { onPlayerReset, session } from '@/session/session'
import { UserModel } from '@/session/user_model'
import { bindContact } from './bind_contact'
import { UserRepository } from './user_repository'
import { UserService } from './user_service'

const sent = useOperator()
const accountRequests = () => sent.filter(({ call }) => call === 'GET /api/web/player/getRwInfo').length

const channel = WebSocketManager.instace
/**
 * `vi.clearAllMocks()` empties the recorded calls but keeps these stubs, so they stay in force for
 * all tests.
 */
const identity = vi.spyOn(channel, 'sendAccessToken').mockResolvedValue()
const steps = [vi.spyOn(channel, 'disconnect').mockReturnValue(), vi.spyOn(channel, 'init').mockReturnValue()]

let service: UserService

async function take(user: UserModel) {
  // `login()` starts the refresh without awaiting it. The spy still runs the real method, and
  // awaiting its last result keeps a late refresh from changing the player in the middle of a
  // test.
  const record = vi.spyOn(UserService.prototype, 'fetchAccountInfo')
  await service.login(user)
  await record.mock.results.at(-1)!.value
}
async function logIn(account = 'demo') {
  const answer = await UserRepository.userLogin({ account, password: 'Demo1234', normal: 1 })
  await take(UserModel.fromJson(answer.data.data))
}

beforeEach(() => {
  locator.clear()
  locator.put('HttpService', () => new HttpService())
  service = locator.put('UserService', () => new UserService())
  session.user = new UserModel()
  // Empties the array in place, because `accountRequests()` reads this same array.
  sent.length = 0
  vi.clearAllMocks()
})

test('a login is kept for the next start, and a logout forgets the player but not his caches', async () => {
  await logIn()
  expect(accountRequests()).toBe(1)
  expect(identity).toHaveBeenLastCalledWith({
    token: service.user.token,
    tid: 10,
    playId: service.user.id,
    username: 'LuckyMara',
    language: 'en',
  })
  service.setUserCache('summary', 'x')
  await KxSharedPrefsUtil.setString('Currency', 'PHP')
  await KxSharedPrefsUtil.setInt('bonus_taskId', 300)
  // Copied now, because `session.user` is replaced below and the logout clears it again.
  const { token, id } = service.user

  // Imitates a restart: the player is gone from memory, but his stored values remain.
  session.user = new UserModel()
  // Fakes only the timeouts, enough to skip the 1000 ms that `initUser()` waits before it
  // refreshes the player.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  service.initUser()
  expect(service.user).toMatchObject({ token, id, vipLevel: 3 })
  await vi.advanceTimersByTimeAsync(1000)
  vi.useRealTimers()
  // One request came from the login and one from the restored session.
  await vi.waitFor(() => expect(accountRequests()).toBe(2))

  const reset = vi.fn<() => void>()
  onPlayerReset(reset)
  service.logout()
  // `logout()` doesn't wait for its deletions, so the test has to poll.
  await vi.waitFor(() => expect(KxSharedPrefsUtil.containsKey('user_data')).toBe(false))
  expect(session.isLoggedIn).toBe(false)
  expect(['token', 'Currency', 'bonus_taskId'].some(KxSharedPrefsUtil.containsKey)).toBe(false)
  expect(KxSharedPrefsUtil.getJson(`user_cache_${id}_summary`)).toBe('x')
  expect(identity).toHaveBeenLastCalledWith({})
  for (const step of [...steps, reset]) expect(step).toHaveBeenCalledOnce()
})

test('an e-mail address that was bound although the answer got lost is no failure', async () => {
  await logIn()
  // Keeps the real function, since the mock would otherwise call itself.
  const { verifyEmailFromCode: bind } = UserRepository
  const lost = vi.spyOn(UserRepository, 'verifyEmailFromCode').mockImplementation(async (form) => {
    // Binds first and throws afterwards, so the server has the new address while the app sees only
    // a network error.
    await bind(form)
    throw NetworkErrorType.networkError.toException()
  })
  const email = 'mara.new@kelvo.test'
  await UserRepository.verifyEmailSendCode(email)
  // A wrong code must still reject; a `bindContact()` that swallowed every error would fail here.
  await expect(bindContact(email, 'wrong')).rejects.toMatchObject({ code: -9001 })
  const { data } = await HttpService.to.httpClient.get('/operator/codes', {
    queryParameters: { account: email },
  })
  await bindContact(email, data.data as string)
  expect(session.user).toMatchObject({ email, verifyEmail: 1 })
  // Clearing mocks in `beforeEach` wouldn't remove this implementation, and later tests would
  // inherit the failure.
  lost.mockRestore()
})

test('another player who logs in finds no data of the one before', async () => {
  await logIn()
  // The first three keys match `DRAFT_KEYS`, the last one is in `PLAYER_KEYS`, so both ways of
  // deletion are covered.
  const papers = ['KYC', `kyc_${service.user.id}`, 'walletKYCDataLuckyMara', 'firstRandomAmount']
  await Promise.all(papers.map((key) => KxSharedPrefsUtil.setString(key, 'draft')))
  await take(new UserModel({ id: 2, token: 'other' }))
  expect(papers.filter(KxSharedPrefsUtil.containsKey)).toEqual([])
  // `login()` starts deleting the old token before it writes the new one, and the new one has to
  // survive.
  expect(KxSharedPrefsUtil.getString('token')).toBe('other')
})

test('an unreadable stored player counts as a guest', async () => {
  await KxSharedPrefsUtil.setString('user_data', '[broken')
  await KxSharedPrefsUtil.setString('root_0_plateForm', '{"tid":"x"}')
  service.initUser()
  expect(session.isLoggedIn).toBe(false)
  EventBusUtils.fire('app-onShow')
  // Polling for zero requests would succeed at once, so this gives an unwanted request time to
  // appear.
  await new Promise((done) => setTimeout(done, 20))
  expect(accountRequests()).toBe(0)
})

test('a logout wins over a login that is still being stored, and over a late answer', async () => {
  const nothingKept = () =>
    ['user_data', 'token', 'areaCode'].every((key) => !KxSharedPrefsUtil.containsKey(key))
  // Not awaited: the writes have begun but needn't be finished when `logout()` starts its
  // deletions.
  const login = service.login(new UserModel({ id: 1, token: 'abc', areaCode: 'PH' }))
  service.logout()
  await login
  expect(nothingKept()).toBe(true)

  await logIn()
  // Set up after `logIn()`, whose own refresh would otherwise use up the single mocked answer. The
  // logout happens during the request, so the token no longer matches the one that
  // `fetchAccountInfo()` remembered.
  vi.spyOn(UserRepository, 'fetchAccountInfo').mockImplementationOnce(async () => {
    service.logout()
    return new ResponseModel(200, { code: 0, data: { username: 'LuckyMara' } })
  })
  expect(await service.fetchAccountInfo()).toBe(false)
  expect(service.user.username).toBe('')
  await vi.waitFor(() => expect(nothingKept()).toBe(true))
})

test('a player who is banned while playing is told so', async () => {
  const told = vi.spyOn(UserService, 'onBanned')
  await logIn()
  expect(told).not.toHaveBeenCalled()
  const ban = (status: number) =>
    HttpService.to.httpClient.post('/operator/player', { data: { account: 'demo', status } })
  await ban(1)
  EventBusUtils.fire('app-onShow')
  await vi.waitFor(() => expect(told).toHaveBeenCalledOnce())
  // Lifts the ban, because the next test logs in with the same account.
  await ban(0)
})

test('the next call reports a session that the server has ended', async () => {
  const ended = vi.spyOn(HttpClient, 'onSessionEnded').mockReturnValue()
  await logIn()
  expect(ended).not.toHaveBeenCalled()
  await HttpService.to.httpClient.post('/operator/end_sessions', { data: { account: 'demo' } })
  await UserRepository.fetchAccountInfo().catch(() => {})
  expect(ended).toHaveBeenCalledOnce()
})

test('the games that a guest played are uploaded once', async () => {
  await KxSharedPrefsUtil.setStringList('game_history', ['12', '7'])
  const post = vi.spyOn(HttpService.to.httpClient, 'post')
  // The failed upload must keep the list. The second call then sends it again and deletes it, and
  // the third finds nothing to send, which makes two posts.
  post.mockResolvedValueOnce(new ResponseModel(200, { code: 500 }))
  await service.postAddRecent()
  post.mockResolvedValueOnce(new ResponseModel(200, { code: 0 }))
  await service.postAddRecent()
  await service.postAddRecent()
  expect(post.mock.calls).toEqual(
    Array(2).fill(['/api/web/player/addRecent', { data: { gameIds: [12, 7] } }]),
  )
  post.mockRestore()
})
