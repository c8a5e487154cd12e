/*
 * Tests the bonus centre, from loading its tasks to claiming rewards and redeeming codes, against
 * the operator from `useOperator()`. Tests change the operator's data through `operator()` and
 * load the tasks again where the app should notice. One controller and one player serve all tests;
 * before each, the recorded calls and requests are emptied. Pages and dialogs don't really open,
 * so the tests read from the mocks what would have been shown.
 */
import { beforeAll, beforeEach, expect, test, vi } from 'vitest'
import { UserRepository } from '@/api/account/user_repository'
import { BonusTaskBean } from '@/api/bonus/bonus_beans'
import { BonusRepository } from '@/api/bonus/bonus_repository'
import { TaskType } from '@/api/bonus/task_rules'
import { ReportEvent } from '@/api/report/report_event'
import { monthDay } from '@/common/dates/date_texts'
import { ViewState } from '@/common/status/view_state'
import { KxToastWidget } from '@/common/toasts/kx_toast_widget'
import { locator } from '@/kernel/locator'
import { navigator } from '@/kernel/navigator'
import { HttpService } from '@/network/http_service'
import { NetworkErrorType, NotSuccessException, ResponseModel } from '@/network/response'
import { useOperator } from '@/network/test_operator'
import { session } from '@/session/session'
import { UserModel } from '@/session/user_model'
import { BonusCenterController } from './bonus_center_controller'
import { CashbackDetails } from './cashback/cashback_details'
import { RedeemCode } from './redeem/redeem_code'
import { act } from './tasks/task_actions'
import { cardOf } from './tasks/task_card'

const sent = useOperator()
const sentTo = (name: string) => sent.filter(({ call }) => call.endsWith(`/${name}`)).length
/**
 * Changes the operator's own data, as opposed to the requests that the app makes.
 */
const operator = (path: string, data: object) => HttpService.to.httpClient.post(`/operator/${path}`, { data })

const opened = vi.spyOn(navigator, 'toNamed').mockReturnValue(undefined as never)
/**
 * The promise never resolves, so for the calling code the dialog stays open. `layer` is there for
 * code that closes it.
 */
const dialog = vi
  .spyOn(navigator, 'dialog')
  .mockReturnValue(Object.assign(new Promise(() => {}), { layer: { close() {} } }) as never)
const refused = vi.spyOn(KxToastWidget, 'showError').mockReturnValue()
vi.spyOn(ReportEvent, 'submit').mockResolvedValue()

let bonus: BonusCenterController
const taskOf = (kind: TaskType): BonusTaskBean => bonus.taskList.find(({ taskType }) => taskType === kind)!
/**
 * The props of the dialogs so far, oldest first.
 */
const shown = () => dialog.mock.calls.map(([, props]) => props)

beforeAll(async () => {
  const { data } = await UserRepository.userLogin({ account: 'demo', password: 'Demo1234', normal: 1 })
  session.user = UserModel.fromJson(data.data)
  bonus = locator.put('BonusCenterController', () => new BonusCenterController())
})
beforeEach(async () => {
  // Clears the recorded calls but keeps the mocked behaviour set up above.
  vi.clearAllMocks()
  // Emptied in place, because the operator goes on adding to this same array.
  sent.length = 0
  await bonus.requqestTaskList()
})

test('card, details and record of a cashback name the same day, wherever the phone is', async () => {
  // This zone is ten hours behind UTC, so a day worked out from the phone's clock or zone would
  // often be the wrong one.
  vi.stubEnv('TZ', 'Pacific/Honolulu')
  const task = taskOf(TaskType.cashback)
  const { title, explain } = cardOf(task)
  explain!()
  const { day } = (shown()[0] as { contentProps: { day: string } }).contentProps
  const details = await BonusRepository.getCashBackDetailList(day)
  const sum = details.reduce((all, { cashBack }) => all + Number(cashBack), 0)
  expect(title).toBe(`${monthDay(day)} Cashback`)
  // The amounts are added as floating-point numbers, so the sum may be off by a tiny fraction.
  expect(sum).toBeCloseTo(task.config!.bonus!)

  // The claim creates the record that is then read as the first of the list.
  await act(task)
  const [record] = await BonusRepository.getBonusList({ current: 1, size: 20 })
  expect(record!.getShowTaskName()).toBe(title)
  vi.unstubAllEnvs()
})

