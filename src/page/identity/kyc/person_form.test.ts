/*
 * Tests the level 1 form together with its draft, its requests and the check after a lost answer.
 * Each test registers a new account, opens a form and usually fills it in with `fillIn`.
 * `handedIn` then shows what was really sent, while closing and reopening the form shows what the
 * draft or the server kept. The user in `session`, the stored `KYC` entry and the list `sent` are
 * shared, so the order of entering, opening and closing matters.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { UserRepository } from '@/api/account/user_repository'
import { KycAccountBean, KycLevelBean } from '@/api/identity/kyc_beans'
import { fetchKycAccount, fetchKycLevel } from '@/api/identity/kyc_records'
import { KxMonitorNetwor } from '@/platform/kx_monitor_networ'
import { KxToastWidget } from '@/common/toasts/kx_toast_widget'
import { closeController, startController } from '@/kernel/controller'
import { KxSharedPrefsUtil } from '@/kernel/preferences'
import { HttpService } from '@/network/http_service'
import { NetworkErrorType, NotSuccessException, ResponseModel } from '@/network/response'
import { useOperator } from '@/network/test_operator'
import { session } from '@/session/session'
import { UserModel } from '@/session/user_model'
import { PersonForm } from './person_form'

const sent = useOperator()
vi.spyOn(KxToastWidget, 'showCustomToast').mockReturnValue()
let form: PersonForm

/**
 * Registers an account with a random name and makes it the current user. A second call within a
 * test stands for a change of player.
 */
async function enter(about: object = {}) {
  const accountName = `ana${Math.random().toString(36).slice(2, 9)}`
  const account = { accountName, username: accountName, password: 'Secret12', areaCode: 'PH', ...about }
  session.user = UserModel.fromJson((await UserRepository.userRegister(account)).data.data)
}
/**
 * Doesn't close the form before it. A test that expects a draft has to call `closeController`
 * first, because closing is what stores it.
 */
async function open() {
  form = new PersonForm()
  startController(form)
  form.fill(await fetchKycAccount(), await fetchKycLevel(1))
}
/**
 * Writes to the inputs directly, as typing would. The phone number is derived from the account's
 * id, so that accounts don't share one: id 42 gives 9170000042.
 */
function fillIn() {
  const { id } = session.user
  const texts = {
    firstName: 'Ana',
    lastName: 'Reyes',
    birthDate: '11/05/1990',
    city: 'Cebu',
    postalCode: '6000',
    residentialAddress: '7 Rizal Street',
    mobile: `917${String(id).slice(-7).padStart(7, '0')}`,
    email: `ana${id}@mail.com`,
    idNumber: 'P1234567',
    idValidTimeStart: '01/01/2020',
    idValidTimeEnd: '01/01/2099',
  }
  for (const [key, text] of Object.entries(texts)) form[key as keyof typeof texts].text = text
  return texts
}
const handedIn = () =>
  sent.filter(({ call }) => call.endsWith('/addKYC1')).map(({ body }) => JSON.parse(body) as object)

beforeEach(async () => {
  await enter()
  // Drops the registration request, so that `sent` starts with the requests of the form.
  sent.length = 0
  await open()
})
afterEach(() => closeController(form))

test('submitted data is shown masked, but submitted in full again', async () => {
  expect(form.canSubmit).toBe(false)
  const { mobile, email, idNumber } = fillIn()
  const whole = {
    mobile,
    email,
    idNumber,
    birthDate: '1990-11-05',
    country: 'PH',
    mobileArea: '63',
    typeCode: 2,
  }
  expect([form.canSubmit, await form.submit()]).toEqual([true, true])
  // After a submission the number is masked, P1234567 becoming P1***567, and the content counts as
  // unchanged until an input is edited.
  expect([form.idNumber.text, form.canSubmit]).toEqual(['P1***567', false])

  form.city.text = 'Davao'
  expect([form.canSubmit, await form.submit()]).toEqual([true, true])
  // The new form knows the numbers only from the server, so the third submission shows that they
  // survive the way there and back.
  await open()
  form.city.text = 'Manila'
  expect(await form.submit()).toBe(true)
  expect(handedIn()).toEqual(
    ['Cebu', 'Davao', 'Manila'].map((city) => expect.objectContaining({ ...whole, city })),
  )
})

test.each([
  ['mobile', 'auth_whole_number'],
  ['email', 'auth_email_error_tips'],
  ['idNumber', 'auth_whole_number'],
] as const)('an edited mask of the %s is sent to nobody, and reads "%s"', async (key, warning) => {
  fillIn()
  // `show` makes the typed text the original and displays its mask. With a "1" added, the text is
  // neither that mask nor a complete new value, so `whole` is `null` and nothing may be sent.
  form[key].show(form[key].text)
  form[key].text += '1'
  expect([await form.submit(), form[key].error, form[key].warning]).toEqual([false, true, warning])
  expect(handedIn()).toEqual([])
})

test("a draft is restored with full numbers, and isn't stored again after a logout", async () => {
  const texts = fillIn()
  // Masks the number before the draft is stored. The draft must take the full number from `kept`,
  // not the visible text.
  form.idNumber.show(texts.idNumber)
  form.typeCode = 5
  closeController(form)
  await open()
  expect(form).toMatchObject({ typeCode: 5, birthDate: { text: '11/05/1990' }, city: { text: 'Cebu' } })
  expect([form.mobile.whole, form.email.whole, form.idNumber.whole]).toEqual([
    texts.mobile,
    texts.email,
    texts.idNumber,
  ])

  // The edit gives the form something to store on closing. The account has changed by then, so the
  // old player's data must not be written.
  form.city.text = 'Davao'
  await KxSharedPrefsUtil.remove('KYC')
  await enter()
  closeController(form)
  expect(KxSharedPrefsUtil.containsKey('KYC')).toBe(false)
})

