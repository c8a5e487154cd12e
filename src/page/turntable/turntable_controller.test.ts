/*
 * Tests the controller of the prize wheel against a simulated operator, including lost answers,
 * refusals and changes made on another phone. `arrange` sets the player's round at the operator,
 * and `open` starts a controller and waits for its first load. The tests then tap, spin or return,
 * and check the state, the dialogs and the requests in `sent`. Spies on the repository make chosen
 * calls fail or wait, while the others still go through. `wheel` and `page` are shared with the
 * cleanup, so a test that replaces them must assign the new ones to these variables.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { UserRepository } from '@/api/account/user_repository'
import { ReportEvent } from '@/api/report/report_event'
import { FreeSpinData } from '@/api/turntable/turntable_records'
import { TurntableRepository } from '@/api/turntable/turntable_repository'
import { KxToastWidget } from '@/common/toasts/kx_toast_widget'
import { closeController, returnController, startController } from '@/kernel/controller'
import { EventBusUtils } from '@/kernel/event_bus'
import { locator } from '@/kernel/locator'
import { type Layer, navigator } from '@/kernel/navigator'
import { KxSharedPrefsUtil } from '@/kernel/preferences'
import { HttpService } from '@/network/http_service'
import { NetworkErrorType, ResponseModel } from '@/network/response'
import { useOperator } from '@/network/test_operator'
import { session } from '@/session/session'
import { UserModel } from '@/session/user_model'
import { TurntableController } from './turntable_controller'

const sent = useOperator()
const sentTo = (name: string) => sent.filter(({ call }) => call.endsWith(`/${name}`)).length
/**
 * Taken before a spy replaces it, so that the guest test can still send the real request from
 * within its mock.
 */
const { firstRandom } = TurntableRepository
const arrange = (data: object) => HttpService.to.httpClient.post('/operator/turntable', { data })

const HOUR_AGO = Date.now() - 3_600_000

let wheel: TurntableController
let page: Layer

async function logIn() {
  const { data } = await UserRepository.userLogin({ account: 'demo', password: 'Demo1234', normal: 1 })
  session.user = UserModel.fromJson(data.data)
}

/**
 * `isLoading` also turns false when loading fails, so this works for a page that ends up with an
 * error message.
 */
async function open() {
  wheel = new TurntableController()
  startController(wheel)
  await vi.waitFor(() => expect(wheel.state.isLoading).toBe(false))
}

/** The props of all dialogs that were opened, in this order. */
const dialogs = () => vi.mocked(navigator.dialog).mock.calls.map(([, props]) => props)

beforeEach(async () => {
  // The name matters: `isOnTop` compares it with the top page, and without a match the controller
  // opens no dialogs of its own.
  page = navigator.to({ render: () => null }, {}, { name: '/turntable' }).layer
  // The promise never settles, as if the dialog stayed open. A test whose flow must go on after a
  // dialog sets its own answer.
  vi.spyOn(navigator, 'dialog').mockReturnValue(
    Object.assign(new Promise(() => {}), { layer: page }) as never,
  )
  vi.spyOn(KxToastWidget, 'showError').mockReturnValue()
  vi.spyOn(KxToastWidget, 'showPrompt').mockReturnValue()
  vi.spyOn(ReportEvent, 'submit').mockResolvedValue()
  await logIn()
  // Drops what was recorded up to the login, so that a test counts only its own requests.
  sent.length = 0
})
afterEach(() => {
  closeController(wheel)
  page.close()
  vi.clearAllMocks()
  vi.useRealTimers()
})

test('a cash-out whose answer got lost is shown as done, and two taps send only one', async () => {
  await arrange({ amount: '100.00', times: 3, cashOutFrom: 0 })
  await open()
  const { receiveBonus } = TurntableRepository
  // The real request goes through before the error is thrown: the operator has paid, but the
  // controller sees only a network error.
  vi.spyOn(TurntableRepository, 'receiveBonus').mockImplementationOnce(async (...reward) => {
    await receiveBonus(...reward)
    throw NetworkErrorType.networkError.toException()
  })
  // Both taps happen before the first has an answer, so the second must be ignored while the first
  // is still sending.
  await Promise.all([wheel.cashOut.tap(), wheel.cashOut.tap()])
  expect(sentTo('receiveBonus')).toBe(1)
  expect(dialogs()).toEqual([{ currency: 'PHP', amount: expect.stringMatching(/^\d{4}\.\d\d$/) }])
  expect(KxToastWidget.showError).not.toHaveBeenCalled()
})