// An answer without data counts as empty, not as a failure. A refusal keeps the server's own text.
test.each([
  [{ code: 0 }, ViewState.empty, ''],
  [{ code: 500, message: 'Try again tomorrow' }, ViewState.error, 'Try again tomorrow'],
])(
  'the answer %j to a question about cashbacks shows state %i and the text "%s"',
  async (answer, ...shown) => {
    // Applies to the next request only; later ones reach the operator again.
    vi.spyOn(HttpService.to.httpClient, 'request').mockResolvedValueOnce(new ResponseModel(200, answer))
    const details = new CashbackDetails('2025-03-31')
    await details.load()
    expect([details.viewState, details.refusal]).toEqual(shown)
  },
)

test.each([
  [TaskType.vip, '/vip_page'],
  [TaskType.bindEmail, '/accountverify'],
  [TaskType.singleDeposit, '/wallet'],
])('a task of kind %i leads to where it is done: %s', async (taskType, place) => {
  await act(BonusTaskBean.fromJson({ taskType, status: 2 }))
  expect(opened.mock.calls.map(([name]) => name)).toEqual([place])
})

test('the player can cash out from the prize wheel once he has reached the target', async () => {
  // At 99.00 the target isn't reached, so the task opens the wheel. At 100.00, below, it is
  // claimed.
  await operator('turntable', { amount: '99.00', times: 3, cashOutFrom: 0 })
  await act(taskOf(TaskType.freeSpin))
  expect(opened).toHaveBeenCalledExactlyOnceWith('/turntable')

  await operator('turntable', { amount: '100.00' })
  await bonus.requqestTaskList()
  const won = taskOf(TaskType.freeSpin)
  // Two taps in a row: the claim may be sent only once and show one dialog.
  await Promise.all([act(won), act(won)])
  expect([sentTo('receiveBonus'), shown()]).toEqual([1, [{ currency: 'PHP', amount: expect.any(String) }]])
  expect(bonus.taskList).not.toContain(won)

  // Reaches the target a second time. This claim has to end in the dialog that names the limit.
  await operator('turntable', { amount: '100.00' })
  await bonus.requqestTaskList()
  await act(taskOf(TaskType.freeSpin))
  expect(shown().at(-1)).toMatchObject({ title: 'freeSpin_multiple_exceed' })
})

test('a claim that is a cent short leads to the wheel, and one from the last round says that it is over', async () => {
  await operator('turntable', { amount: '100.00', times: 3, cashOutFrom: 0 })
  await bonus.requqestTaskList()
  const won = taskOf(TaskType.freeSpin)
  // `won` was loaded at 100.00 and is now out of date. The claim has to go by the server's 99.99
  // and lead to the wheel.
  await operator('turntable', { amount: '99.99' })
  await act(won)
  expect([opened.mock.calls, shown()]).toEqual([[['/turntable']], []])

  await operator('turntable', { amount: '0.00', times: 0 })
  // Not awaited, because the mocked dialog never closes and `act()` may wait for it.
  void act(won)
  await vi.waitFor(() => expect(shown()).toMatchObject([{ title: 'spins_tip_type_1_title' }]))
  // The one call is from the claim before; a round that is over mustn't open the wheel.
  expect(opened).toHaveBeenCalledOnce()
})

test('offers that arrive together are claimed separately', async () => {
  const offers = ['L1', 'L2'].map((rewardDetailId) => ({ rewardDetailId, freeBonus: 5, currency: 'PHP' }))
  const receive = vi.spyOn(BonusRepository, 'receiveBonus')
  // Both offers are on show before either is claimed, so each dialog has to remember its own id.
  for (const offer of offers) bonus.showLuckCompensation(offer)
  for (const props of shown()) (props as { onClaim(): void }).onClaim()
  await vi.waitFor(() => expect(receive.mock.calls.map(([ids]) => ids)).toEqual([['L1'], ['L2']]))
  // An offer without `freeBonus` is an error and shows no dialog.
  expect(() => bonus.showLuckCompensation({ rewardDetailId: 'L3' })).toThrow('without a bonus')
})

