import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { RegisterType } from '@/api/account/register_type'
import { SafeVerifyRepository } from '@/api/account/safe_verify_repository'
import { UserRepository } from '@/api/account/user_repository'
import { KxToastWidget } from '@/common/toasts/kx_toast_widget'
import { ViewState } from '@/common/status/view_state'
import { Controller } from '@/kernel/controller'
import { locator } from '@/kernel/locator'
import { KxSharedPrefsUtil } from '@/kernel/preferences'
import { sleep } from '@/kernel/requests'
import { AnswerCode } from '@/network/answer_code'
import { HttpService } from '@/network/http_service'
import { NetworkErrorType, ResponseModel } from '@/network/response'
import { useOperator } from '@/network/test_operator'
import { registerTempModel } from '@/page/root/root_state'
import { SliderCaptcha } from '../account_safe_verify/slider_captcha'
import { checkFields } from '../form/checked_field'
import { cachedInputs } from '../form/register_input_cache'
import { extractValuesAll } from './invitation'
import { RegisterController } from './register_controller'

const sent = useOperator()
const calls = (path: string) => sent.filter(({ call }) => call === `POST /api/web/${path}`)

class Root extends Controller {
  state = { registerTemp: new registerTempModel() }
}
const login = vi.fn(async () => {})
class User extends Controller {
  login = login
  async postAddRecent() {}
}
let register: RegisterController
const page = {}
const open = () => locator.put('RegisterController', () => new RegisterController(), '', page)

beforeEach(async () => {
  vi.spyOn(console, 'debug').mockImplementation(() => {})
  locator.put('HttpService', () => new HttpService())
  locator.put('RootController', () => new Root() as never)
  locator.put('UserService', () => new User() as never)
  login.mockClear()
  register = open()
  await vi.waitFor(() => expect(register.phoneMobileArea).toBe('63'))
  sent.length = 0
})
afterEach(() => locator.clear())

test.each([
  ['email', '@mara', "The first character cannot be '@'.", "The first character cannot be '@'."],
  ['email', '.mara', "The first character cannot be '.'(dot).", "The first character cannot be '.'(dot)."],
  ['email', 'mara@.test', "must include '@', '.' in", "must include '@', '.' in"],
  ['email', 'maria.cruz@mail', "must include '@', '.' in", "must include '@', '.' in"],
  ['email', 'demo@kelvo.test ', '', 'This email is already in use'],
  ['email', 'mara@kelvo.test', '', ''],
  ['phone', '12345', '', 'Phone Number is invalid'],
  ['phone', '917 123 4567', '', 'This Phone Number is already in use'],
  ['phone', '\u202a(917) 123-4568\u202c', '', ''],
  ['phone', '٩١٧١٢٣٤٥٦٨', '', ''],
  ['phone', '+63 917 123 4567', '', 'This Phone Number is already in use'],
  ['account', 'ma', 'At least 3 characters long', 'At least 3 characters long'],
  ['account', 'a'.repeat(15), 'Cannot be more than 14 characters', 'Cannot be more than 14 characters'],
  ['account', '12345', '', 'Cannot be pure numbers'],
  ['account', 'demo', '', 'This Login ID is taken'],
  ['userName', 'ma_ra', 'Cannot include any special', 'Cannot include any special'],
  ['userName', 'luckymara', '', 'The username has been used.'],
  ['userName', 'Mara ', '', ''],
  ['password', '123456', 'Must include 1 letter', 'Must include 1 letter'],
  ['password', 'abcdef', 'At least 1 number', ''],
  ['password', 'abc 123', 'Cannot include space', 'Cannot include space'],
  ['password', 'abc123\u00a0', 'Cannot include space', 'Cannot include space'],
  ['password', 'abc12', 'At least 6 characters', 'At least 6 characters'],
] as const)(
  '%s "%s" says "%s" while it is typed and "%s" when it is left',
  async (input, text, typed, left) => {
    const { userNameController: userName, passwordController: password } = register.form
    const { emailController: email, phoneController: phone, accountController: account } = register
    const field = { email, phone, account, userName, password }[input]
    field.paste(text)
    expect(field.errorMessage).toContain(typed)
    expect(!field.errorMessage).toBe(!typed)
    expect(await field.check()).toBe(!left)
    expect(field.errorMessage).toContain(left)
    expect(!field.errorMessage).toBe(!left)
  },
)