test('a player who leaves the wheel during a cash-out and returns finds the next round there', async () => {
  await arrange({ amount: '100.00', times: 3, cashOutFrom: 0 })
  await open()
  const { receiveBonus } = TurntableRepository
  let release: (() => void) | undefined
  // Holds the request back before it reaches the operator, so the new page still loads the round
  // with its target reached.
  vi.spyOn(TurntableRepository, 'receiveBonus').mockImplementationOnce(async (...reward) => {
    await new Promise<void>((done) => (release = done))
    return receiveBonus(...reward)
  })
  const paid = wheel.cashOut.tap()
  // The page may close only once the cash-out is under way; `release` is set at that moment.
  await vi.waitFor(() => expect(release).toBeDefined())
  page.close()
  closeController(wheel)
  page = navigator.to({ render: () => null }, {}, { name: '/turntable' }).layer
  // Unlike in `open`, the new controller is registered under its name and bound to the new page,
  // so it can be looked up from elsewhere. `release` at the end undoes this.
  wheel = locator.put('TurntableController', () => new TurntableController(), '', page)
  await vi.waitFor(() => expect(wheel.state.turntableInfo.isReached).toBe(true))
  // Answers the next dialog, because the promise from `beforeEach` would keep any code that awaits
  // it from going on.
  vi.mocked(navigator.dialog).mockResolvedValueOnce(true)
  release!()
  await paid
  await vi.waitFor(() => expect(wheel.state.turntableInfo.isReached).toBe(false))
  locator.release(page)
})

test('a refused cash-out says when it is possible again, or why it is not', async () => {
  const end = Date.now() + 90_000
  await arrange({ amount: '100.00', times: 3, cashOutFrom: end })
  await open()
  await wheel.cashOut.tap()
  expect(dialogs()).toMatchObject([{ title: 'freeSpin_multiple_exceed', contentProps: { end } }])

  // The refusal arrives as a normal answer with an error code. It isn't thrown, unlike the lost
  // answers in other tests.
  const refusal = new ResponseModel(200, { code: 500, message: 'The wheel is closed' })
  vi.spyOn(TurntableRepository, 'receiveBonus').mockResolvedValueOnce(refusal)
  await wheel.cashOut.tap()
  expect(KxToastWidget.showError).toHaveBeenCalledWith('The wheel is closed')
  // Still one dialog, the one from the first refusal, and the button is free for another tap.
  expect([dialogs().length, wheel.cashOut.isSending]).toEqual([1, false])
})

test('a win is added when its coins have arrived; a failed spin adds nothing', async () => {
  await arrange({ amount: '0.70', times: 1, spins: 2 })
  await open()
  const { lottery, state } = wheel
  await Promise.all([lottery.freeSpinLottery(), lottery.freeSpinLottery()])
  // Two calls send one request and use one of the two spins.
  expect([sentTo('freeSpinLottery'), state.turntableInfo.spinCount, state.isSpinning]).toEqual([1, 1, true])
  // Replaces whatever the operator has drawn with a known win, so that the amounts below can be
  // compared.
  state.freeSpinData = new FreeSpinData({ type: 1, amount: '0.10' })
  lottery.initTurntableWinningData()
  expect([state.turntableInfo.myAmount, state.isSpinning]).toEqual(['0.70', false])
  // The player has also won something on another phone.
  await arrange({ amount: '3.80' })
  // Adding the win on the phone alone would give 0.70 + 0.10 = 0.80. The 3.80 shows that the
  // amount was loaded again after the coins had arrived.
  await lottery.turntableAllAnimationComplete()
  expect(state.turntableInfo.myAmount).toBe('3.80')

  await arrange({ spins: 0 })
  const refusal = new ResponseModel(200, { code: 10140014, message: 'There is no spin left' })
  vi.spyOn(TurntableRepository, 'freeSpinLottery').mockResolvedValueOnce(refusal)
  await lottery.freeSpinLottery()
  expect(KxToastWidget.showPrompt).toHaveBeenCalledWith('freeSpin_Error')
  expect([state.coinAmount, state.isSpinning]).toEqual(['', false])
  await vi.waitFor(() => expect(state.turntableInfo.spinCount).toBe(0))
})

