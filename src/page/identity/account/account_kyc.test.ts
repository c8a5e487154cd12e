/*
 * Takes the older identity form through filling in, submitting, review and drafts. Every test
 * registers its own player first, then works on the controller's `person` and `pictures` and
 * checks the requests recorded in `sent`. The controller has to be idle before a test types, and
 * closing it is what saves a draft.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { UserRepository } from '@/api/account/user_repository'
import { KxToastWidget } from '@/common/toasts/kx_toast_widget'
import { ViewState } from '@/common/status/view_state'
import { closeController, startController } from '@/kernel/controller'
import { EventBusUtils } from '@/kernel/event_bus'
import { KxSharedPrefsUtil } from '@/kernel/preferences'
import { HttpService } from '@/network/http_service'
import { useOperator } from '@/network/test_operator'
import { session } from '@/session/session'
import { UserModel } from '@/session/user_model'
import { AccountKycController } from './account_kyc_controller'

const sent = useOperator()
const toast = vi.spyOn(KxToastWidget, 'showCustomToast').mockReturnValue()
let kyc: AccountKycController

async function open() {
  startController((kyc = new AccountKycController()))
  await vi.waitFor(() => expect(kyc.viewState).toBe(ViewState.idle))
}
/**
 * Dates are typed month first. The birth date 11/05/1990 is therefore submitted as 05-11-1990, and
 * the start of validity, 01/31/2020, as 2020-01-31. The e-mail address isn't among these texts, so
 * tests that submit the form set it themselves.
 */
const texts = {
  firstName: 'Ana María',
  lastName: 'Reyes',
  birthDate: '11/05/1990',
  city: 'Cebu',
  postalCode: '6000',
  residentialAddress: '7 Rizal Street',
  idNumber: 'P1234567',
  idValidTimeStart: '01/31/2020',
  idValidTimeEnd: '01/01/2099',
}
function fillIn(entries: Partial<typeof texts> = texts) {
  for (const [key, text] of Object.entries(entries)) kyc.person[key as keyof typeof texts].text = text
}
const handedIn = () =>
  sent.filter(({ call }) => call.endsWith('/addKYC1')).map(({ body }) => JSON.parse(body) as object)

/**
 * Raised before each registration, so that no two tests share an account: the first one uses
 * 9180000001.
 */
let mobile = 9180000000
beforeEach(async () => {
  const phone = { mobile: String(++mobile), mobileArea: '63', areaCode: 'PH' }
  await UserRepository.sendSmsCodeFromAllCase(phone)
  const { data: code } = await HttpService.to.httpClient.get(`/operator/codes?account=${mobile}`)
  const form = { ...phone, code: code.data as string, username: `ana${mobile % 1000}`, password: 'Secret12' }
  session.user = UserModel.fromJson((await UserRepository.userRegister(form)).data.data)
  // Cleared between registering and opening: the requests of the registration don't count, but the
  // first load of the levels does.
  sent.length = 0
  toast.mockClear()
  await open()
})
afterEach(() => closeController(kyc))

test('an incomplete form marks missing fields first, then dates in the wrong order', async () => {
  const { person } = kyc
  const wrong = () => Object.entries(person).flatMap(([key, field]) => (field?.error ? [key] : []))
  fillIn({ firstName: 'Ana' })
  // The entries are evaluated from left to right, so `wrong()` sees the marks that submitting has
  // left. Only the first missing field is marked, although more are empty.
  expect([person.canSubmit, await kyc.submitPerson(), wrong()]).toEqual([true, false, ['lastName']])
  // Takes back the mark by hand, so that the next check lists only what the second attempt has
  // marked.
  person.lastName.error = false
  // Both dates become 01/31/2020. The start must lie before the end, so equal days are refused
  // too, and both inputs are marked.
  fillIn({ ...texts, idValidTimeEnd: texts.idValidTimeStart })
  person.email.text = 'ana@mail.com'
  expect([await kyc.submitPerson(), wrong()]).toEqual([false, ['idValidTimeStart', 'idValidTimeEnd']])
  expect(handedIn()).toEqual([])
})