test('a late check of an earlier text is ignored', async () => {
  const { emailController: email } = register
  email.text = 'demo@kelvo.test'
  const check = email.check()
  email.text = 'mara@kelvo.test'
  expect(await check).toBe(false)
  expect(email.errorMessage).toBe('')
})

test('a field keeps its result if it loses the focus while it is being sent', async () => {
  const { emailController: email, accountController: account } = register
  email.text = 'mara@kelvo.test'
  expect(await Promise.all([email.check({ singUp: true }), email.check()])).toEqual([true, true])
  await Promise.all([account.check({ singUp: true }), account.check()])
  expect(account.errorMessage).toBe('This field is required')
})

test('an error ends the check of a form, although the server is still checking another field', async () => {
  vi.spyOn(UserRepository, 'userAccountExist').mockReturnValueOnce(new Promise(() => {}))
  register.emailController.text = 'mara@kelvo.test'
  expect(await checkFields(register.form.fields)).toBe(false)
})

test('a number is checked again when its dialling code changes', async () => {
  const { phoneController: phone } = register
  phone.text = '9171234568'
  expect(await phone.check()).toBe(true)
  const singapore = register.state.countries.find(({ areaCode }) => areaCode === 'SG')!
  register.forms[RegisterType.phone].chosenCountry = singapore
  await vi.waitFor(() => expect(phone.errorMessage).toBe('Phone Number is invalid'))
})

test('the register page opens with the first method that has a form, and keeps a form that was begun', () => {
  const offer = (...offered: { type: string; sort: number }[]) => {
    const platform = { ipAreaCode: 'PH', registerMap: { PH: offered } }
    void KxSharedPrefsUtil.setString('register_plateForm', JSON.stringify(platform))
    register.loadCache()
    return register.state.registerType
  }
  expect(offer({ type: 'mobile', sort: 2 }, { type: 'google', sort: 1 })).toBe(RegisterType.phone)
  expect(register.state.otherTypes).toEqual(['google'])
  register.phoneController.isTouched = true
  expect(offer({ type: 'email', sort: 1 })).toBe(RegisterType.phone)
})

/** Opens the page on a phone that has never loaded the site's registration methods. */
function openAnew() {
  locator.release(page)
  for (const key of ['register_plateForm', 'country_list']) void KxSharedPrefsUtil.setString(key, '')
  register = open()
}
function fill(...texts: string[]) {
  register.form.fields.forEach((field, i) => (field.text = texts[i]!))
}

test('the form shows once its methods are known, and is sent with the country that loads later', async () => {
  const countries = UserRepository.getSysCountryList()
  vi.spyOn(UserRepository, 'getSysCountryList').mockImplementationOnce(() => sleep(300).then(() => countries))
  openAnew()
  expect(register.state.viewState).toBe(ViewState.busy)
  await vi.waitFor(() => expect(register.state.viewState).toBe(ViewState.idle))
  register.state.registerType = RegisterType.account
  fill('omar77', 'Omar', 'Secret12')
  expect(register.countryOf(register.form)).toBe(null)
  await register.signUpTap()
  expect(JSON.parse(calls('register')[0]!.body)).toMatchObject({ accountName: 'omar77', areaCode: 'PH' })
})

test('a field that changes after its own check stops the registration', async () => {
  const { emailController: email, form } = register
  fill('mara@kelvo.test', 'Mara', 'Secret12')
  await email.check()
  const checks = checkFields(form.fields)
  email.text = 'mara@kelvo.tes'
  expect(await checks).toBe(false)
})

test('typed texts are restored and suggested, the newest first, but not cleared ones', () => {
  register.emailController.text = 'mara@kelvo.test'
  register.forms[RegisterType.email].userNameController.text = 'Mara'
  register.cacheInputVals()
  register.emailController.text = ''
  register.accountController.text = 'Mara'
  register.forms[RegisterType.email].passwordController.text = 'secret1'
  register.cacheInputVals()
  expect(cachedInputs()).toEqual([
    { input: 'Mara', type: 'normal' },
    { input: 'mara@kelvo.test', type: 'email' },
  ])

  locator.release(page)
  const { email, normal } = open().forms
  expect([email, normal].map((form) => form.fields.map(({ text }) => text))).toEqual([
    ['', 'Mara', ''],
    ['Mara', '', ''],
  ])
})