// Each row holds a name, what the operator knows after the lost spin, and the type, amount and
// level expected. Without a record, the win follows from the difference: 6.80 - 0.70 = 6.10. One
// spin was there before, so if one is still left, the spin has won another. A record from an hour
// ago is older than this spin and must not be taken for its result.
test.each([
  ['money', { spins: 0, wins: [{ type: 1, amount: '6.10', time: Date.now() + 30_000 }] }, [1, '6.10', 5]],
  ['money whose record comes late', { spins: 0, amount: '6.80' }, [1, '6.10', 5]],
  [
    'nothing, after a win of an hour ago',
    { spins: 0, wins: [{ type: 1, amount: '6.10', time: HOUR_AGO }] },
    [3, '0', 2],
  ],
  ['another spin', { spins: 1 }, [5, '1', 4]],
  ['nothing', { spins: 0 }, [3, '0', 2]],
])('a spin whose answer got lost stops where it has won: %s', async (_, won, drawn) => {
  await arrange({ amount: '0.70', times: 1, spins: 1, wins: [] })
  await open()
  // Sets the outcome at the operator during the call and then fails, so the controller has to work
  // out the result from the reloaded data.
  vi.spyOn(TurntableRepository, 'freeSpinLottery').mockImplementationOnce(async () => {
    await arrange({ times: 2, ...won })
    // Reloads the records before the result is looked for, as the page does when the phone is online again.
    await wheel.queryLotteryRecords()
    throw NetworkErrorType.networkError.toException()
  })
  await wheel.lottery.freeSpinLottery()
  const { type, amount, level } = wheel.state.freeSpinData
  expect([wheel.state.isSpinning, type, amount, level]).toEqual([true, ...drawn])
})

test('a spin that a friend has brought can be used at the next tap', async () => {
  await arrange({ amount: '0.70', times: 1, spins: 1 })
  await open()
  const { lottery, state } = wheel
  // Moves the clock on: the operator takes an equal spin within a second for a repeated request.
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + 60_000 })
  await arrange({ times: 2, spins: 0 })
  await wheel.refresh()

  // The wheel isn't refreshed after this, so its own count is still 0. The tap must not rely on
  // that count.
  await arrange({ spins: 1 })
  await lottery.freeSpinLottery()
  expect([state.isSpinning, state.turntableInfo.times]).toEqual([true, 3])
})

test('a player who has left the wheel reads the result of his spin', async () => {
  vi.spyOn(KxToastWidget, 'showSuccess').mockReturnValue()
  await arrange({ amount: '0.70', times: 1, spins: 1 })
  await open()
  // Not awaited yet, because the page has to close while the spin is running.
  const spin = wheel.lottery.draw()
  page.close()
  closeController(wheel)
  expect(await spin).toBe(false)
  expect(KxToastWidget.showSuccess).toHaveBeenCalledOnce()
})

test('the end of a round is shown once, and the next round loads however the message is closed', async () => {
  await arrange({ amount: '80.00', times: 4, end: Date.now() + 60_000 })
  await open()
  const { taskPushId } = wheel.state.turntableInfo
  // `undefined` stands for a dialog that was closed without a choice. `showRoundEnd` ignores the
  // answer and loads the next round anyway.
  vi.mocked(navigator.dialog).mockResolvedValue(undefined)
  // The round ends after 60 seconds, so 90 seconds later it is over. Only `Date` is faked; real
  // timers keep running, which `vi.waitFor` needs.
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + 90_000 })
  const { freeSpinShowInfo } = TurntableRepository
  const lost = NetworkErrorType.networkError.toException()
  vi.spyOn(TurntableRepository, 'freeSpinShowInfo').mockRejectedValueOnce(lost)
  // The first return shows the message and then fails to load. The second finds `errorMessage`
  // set, so it skips the message and only reloads.
  returnController(wheel)
  await vi.waitFor(() => expect(wheel.state.errorMessage).not.toBe(''))
  vi.mocked(TurntableRepository.freeSpinShowInfo).mockImplementation(freeSpinShowInfo)
  returnController(wheel)
  await vi.waitFor(() => expect(wheel.state.turntableInfo.taskPushId).toBe(Number(taskPushId) + 1))
  const ends = dialogs().filter((props) => (props as { title?: string }).title === 'spins_tip_type_1_title')
  expect(ends).toHaveLength(1)
})