test('a draft of corrections is restored, and deleted once it is submitted', async () => {
  fillIn()
  await form.submit()
  const decide = (outcome: string) =>
    HttpService.to.httpClient.post('/operator/identity', {
      data: { account: session.user.username, level: 1, outcome },
    })
  await decide('fails')
  await open()
  expect([form.levelOneBean.isOpen, form.city.text]).toEqual([true, 'Cebu'])
  // Nothing was edited since `fill`, so the content equals `_stored` and closing writes no draft.
  closeController(form)
  expect(KxSharedPrefsUtil.containsKey('KYC')).toBe(false)

  await open()
  form.city.text = 'Davao'
  closeController(form)
  await open()
  expect([form.city.text, form.lastName.text, form.idNumber.whole]).toEqual(['Davao', 'Reyes', 'P1234567'])
  expect(await form.submit()).toBe(true)
  expect(KxSharedPrefsUtil.containsKey('KYC')).toBe(false)
})

test('after a lost answer, the app asks whether the server has the data', async () => {
  const real = UserRepository.updateKYCLevel1
  const lost = NetworkErrorType.networkError.toException()
  const call = vi.spyOn(UserRepository, 'updateKYCLevel1')
  // The data reaches the server, but the answer is lost. Level 1 was open before and is closed
  // now, which is enough to count the submission as done.
  call.mockImplementationOnce(async (papers) => {
    await real(papers)
    throw lost
  })
  fillIn()
  expect([await form.submit(), form.levelOneBean.auditStatus]).toEqual([true, 0])

  // Level 1 is already submitted here, so its being closed proves nothing about a later attempt.
  // Each round changes one input and fails without reaching the server, then puts the old text
  // back, so that the next round differs in one input again.
  for (const [key, text] of Object.entries({ mobile: '9170000001', idNumber: 'P7', city: 'Davao' })) {
    const field = form[key as 'city']
    const before = field.text
    field.text = text
    call.mockRejectedValueOnce(new NotSuccessException(500, 'No'))
    expect([key, await form.submit(), form.canSubmit]).toEqual([key, false, true])
    field.text = before
  }
})

test('a result that was unknown is shown once the phone is online again', async () => {
  fillIn()
  vi.useFakeTimers()
  const lost = NetworkErrorType.networkError.toException()
  const hasLine = vi.spyOn(KxMonitorNetwor, 'isNetwork')
  let received: object
  vi.spyOn(UserRepository, 'updateKYCLevel1').mockImplementationOnce(async (papers) => {
    // Keeps the submitted data, so that the server's later answer can contain the same values.
    received = papers
    hasLine.mockResolvedValue(false)
    throw lost
  })
  // The question whether the data arrived fails too, so the outcome stays unknown for now.
  const level = vi.spyOn(UserRepository, 'getKYCINFOByLevel').mockRejectedValue(lost)
  const told = vi.spyOn(KxToastWidget, 'showSuccess')
  const submitted = form.submit()
  // `submit` isn't awaited before this, because it may wait for timers that move only when the
  // test advances them. It ends with `false` and no success message.
  await vi.advanceTimersByTimeAsync(10_000)
  expect([await submitted, told.mock.calls]).toEqual([false, []])

  hasLine.mockResolvedValue(true)
  // Now the level can be fetched and is under review. The late result marks the form as submitted
  // and shows the message that `submit` couldn't give.
  level.mockResolvedValue(new ResponseModel(200, { code: 0, data: { ...received!, auditStatus: 0 } }))
  await vi.advanceTimersByTimeAsync(60_000)
  vi.useRealTimers()
  expect([told.mock.calls, form.levelOneBean.auditStatus]).toEqual([[['auth_level1_updated']], 0])
  for (const spy of [hasLine, level, told]) spy.mockRestore()
})

test("a form that never loaded doesn't overwrite the draft", async () => {
  fillIn()
  closeController(form)
  const draft = KxSharedPrefsUtil.getString('KYC')
  // This form is never filled, so `_stored` is still `null` and closing it must leave the earlier
  // draft alone.
  form = new PersonForm()
  startController(form)
  closeController(form)
  expect(KxSharedPrefsUtil.getString('KYC')).toBe(draft)
})

test("a verified contact can't be changed, and an unchanged date is sent back as it was", async () => {
  const account = { areaCode: 'PH', mobileArea: '63', mobile: '9171234567', verifyMobile: 1 }
  // The phone number differs from the account's verified one, which wins. The birth date is in
  // another format, with the day first.
  const level = { auditStatus: 2, birthDate: '05-11-1990', mobile: '9180000000', typeCode: 9 }
  form.fill(KycAccountBean.fromJson(account), KycLevelBean.fromJson(level))
  expect(form).toMatchObject({ typeCode: 2, mobile: { text: '917***4567', isEnable: false } })
  fillIn()
  // `fillIn` has overwritten the number, so it is shown again. The typed date, 11/05/1990, is the
  // same day as the server's 05-11-1990, so the server's own text is sent.
  form.mobile.show('9171234567')
  await form.submit()
  expect(handedIn()).toMatchObject([{ birthDate: '05-11-1990', mobile: '9171234567' }])
})