test('rewards that were claimed on another phone disappear from the list', async () => {
  await operator('luck_compensation', {})
  // Loads the tasks again: requests of the test above may still be pending, and only the newest answer is used.
  void bonus.requqestTaskList()
  await vi.waitFor(() => expect(taskOf(TaskType.lossRescue).rewardDetailIdList).toHaveLength(1))
  const [rescue, email] = [TaskType.lossRescue, TaskType.bindEmail].map(taskOf)
  const rewardIds = [rescue, email].flatMap((task) => task!.rewardDetailIdList!)
  // Claims past the controller, as another phone would. The list here still contains both rewards.
  for (const id of rewardIds) await BonusRepository.receiveBonus([id], String(session.user.id))

  const rewardEndTimeLong = Date.now() + 60_000
  // The offer has the same id as the reward in the list, and by its end time it is still open.
  bonus.showLuckCompensation({ rewardDetailId: rewardIds[0], freeBonus: 5, rewardEndTimeLong })
  const [{ onClaim }] = shown() as [{ onClaim(): void }]
  onClaim()
  await act(email!)
  const told = () => refused.mock.calls.filter(([text]) => text === 'This bonus has been claimed already')
  // One refusal comes from the offer and one from the task.
  await vi.waitFor(() => expect(told()).toHaveLength(2))
  await vi.waitFor(() => expect(rewardIds.map((id) => bonus.isClaimable(id))).toEqual([false, false]))
  // Once the server no longer lists the reward, the refused offer isn't shown again.
  expect(shown()).toHaveLength(1)
})

test('a refused offer is shown again if the server can’t say whether it is still open', async () => {
  vi.spyOn(BonusRepository, 'receiveBonus').mockRejectedValueOnce(new NotSuccessException(500, 'busy'))
  const list = vi.spyOn(BonusRepository, 'activityTaskList')
  // Without the list, the app can't find out whether the offer is gone, so it has to show it a
  // second time.
  list.mockRejectedValue(new NotSuccessException(500, 'busy'))
  bonus.showLuckCompensation({ rewardDetailId: 'L9', freeBonus: 5, rewardEndTimeLong: Date.now() + 60_000 })
  const [{ onClaim }] = shown() as [{ onClaim(): void }]
  onClaim()
  await vi.waitFor(() => expect(shown()).toHaveLength(2), 5000)
  // The tasks are loaded through this method before each test, so the refusal mustn't outlast this
  // one.
  list.mockRestore()
})

test('a code whose answer got lost has been redeemed all the same; another one has not', async () => {
  // Kept before the spy replaces it, since the mock below calls the real method.
  const { redeemCode } = BonusRepository
  const lost = NetworkErrorType.networkError.toException()
  const code = new RedeemCode()
  code.field.text = 'KELVO50'
  vi.spyOn(BonusRepository, 'redeemCode').mockImplementationOnce(async (text) => {
    // The server redeems the code first, and only then does the answer get lost.
    await redeemCode(text)
    throw lost
  })
  await Promise.all([code.submit(), code.submit()])
  // Two submissions send one request, and the emptied input shows that the code counts as
  // redeemed.
  expect([sentTo('redeemCode'), code.field.text]).toEqual([1, ''])
  expect(shown()).toEqual([{ currency: 'PHP', freeBonus: expect.any(String) }])

  code.field.text = 'SUMMER26'
  await code.submit()
  // An expired code stays in the input, and no further dialog appears: the one counted is from the
  // first code.
  expect([shown().length, code.field.text]).toEqual([1, 'SUMMER26'])
  expect(refused).toHaveBeenCalledWith('This code has expired')
})

test('a single seen card is reported with its id as a text, all cards with numbers', async () => {
  // Collected before anything is reported as seen, since that may change `isNew`.
  const fresh = bonus.taskList.filter(({ isNew }) => isNew)
  const [first] = fresh
  bonus.viewAllNewItemsTask()
  bonus.viewActivityTask(first!)
  await vi.waitFor(() => expect(sentTo('viewActivityTask')).toBe(2))
  const told = sent
    .filter(({ call }) => call.endsWith('/viewActivityTask'))
    .map(({ body }) => JSON.parse(body).idList)
  // `toEqual` tells the number 7 from the text '7', so the type of the ids is checked, too.
  expect(told).toEqual([fresh.map(({ id }) => id), [String(first!.id)]])
})
