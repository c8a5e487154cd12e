/*
 * Runs the account calls against a test operator and checks both the answers and what was sent.
 * Registration, login and password reset each take several calls: an answer's code says what the
 * operator wants next, and the test fetches the one-time code or the captcha's solution from the
 * operator's own `/operator` paths. `sent` records the requests, so its last entry shows which
 * path and body a repository method chose. The player and the clock are shared by the tests and
 * are put back after each.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { KxSharedPrefsUtil } from '@/kernel/preferences'
import { HttpService } from '@/network/http_service'
import { useOperator } from '@/network/test_operator'
import { settings } from '@/platform/settings'
import { session } from '@/session/session'
import { UserModel } from '@/session/user_model'
import { SafeVerifyRepository } from './safe_verify_repository'
import { PlatformEntity } from './platform_entity'
import { UserRepository } from './user_repository'

const sent = useOperator()
/**
 * Reads the one-time code that the operator has issued for an account, in place of opening the
 * e-mail or text message.
 */
const codeOf = async (account: string) =>
  (await HttpService.to.httpClient.get('/operator/codes', { queryParameters: { account } })).data
    .data as string

afterEach(() => {
  vi.useRealTimers()
  session.user = new UserModel()
})

/**
 * Requests a puzzle and answers it `miss` pixels beside the gap. The default of 0 hits it. The
 * captcha is returned too, because the login has to send the same values again.
 */
async function solve(account: string, miss = 0) {
  const { data } = await SafeVerifyRepository.getSecurityCode({ account })
  const { captchaId } = data.data as { captchaId: string }
  const gap = (await HttpService.to.httpClient.get('/operator/captcha')).data.data as number
  const captcha = { captchaId, x: gap + miss, width: 303 }
  return { captcha, message: (await SafeVerifyRepository.verifyCaptchaPosition(captcha)).message }
}

test('a registration by e-mail is finished with the code that was sent, while it is valid', async () => {
  const form = {
    username: 'Nerissa',
    password: 'Secret1',
    mobileArea: '63',
    areaCode: 'PH',
    email: 'n@kelvo.test',
  }
  const { userRegister } = UserRepository
  // A `code` of null isn't a text, so the form goes to `register`, and the answer asks for the
  // code.
  expect(await userRegister({ ...form, code: null })).toMatchObject({
    code: 10010009,
    message: 'n@kelvo.test',
  })
  expect(sent.at(-1)!.call).toBe('POST /api/web/register')

  const code = await codeOf('n@kelvo.test')
  // Only `Date` is faked, so the timers that a request may need keep running. Six minutes on, the
  // code has expired; back at the real time, the same code is accepted, so the refused try hasn't
  // used it up.
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + 6 * 60_000 })
  expect((await userRegister({ ...form, code })).code).toBe(10010010)
  vi.useRealTimers()
  const answer = await userRegister({ ...form, code })
  expect(sent.at(-1)!.call).toBe('POST /api/web/registerByCode')
  expect(UserModel.fromJson(answer.data.data)).toMatchObject({ username: 'Nerissa', areaCurrency: 'PHP' })
  // The capital N shows that an address is found regardless of case.
  expect(await UserRepository.userAccountExist({ email: 'N@kelvo.test' })).toBe(true)
})