test("the account's phone number is masked, but submitted in full", async () => {
  const { person } = kyc
  expect(person.mobile).toMatchObject({ text: expect.stringMatching(/^91\*{3}\d\d$/), isEnable: false })
  fillIn()
  person.email.text = `ana${mobile}@mail.com`
  expect(await kyc.submitPerson()).toBe(true)
  const form = {
    mobile: String(mobile),
    birthDate: '05-11-1990',
    idValidTimeStart: '2020-01-31',
    typeCode: 1,
  }
  expect(handedIn()).toMatchObject([form])
  // Once submitted, the data is locked until something changes, and the type of document can't be
  // chosen any more.
  expect([kyc.personStatus, person.canSubmit, kyc.canChooseDocument]).toEqual([0, false, false])

  // Level 2 is loaded with the page, and again after the submission.
  const loads = () => sent.filter(({ call }) => call.endsWith('/getKYC?level=2'))
  await vi.waitFor(() => expect(loads()).toHaveLength(2))

  // One changed input unlocks the form, and the whole form is sent again, not just the new city.
  person.city.text = 'Davao'
  expect([person.canSubmit, await kyc.submitPerson()]).toEqual([true, true])
  expect(handedIn()[1]).toMatchObject({ ...form, city: 'Davao' })
})

test('a refusal of level 1 stays collapsed, so that level 2 below it does not move', async () => {
  fillIn()
  kyc.person.email.text = `ana${mobile}@mail.com`
  await kyc.submitPerson()
  const refusal = { account: String(mobile), level: 1, outcome: 'fails' }
  await HttpService.to.httpClient.post('/operator/identity', { data: refusal })
  EventBusUtils.fire('identityReviewed')
  // Taken before the review arrives: the new status has to be written into this same bean, or the
  // wait below would never end.
  const { levelOneBean } = kyc.person
  await vi.waitFor(() => expect(levelOneBean.auditStatus).toBe(2))
  expect([levelOneBean.isExpand, kyc.pictures.levelTwoBean.isExpand]).toEqual([false, true])
})

test('drafts of both levels are restored, for this player only', async () => {
  fillIn()
  kyc.person.typeCode = 4
  kyc.pictures.frontProof.url = 'https://papers/1'
  closeController(kyc)
  const key = `kyc_${session.user.id}`
  // The draft splits the birth date 11/05/1990 into day 05, month 11 and year 1990. Reopening must
  // put it together again in the typed order.
  expect(JSON.parse(KxSharedPrefsUtil.getString(key)!)).toMatchObject({
    ...{ day: '05', month: '11', year: '1990', startTime: '2020-01-31', idtypeCode: 4 },
    ...{ phone: String(mobile), frontUrl: 'https://papers/1' },
  })
  await open()
  for (const [name, text] of Object.entries(texts))
    expect([name, kyc.person[name as keyof typeof texts].text]).toEqual([name, text])
  expect([kyc.person.typeCode, kyc.pictures.frontProof.url]).toEqual([4, 'https://papers/1'])

  // Removes the draft that the first closing left, so that the key could only come back through
  // the second closing. By then the session belongs to nobody, and nothing may be saved for the
  // former player.
  await KxSharedPrefsUtil.remove(key)
  kyc.person.city.text = 'Davao'
  session.user = new UserModel()
  closeController(kyc)
  expect(KxSharedPrefsUtil.containsKey(key)).toBe(false)
})

test('pictures can be submitted only with both sides, and after level 1', async () => {
  const { frontProof, backProof } = kyc.pictures
  frontProof.url = 'https://papers/1'
  // One picture is enough to enable the button. Submitting then returns `false` and sets
  // `asksForPictures`, which is read last for that reason.
  expect([kyc.canSubmitPictures, await kyc.submitPictures(), kyc.asksForPictures]).toEqual([
    true,
    false,
    true,
  ])
  // With both sides there, the missing level 1 is what stops the submission, with a warning and
  // without a request.
  backProof.url = 'https://papers/2'
  expect([await kyc.submitPictures(), kyc.asksForPictures]).toEqual([false, false])
  expect(toast.mock.lastCall![0]).toBe('auth_validation_first')
  expect(sent.filter(({ call }) => call.endsWith('/addKYC2'))).toEqual([])
})