test('a tap on the wheel of an old round says that a new one has begun', async () => {
  await arrange({ round: 50, amount: '100.00', times: 4, spins: 0 })
  await open()
  // This phone doesn't know yet that the player has made a deposit, so the tap below reloads the wheel.
  wheel.state.turntableInfo.firstRecharge = false
  await arrange({ round: 51, amount: '10.00', times: 1 })
  // Each of the two taps meets a round newer than the one on the page: first 51 instead of 50,
  // then 52 instead of 51.
  await wheel.cashOut.tap()
  await arrange({ round: 52 })
  await wheel.lottery.freeSpinLottery()
  expect(dialogs()).toMatchObject(Array(2).fill({ title: 'spins_tip_type_1_title' }))
})

test('a first amount that was picked on another phone costs no spin', async () => {
  await arrange({ amount: '0.00', times: 0, spins: 2 })
  await open()
  const wins = [{ type: 1, amount: '82.40', time: Date.now() }]
  await arrange({ amount: '82.40', times: 1, spins: 1, wins })
  // `false` means that nothing was picked here: the round already had its first amount.
  expect(await wheel.luckyBonus.choose()).toBe(false)
  expect(sentTo('freeSpinLottery')).toBe(0)
  expect(wheel.state.turntableInfo).toMatchObject({ myAmount: '82.40', spinCount: 1 })
  await vi.waitFor(() => expect(wheel.state.lists.lotteryRecords.answer?.records).toHaveLength(1))
})

test.each([
  ['comes through', '82.40'],
  ['loses its answer', '82.40'],
  ['never arrives', '82.40'],
  ['is refused', '0.00'],
])('a guest keeps his first amount after the login if the request %s: %s', async (call, amount) => {
  await arrange({ amount: '0.00', times: 0, spins: 2, round: 0 })
  vi.spyOn(TurntableRepository, 'firstRandom').mockImplementationOnce(async (...pick) => {
    if (call === 'is refused') return false
    // For a request that never arrives, `firstRandom` isn't called at all. The controller gets the
    // same error as for a lost answer, so it can't tell the two apart.
    const isKept = call !== 'never arrives' && (await firstRandom(...pick))
    if (call === 'comes through') return isKept
    throw NetworkErrorType.networkError.toException()
  })
  const player = session.user
  session.user = new UserModel()
  await open()
  const { luckyBonus, state } = wheel
  expect(state).toMatchObject({ luckyBonusAmount: '82.40', luckyBonusOptions: ['80.75', '78.28', '75.80'] })
  expect(dialogs()).toHaveLength(1)
  await luckyBonus.choose()
  // Reloading as a guest must not wipe out the amount that was just picked.
  await wheel.freeSpinShowInfo()
  expect(state.turntableInfo).toMatchObject({ myAmount: '82.40', bonusAmount: '0.00' })

  session.user = player
  // The login handler replaces the whole state, so the amount has to survive outside it. The
  // stored `firstRandomAmount` is emptied once the request is settled, even if it was refused.
  EventBusUtils.fire('login', {})
  await vi.waitFor(() => expect(KxSharedPrefsUtil.getString('firstRandomAmount')).toBe(''))
  await vi.waitFor(() => expect(state.isLoading).toBe(false))
  expect([state.turntableInfo.myAmount, sentTo('freeSpinLottery')]).toEqual([amount, 0])
  // If the server has refused the amount, the player must pick a box again.
  expect(luckyBonus.isWaiting).toBe(amount === '0.00')
})

test('a page that has failed says why, and reloads when the player returns', async () => {
  const refusal = new ResponseModel(200, { code: 500, message: 'The wheel is closed' })
  // Only the first load is refused, so the reload on return gets the real round.
  vi.spyOn(TurntableRepository, 'freeSpinShowInfo').mockResolvedValueOnce(refusal)
  await open()
  expect(wheel.state.errorMessage).toBe('The wheel is closed')
  // `onReturn` sees the error message and reloads with `isShowReloadUI`, which clears the message
  // first.
  returnController(wheel)
  await vi.waitFor(() => expect(wheel.state.turntableInfo.hasTask).toBe(true))
  expect(wheel.state.errorMessage).toBe('')
})
