/*
 * Hands links to `onAppLink` and checks what follows: the login requests sent, the shared page
 * opened or the invitation kept. Before each test, a login controller is registered with `page` as
 * its owner; releasing `page` plays the part of leaving the login. The platform flag and the user
 * are shared between tests, so they are put back after each one.
 */
import { afterEach, beforeAll, beforeEach, expect, test, vi } from 'vitest'
import { locator } from '@/kernel/locator'
import { navigator } from '@/kernel/navigator'
import { invitationHere } from '@/page/account/register/invitation'
import { KxSharedPrefsUtil } from '@/kernel/preferences'
import { useOperator } from '@/network/test_operator'
import { SocialLoginController } from '@/page/account/outside/social_login_controller'
import { JackpotShareManager } from '@/page/jackpot/share/jackpot_share_manager'
import { openOutside } from '@/platform/launcher'
import { session } from '@/session/session'
import { UserModel } from '@/session/user_model'
import { onAppLink } from './deep_links'

vi.mock('@/platform/launcher', () => ({ openOutside: vi.fn() }))
/**
 * Vitest moves `vi.mock` above the other statements, so the object must be created by
 * `vi.hoisted`. The tests switch the platform by changing this same object.
 */
const phone = vi.hoisted(() => ({ isNative: false }))
vi.mock('@/platform/native', () => phone)
vi.mock('@/platform/package_info', () => ({ packageInfo: async () => ({ packageName: 'com.nimbra.game' }) }))

const sent = useOperator()
beforeAll(() => void vi.spyOn(console, 'debug').mockImplementation(() => {}))
const page = {}
const logins = () =>
  sent.filter(({ call }) => call === 'POST /api/web/tripartLogin').map(({ body }) => JSON.parse(body))
const answer = (json: string, packageName = 'com.nimbra.game') =>
  onAppLink(`socialtriloginapp://${packageName}.social?p=${encodeURIComponent(json)}`)

let social: SocialLoginController
beforeEach(() => {
  sent.length = 0
  // The opened page reports `page` as its layer, the same object that owns the controller below.
  vi.spyOn(navigator, 'toNamed').mockReturnValue({ layer: page } as never)
  social = locator.put('SocialLoginController', () => new SocialLoginController(), undefined, page)
})
afterEach(() => {
  locator.release(page)
  phone.isNative = false
  session.user = new UserModel()
  vi.useRealTimers()
})

test('only one answer is accepted for each login that the player has started', async () => {
  const stranger = '{"type":"google","loginInfo":{"id":1}}'
  // No login has been started yet, so this answer must not send anything.
  await answer(stranger)
  expect(logins()).toEqual([])

  await social.googleTap()
  expect(vi.mocked(openOutside).mock.lastCall![0]).toMatch(
    /^http:\/\/login\.\S*\?type=google&config=%7B%22google/,
  )
  // Neither of the next two answers uses up the started login: one names another package, the
  // other an unknown type.
  await answer(stranger, 'com.nimbra.test')
  await answer('{"type":"mail","loginInfo":{}}')
  await answer('{"type":"telegram","loginInfo":{"id":9007199254740993,"name":"A&B"}}')
  // The answer before this one was accepted, so the login is used up and this one is dropped.
  await answer(stranger)
  const loginInfo = '{"id":9007199254740993,"name":"A&B"}'
  // The type is that of the login the player started, though the answer said telegram. The id is
  // 2^53 + 1, which a JavaScript number would round to 9007199254740992, so the login data must be
  // passed on as its original text.
  expect(logins()).toEqual([{ type: 'google', domain: expect.any(String), loginInfo }])
  expect(navigator.toNamed).toHaveBeenCalledWith('/tri_part_register_page')
})

// The columns are the minutes until the answer, the token of the current user and the number of
// logins sent. Nine minutes are accepted and eleven are not.
test.each([
  ['continues', 9, '', 1],
  ['is too old', 11, '', 0],
  ['is ignored if somebody has logged in meanwhile', 1, 'hers', 0],
])('an outside login whose answer restarts the app %s', async (_, minutes, token, sentLogins) => {
  phone.isNative = true
  await social.telegramTap()
  const kept = KxSharedPrefsUtil.getString('token_outside_login')!
  locator.release(page)
  // Restores the data of the started login. `release()` has deleted it, but Android closes an app without deleting
  // it.
  await KxSharedPrefsUtil.setString('token_outside_login', kept)
  // Only the date is faked, so that timers still run.
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + minutes * 60_000 })
  session.user = new UserModel({ token })
  // The link arrives twice, but even in the accepted case only one login may be sent.
  for (let i = 0; i < 2; i++) await answer('{"type":"telegram","loginInfo":{"id":1}}')
  expect(logins().map(({ type }) => type)).toEqual(Array(sentLogins).fill('telegram'))
})

// In the first row the value itself contains encoded quotes. The match must run to the last `%22`;
// ending at the next one would cut the query off after `n=`.
test.each([
  ['.activity?value=%22/jackpot-attached?id=7&n=%22a%22%22', '/jackpot-attached?id=7&n=%22a%22'],
  ['.activity?value=%22%22', null],
  ['.activity?id=7', null],
])('the link %s shares %s', async (link, query) => {
  const open = vi.spyOn(JackpotShareManager, 'jackpotOpenApp').mockReset()
  // `onAppLink` waits for this domain before it shares anything, and would otherwise not finish.
  session.site.showDomain = 'https://kelvo.test'
  await onAppLink(`activityinapp://com.nimbra.game${link}`)
  expect(open.mock.calls).toEqual(query ? [[query]] : [])
})

test.each(['/jackpot-invited?id=7&c=AB1', '/turntable-help?s=1001&c=AB2'])(
  'a player who follows %s is invited by the one who shared it',
  async (path) => {
    await onAppLink(`activityinapp://com.nimbra.game.activity?value=%22${path}%22`)
    expect(invitationHere()).toMatchObject({ inviteCode: path.slice(-3) })
  },
)