test('after three wrong passwords a solved captcha lets the player in', async () => {
  const form = { account: '9171234567', mobileArea: '63', normal: 0 }
  for (let i = 0; i < 3; i++)
    expect((await UserRepository.userLogin({ ...form, password: 'wrong' })).code).toBe(10010505)
  const login = { ...form, password: 'Demo1234' }
  // The password is right this time, but after three failures the operator wants a captcha first.
  expect((await UserRepository.userLogin(login)).code).toBe(10010536)
  // Compares the text itself, so the order of the keys counts as well. Without a captcha id, no
  // captcha fields are sent.
  expect(sent.at(-1)!.body).toBe(
    '{"account":"9171234567","password":"Demo1234","mobileArea":"63","normal":0}',
  )

  // Twelve pixels off is too far, and a login with that captcha is still refused.
  const missed = await solve(form.account, 12)
  expect(missed.message).not.toBe('success')
  expect((await UserRepository.userLogin({ ...login, ...missed.captcha })).code).toBe(10010536)
  const { captcha, message } = await solve(form.account)
  expect(message).toBe('success')
  const answer = await UserRepository.userLogin({ ...login, ...captcha })
  expect(answer.code).toBe(0)
  // Whole numbers must keep their decimal point here: 303 is sent as 303.0.
  expect(sent.at(-1)!.body).toBe(
    `{"account":"9171234567","password":"Demo1234","mobileArea":"63","normal":0,` +
      `"width":303.0,"x":${captcha.x}.0,"captchaId":"${captcha.captchaId}","security":true}`,
  )
  const { token } = answer.data.data as { token: string }
  // The log may name the account, but must contain neither the password nor the token. This relies
  // on `console.log` being a mock already.
  const log = vi.mocked(console.log).mock.calls.join('\n')
  expect(log).toMatch('9171234567')
  expect(log).not.toMatch(new RegExp(`Demo1234|${token}`))
})

test.each([
  [{ account: 'nobody', password: 'Demo1234', normal: 1 }, 10010503],
  [{ account: 'banned', password: 'Demo1234', normal: 1 }, 10010513],
  [{ account: 'mail@kelvo.test', password: 'Demo1234', normal: 0 }, 10010009],
  [{ account: '9181234567', mobileArea: '63', password: 'Demo1234', normal: 0 }, 10010011],
])('the login of %o is answered with %i', async (form, code) =>
  expect((await UserRepository.userLogin(form)).code).toBe(code),
)

test('a forgotten password is reset by code', async () => {
  expect((await UserRepository.resetPasswordSendEmailCode('mail@kelvo.test')).code).toBe(0)
  const code = await codeOf('mail@kelvo.test')
  const email = 'mail@kelvo.test'
  expect((await UserRepository.resetPasswordFromEmailCode({ email, password: 'Fresh123', code })).code).toBe(
    0,
  )
  const login = { account: email, normal: 0, password: 'Fresh123' }
  // The new password is accepted, but a login by e-mail also needs a code, as in the table above.
  // It is read anew after this login, as the earlier one belonged to the reset.
  expect((await UserRepository.userLogin(login)).code).toBe(10010009)
  const finished = await UserRepository.loginFromVerifyCode({ ...login, code: await codeOf(email) })
  expect(finished.code).toBe(0)
})

test('the configurations of the site are stored for the next start', async () => {
  const [philippines] = await UserRepository.getSysCountryList()
  expect(philippines).toMatchObject({ areaCode: 'PH', flagUrl: 'assets/flags/Link-ph-iconify-icon.svg' })
  // The stored list includes the flag paths, which the app adds to the server's rows.
  expect(KxSharedPrefsUtil.getString('country_list')).toContain('Link-ph-')

  expect((await UserRepository.loginPlatform()).login![0]!.type).toBe('email')
  expect(KxSharedPrefsUtil.getString('loginType')).toContain('"loginMap"')
  // A text such as `logoUrl` is written even when null, whereas an unset map such as `loginMap` is
  // left out.
  expect(Object.keys(new PlatformEntity({ login: [] }).toJson())).toEqual(
    expect.arrayContaining(['login', 'logoUrl']),
  )
  expect(new PlatformEntity().toJson()).not.toHaveProperty('loginMap')

  expect(await UserRepository.triPartConfig()).toMatchObject({ google: { clientId: 'kelvo' } })
  const { server } = settings
  // Nothing is expected to listen on this port, so the connection fails. The platform call passes
  // the error on, while the Google and Telegram configuration falls back to an empty text.
  settings.server = 'http://localhost:1'
  await expect(UserRepository.loginPlatform()).rejects.toMatchObject({ code: -9001 })
  expect(await UserRepository.triPartConfig()).toBe('')
  settings.server = server
})