test('a player whose registration got no answer is logged in when he repeats it', async () => {
  const told = vi.spyOn(KxToastWidget, 'showWarning').mockReturnValue()
  const { userLogin, userRegister } = UserRepository
  vi.spyOn(UserRepository, 'userRegister').mockImplementationOnce(async (form) => {
    await userRegister(form)
    throw NetworkErrorType.networkError.toException()
  })
  const puzzle = new ResponseModel(200, { code: AnswerCode.captchaWanted })
  vi.spyOn(UserRepository, 'userLogin').mockResolvedValueOnce(puzzle).mockImplementation(userLogin)
  register.state.registerType = RegisterType.account
  fill('nora77', 'Nora', 'Secret12')
  expect(await checkFields(register.form.fields)).toBe(true)
  await register.requestRegister()
  expect(told.mock.calls).toEqual([['order_untold']])

  expect(await checkFields(register.form.fields)).toBe(true)
  await register.requestRegister()
  expect(login).toHaveBeenCalledExactlyOnceWith(expect.objectContaining({ username: 'Nora' }))
  await register.accountController.checkAgain()
  expect(register.accountController.errorMessage).toContain('is taken')
})

test('every refusal but a server error means that the address is taken', async () => {
  const refuse = (code: number) =>
    vi
      .spyOn(HttpService.to.httpClient, 'post')
      .mockResolvedValueOnce(new ResponseModel(200, { code, message: 'Busy' }))
  const told = vi.spyOn(KxToastWidget, 'showError').mockReturnValue()
  const { emailController: email } = register
  email.text = 'vera@kelvo.test'
  refuse(500)
  expect(await checkFields([email])).toBe(false)
  expect([told.mock.calls, email.errorMessage]).toEqual([[['Busy']], ''])
  refuse(10010599)
  expect(await checkFields([email])).toBe(false)
  expect([told.mock.calls.length, email.errorMessage]).toEqual([1, 'This email is already in use'])
})

test('a copied link contains who invited the player, and to what', () => {
  const links = {
    'https://kelvo.test/?c=AB1&lang=en': { inviteCode: 'AB1' },
    'https://kelvo.test/jackpot?activityJackpotId=7&c=AB1': { inviteCode: 'AB1', activityJackpotId: '7' },
    'freeSpin jackpot c=AB1&activityCode=S1&otherParam={"taskConfigId":12345678901234567890}&x=1': {
      inviteCode: 'AB1',
      activityCode: 'S1',
      taskConfigId: '12345678901234567890',
      taskId: 'null',
    },
    'freeSpin c=AB1&activityCode=S1&otherParam={"taskConfigId"': { inviteCode: 'AB1', activityCode: 'S1' },
    'https://kelvo.test/free_spin_share_info?c=AB1/activityCode=freeSpin/otherParam=%7B%22taskId%22%3A5%2C%22taskConfigId%22%3A7%7D/invitePlayrId=9':
      { inviteCode: 'AB1', activityCode: 'freeSpin', taskConfigId: '7', taskId: '5' },
    'see you at 8, c=later': {},
  }
  vi.spyOn(console, 'error').mockImplementation(() => {})
  for (const [link, invitation] of Object.entries(links)) expect(extractValuesAll(link)).toEqual(invitation)
})

test('another code is sent after its captcha is solved, and a refusal throws', async () => {
  vi.spyOn(SliderCaptcha, 'show').mockImplementation((({ account }) =>
    SafeVerifyRepository.getSecurityCode({ account }).then(async ({ data }) => {
      const { captchaId } = data.data as { captchaId: string }
      const x = (await HttpService.to.httpClient.get('/operator/captcha')).data.data as number
      const solved = { captchaId, x, width: 303 }
      await SafeVerifyRepository.verifyCaptchaPosition(solved)
      return solved
    })) as typeof SliderCaptcha.show)
  register.emailController.text = 'sam@kelvo.test'
  for (let i = 0; i < 4; i++) await register.requestVerify('email', {})
  await vi.waitFor(() => expect(calls('sendRegisterEmailCode')).toHaveLength(5))
  expect(calls('sendRegisterEmailCode')[4]!.body).toMatch(/"width":303\.0,.*"security":true/)

  const refusal = new ResponseModel(200, { code: 500, message: 'Too many codes today' })
  vi.spyOn(UserRepository, 'registerEmailCode').mockResolvedValue(refusal)
  await expect(register.requestVerify('email', {})).rejects.toThrow('Too many codes today')
})
