/*
 * Drives the wallet's deposit tab through its real controllers, from choosing a payment method to
 * the page that opens once an order is sent. One WalletPages object and one login serve the whole
 * run, while `beforeEach` closes and reopens the pages and chooses GCash again. Requests are
 * logged in `sent`, from which `orders` picks the recharge calls. Where a test needs a lost,
 * refused or late answer, it mocks a method of WalletRepository. Deposits of earlier tests can
 * still be on record, which is why some tests use an amount of their own or wait before they
 * order.
 */
import { afterAll, beforeAll, beforeEach, expect, test, vi } from 'vitest'
import { UserRepository } from '@/api/account/user_repository'
import { ReportEvent } from '@/api/report/report_event'
import { WalletInfoBean } from '@/api/wallet/wallet_info_bean'
import { WalletDepositsEntity } from '@/api/wallet/wallet_records_entity'
import { WalletRepository } from '@/api/wallet/wallet_repository'
import { KxMonitorNetwor } from '@/platform/kx_monitor_networ'
import { KxToastWidget } from '@/common/toasts/kx_toast_widget'
import { locator } from '@/kernel/locator'
import { type Layer, navigator } from '@/kernel/navigator'
import { NetworkErrorType, NotSuccessException } from '@/network/response'
import { useOperator } from '@/network/test_operator'
import { session } from '@/session/session'
import { UserModel } from '@/session/user_model'
import { ButtonType, CurrentPageEnum } from '../current_page'
import { WalletController } from '../wallet_controller'
import { WalletPages } from '../wallet_pages'

const sent = useOperator()
const orders = () =>
  sent.flatMap(({ call, body }) => (call.endsWith('/pay/recharge') ? [JSON.parse(body)] : []))

let pages: WalletPages
/**
 * Read through a function each time, since the state object is replaced when the currency changes.
 * A reference kept across `selectCurrency` would show the old form.
 */
const fiat = () => pages.deposit.state.fiat
const crypto = () => pages.deposit.state.crypto
const submit = () => pages.deposit.submission.goRechargeToDepositFiat()
const opened = vi.spyOn(navigator, 'to')
const error = vi.spyOn(KxToastWidget, 'showError')
const prompt = vi.spyOn(KxToastWidget, 'showPrompt')

beforeAll(async () => {
  vi.spyOn(console, 'debug').mockReturnValue()
  vi.spyOn(ReportEvent, 'submit').mockResolvedValue()
  vi.spyOn(KxMonitorNetwor, 'isNetwork').mockResolvedValue(true)
  const { data } = await UserRepository.userLogin({ account: 'demo', password: 'Demo1234', normal: 1 })
  session.user = UserModel.fromJson(data.data)
  const wallet = locator.put('WalletController', () => new WalletController())
  Object.assign(wallet.state, { selectedCurrency: 'php', selectedCurrencyType: 2 })
  pages = locator.put('WalletPages', () => new WalletPages())
})
afterAll(async () => {
  pages.close()
  // Leaves time for work that closing has set off. The amount field, for one, looks up WalletPages
  // through the locator, so the locator is emptied last.
  await new Promise((done) => setTimeout(done, 100))
  locator.clear()
})
beforeEach(async () => {
  for (const spy of [error, prompt]) spy.mockReset()
  // The promise stays pending, as if the opened page were never closed, so nothing that waits for
  // its result goes on.
  opened.mockReset().mockReturnValue(new Promise(() => {}) as never)
  pages.close()
  // The old state has to be gone before reopening. Otherwise `choose` could find the previous
  // methods still ready and pick from a list that is about to be replaced.
  await vi.waitFor(() => expect(fiat().method).toBeUndefined())
  pages.open()
  await choose('GCash')
  // Tests order without a bonus by default; the one that checks `taskPushId` turns this off again.
  pages.deposit.bonus.setWithoutBonus(true)
  // Empties the array in place, because `sent` is a constant that `orders` reads. Requests made
  // while the tab was loading are thereby not counted.
  sent.length = 0
})

/** Picks a payment method, and waits until its form has loaded. */
async function choose(name: string, channel = 0) {
  await vi.waitFor(() => expect(fiat().isReady).toBe(true))
  fiat().selectMethod(fiat().fiatDepositList.find((method) => method.name === name)!)
  // `selectMethod` has already picked the method's first channel, so this matters just for a
  // `channel` other than 0.
  fiat().channelId = fiat().method!.list![channel]!.id
  // One turn of the timer queue lets the change of channel take effect first. Without it, the wait
  // below could be satisfied by the form of the previous channel.
  await new Promise((done) => setTimeout(done))
  await vi.waitFor(() => expect(fiat().form.isKnown).toBe(true))
}

test('a typed amount earns what the server credits, and stays within the channel’s limits', () => {
  const { fiatAmountController: field } = fiat()
  // Returns the text after clean-up, the percentage credited, and whether the amount matches none
  // of the preset buttons.
  const type = (next: string) => {
    field.paste(next)
    return [field.text, fiat().fiatGiveRatio, !fiat().quickAmount]
  }
  expect([field.text, !fiat().quickAmount]).toEqual(['300', false])
  fiat().selectQuickAmount(fiat().channel!.rechargeOptions![7]!)
  expect([field.text, fiat().fiatGiveRatio]).toEqual(['50000', '10'])
  // 2999 has no preset of its own, so it earns the 2 percent of the nearest lower one, while 3000
  // is a preset and earns its own 3. "₱ 3,000.50" loses its sign, comma and decimals. 9999999 is
  // cut to the channel's maximum of 100000, which is no preset and earns the 10 percent of the
  // highest preset below it.
  expect([type('299'), type('2999'), type('₱ 3,000.50'), type('9999999')]).toEqual([
    ['299', '0', true],
    ['2999', '2', true],
    ['3000', '3', false],
    ['100000', '10', true],
  ])
})

// None of these values counts as greater than zero, so `_withinMaximum` falls back to NO_LIMIT.
// 250000 shows the difference, as the channel's own maximum would have cut it to 100000.
test.each(['', '0', 'none', null])('a maximum of "%s" limits nothing', (rechargeMax) => {
  fiat().channel!.rechargeMax = rechargeMax
  const { fiatAmountController: field } = fiat()
  field.paste('250000')
  expect(field.text).toBe('250000')
})

test('several taps send one order, which opens the payment page', async () => {
  fiat().fiatAmountController.text = '3000'
  pages.deposit.bonus.setWithoutBonus(false)
  // Read before submitting, so that the expected id is the one that applied when the order was
  // made.
  const taskPushId = pages.deposit.bonus.getDepositTaskId()
  // The second and third call start while the first is still running, so `submitOnce` ignores
  // them.
  await Promise.all([submit(), submit(), submit()])
  expect(orders()).toEqual([
    { payConfigId: 1000, currency: 'PHP', amount: 3000, rechargeType: 1, taskPushId },
  ])
  expect(opened).toHaveBeenCalledOnce()
  expect(opened.mock.calls[0]![1]).toMatchObject({ url: expect.stringContaining('/operator/cashier/D') })
})

test('an order with a form is sent once the form is filled in', async () => {
  await choose('Bank transfer')
  const { form } = fiat()
  await submit()
  // Both fields are still to be filled in, but just the holder's name is marked at first.
  expect([form.holderNameController.error, form.accountNoController.error]).toEqual([true, false])
  form.holderNameController.text = 'Mara Santos'
  form.accountNoController.text = '001284417702'
  form.bankController.text = form.banks[1]!.value
  // The fields are complete now, so the amount alone holds the order back: 99 is marked and
  // nothing is sent, while 700 goes through.
  fiat().fiatAmountController.text = '99'
  await submit()
  expect([fiat().fiatAmountController.error, orders()]).toEqual([true, []])
  fiat().fiatAmountController.text = '700'
  await submit()
  expect(orders()).toEqual([
    expect.objectContaining({
      amount: 700,
      bankName: form.banks[1]!.value,
      name: 'Mara Santos',
      accountNo: '001284417702',
    }),
  ])

  // What was typed for one method must not show up in the form of another, yet it has to be there
  // again when the player returns to the first.
  await choose('Maya')
  expect(fiat().form.phoneController.text).toBe('')
  await choose('Bank transfer')
  const last = [fiat().form.holderNameController.text, fiat().form.bankController.text]
  expect(last).toEqual(['Mara Santos', form.banks[1]!.value])
})

test('an order is retried after a lost response, and opens the payment page', async () => {
  // Kept before the spy replaces it, so that the mock can call the real method without calling
  // itself.
  const recharge = WalletRepository.recharge
  // The order does reach the server, and just its answer is lost. The mock applies once, so the
  // retry gets a real response.
  vi.spyOn(WalletRepository, 'recharge').mockImplementationOnce(async (order) => {
    await recharge(order)
    throw NetworkErrorType.networkError.toException()
  })
  fiat().fiatAmountController.text = '811'
  await submit()
  expect([error.mock.calls.length, opened.mock.calls.length]).toEqual([0, 1])
  const { records } = await WalletRepository.deposits(1, 0)
  // The order was sent twice but must be on record once. 811 is used by no other test here, so the
  // filter can't pick up another deposit.
  expect(records!.filter(({ rechargeAmount }) => rechargeAmount === '811')).toHaveLength(1)
})

test('without any response the player is told so, and can order again', async () => {
  // Just these three are faked, so promises still settle by themselves while the clock stands
  // still.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'Date'] })
  const warned = vi.spyOn(KxToastWidget, 'showWarning').mockReturnValue()
  const lost = vi.spyOn(WalletRepository, 'recharge')
  lost.mockRejectedValue(NetworkErrorType.networkError.toException())
  // Mocked, since the date in a real response would reset the fake clock.
  const records = vi.spyOn(WalletRepository, 'deposits').mockResolvedValue(new WalletDepositsEntity())
  // Not awaited yet: the retries wait for the fake clock, which moves only in the loop below.
  const order = submit()
  await vi.waitFor(async () => {
    // Each round moves the clock by 250 ms, so the whole period of retries passes in a short real
    // time.
    await vi.advanceTimersByTimeAsync(250)
    expect(warned).toHaveBeenCalledExactlyOnceWith('order_try_again')
  })
  vi.useRealTimers()
  await order
  // These mocks have no limit on their calls, so left in place they would also answer the tests
  // that follow.
  for (const spy of [lost, records]) spy.mockRestore()
  // The lock must be released even when the order fails, or the button would keep showing that it
  // is loading.
  expect(pages.deposit.submitOnce.busy).toBe(false)
})

test('an order is dropped if another player logs in before it is sent', async () => {
  pages.selectCurrency(new WalletInfoBean({ currency: 'EUR' }))
  await new Promise((done) => setTimeout(done))
  await vi.waitFor(() => expect(fiat().form.isKnown).toBe(true))
  const { user } = session
  // Covers both results of the identity check. After `true` an order could follow, and after
  // `false` an error message; neither may reach the player who has logged in meanwhile.
  for (const isKnown of [true, false]) {
    vi.spyOn(WalletRepository, 'checkKYC').mockImplementationOnce(async () => {
      session.user = new UserModel({ token: 'other' })
      return isKnown
    })
    await submit()
    session.user = user
  }
  expect([orders(), opened.mock.calls.length, error.mock.calls.length]).toEqual([[], 0, 0])
})

test('if the player leaves the form before the order is sent, nothing is sent, and he is told so', async () => {
  const warned = vi.spyOn(KxToastWidget, 'showWarning').mockReturnValue()
  const top = vi.spyOn(navigator, 'place', 'get')
  // Submitting reloads the payment methods first. The mock uses that moment to put another layer
  // on top, as if the player had left during the reload.
  vi.spyOn(pages.deposit.methods, 'getFaitDepositList').mockImplementationOnce(async () => {
    top.mockReturnValue({} as Layer)
  })
  await submit()
  top.mockRestore()
  expect([orders(), opened.mock.calls.length, warned.mock.lastCall]).toEqual([[], 0, ['order_left']])
})

test('submitting reloads a form that failed to load, and sends the order if it has no fields', async () => {
  const refused = new NotSuccessException(500, 'refused')
  const load = vi.spyOn(WalletRepository, 'getListRechargeBank')
  // The first refusal is for the direct call below, the second for the reload that the first
  // submission makes. The second submission then gets a real answer.
  load.mockRejectedValueOnce(refused).mockRejectedValueOnce(refused)
  await pages.deposit.methods.initDynamicState()
  // The form isn't known, but `isComplete` also accepts a recorded failure, so the button stays
  // usable and a tap can try again.
  expect(pages.deposit.buttonType).toBe(ButtonType.defaultType)
  await submit()
  expect(error).toHaveBeenCalledExactlyOnceWith('refused')
  await submit()
  expect([fiat().form.isKnown, orders().length]).toEqual([true, 1])

  await choose('Maya')
  load.mockRejectedValueOnce(refused)
  await pages.deposit.methods.initDynamicState()
  await submit()
  // This reload succeeds and reveals a phone field. The empty field is marked instead of an order
  // being sent, so the count stays at 1.
  expect([fiat().form.phoneController.error, orders().length]).toEqual([true, 1])
})

test('if an order is refused because its form was never shown, the form is loaded', async () => {
  // Waits 2 s. Otherwise the app could mistake a deposit of an earlier test for the order below.
  await new Promise((done) => setTimeout(done, 2100))
  // An empty answer counts as a form without fields: `isKnown` turns true, so the order is sent
  // without the phone number that the server wants.
  const load = vi.spyOn(WalletRepository, 'getListRechargeBank').mockResolvedValueOnce(null)
  await choose('Maya')
  expect(fiat().form.rows).toEqual([])
  load.mockRestore()
  await submit()
  expect(error).toHaveBeenCalledOnce()
  await vi.waitFor(() => expect(fiat().form.rows).toMatchObject([{ input: 'phone' }]))
})

test('a deposit in euros over the counter needs an identity check first', async () => {
  pages.selectCurrency(new WalletInfoBean({ currency: 'EUR' }))
  await new Promise((done) => setTimeout(done))
  await choose('Over the counter')
  const check = vi.spyOn(WalletRepository, 'checkKYC').mockResolvedValue(false)
  // Replaces the pending promise from `beforeEach`, since this submission waits for the result of
  // what it opens. `false` stands for an identity check that wasn't completed.
  opened.mockReset().mockResolvedValueOnce(false as never)
  await submit()
  expect([opened.mock.calls.length, error.mock.calls]).toEqual([1, [['wallet_kyc_required']]])
  check.mockResolvedValue(true)
  await submit()
  const order = { currency: 'EUR', amount: fiat().fiatAmount, payConfigId: fiat().channel!.id }
  expect(opened.mock.lastCall?.[1]).toMatchObject({ payment: { channel: fiat().channel, order } })
  check.mockRestore()
})

test('a refusal is shown, and the bonuses are reloaded; another player doesn’t see it', async () => {
  // Waits 2 s. Otherwise the app could mistake a deposit of an earlier test for the order below.
  await new Promise((done) => setTimeout(done, 2100))
  const refused = new NotSuccessException(500, 'This bonus has ended')
  vi.spyOn(WalletRepository, 'recharge').mockRejectedValueOnce(refused)
  await submit()
  expect(error).toHaveBeenCalledOnce()
  await vi.waitFor(() => expect(sent.some(({ call }) => call.endsWith('/listRechargeTasks'))).toBe(true))
  const { user } = session
  vi.spyOn(WalletRepository, 'recharge').mockImplementationOnce(async () => {
    session.user = new UserModel({ token: 'other' })
    throw refused
  })
  await submit()
  session.user = user
  // Still one call after two refusals: the second came when the session already belonged to
  // someone else.
  expect(error).toHaveBeenCalledOnce()
})

test('the address always belongs to the chosen network and coin, whichever response arrives last', async () => {
  const address = () => [
    crypto().cryptoDepositLoading,
    crypto().network?.network,
    crypto().cryptoRechargeInfo.payUrl,
  ]
  const settled = () => vi.waitFor(() => expect(crypto().cryptoDepositLoading).toBe(false))
  // Hides the `choose` at the top of the file: this one takes a position in the list of networks.
  const choose = (at: number) => pages.deposit.networks.selectNetwork(crypto().cryptoDepositList[at]!)
  pages.state.currentPage = CurrentPageEnum.deposit_crypto
  await new Promise((done) => setTimeout(done))
  pages.selectCurrency(new WalletInfoBean({ currency: 'USDT' }))
  await new Promise((done) => setTimeout(done))
  await settled()
  const [, , tron] = address()
  expect(address()).toEqual([false, 'TRX', expect.stringMatching(/^T/)])

  let answer: (() => void) | undefined
  const recharge = WalletRepository.recharge
  // Holds back the request for the second network until `answer` is called, so that it ends after
  // the later choice.
  vi.spyOn(WalletRepository, 'recharge').mockImplementationOnce(async (order) => {
    await new Promise<void>((done) => (answer = done))
    return recharge(order)
  })
  const late = choose(1)
  // `selectNetwork` clears the address at once. Otherwise the old address would stand beside the
  // new network while the request runs.
  expect(crypto().cryptoRechargeInfo.payUrl).not.toBe(tron)
  await vi.waitFor(() => expect(answer).toBeDefined())
  // The order matters: the newer choice finishes first, and then the older request is released.
  // Its address must be discarded.
  await choose(0)
  answer!()
  await late
  expect(address()).toEqual([false, 'TRX', tron])

  await choose(2)
  pages.selectCurrency(new WalletInfoBean({ currency: 'BTC' }))
  await new Promise((done) => setTimeout(done))
  await settled()
  expect(address()).toEqual([false, 'BTC', expect.not.stringMatching(/^(T|0x)/)])
})

test('the channel and the amount stay after a failed reload, and return with the channel', async () => {
  await choose('Maya')
  const { alias } = fiat().channel!
  fiat().fiatAmountController.text = '2345'
  const load = vi.spyOn(WalletRepository, 'getRechargeConfig')
  load.mockRejectedValueOnce(new Error('refused'))
  // The first round gets the refusal, the second a real answer; the player should notice neither.
  for (let i = 0; i < 2; i++) {
    await pages.getWalletData()
    expect([fiat().channel!.alias, fiat().fiatAmount, fiat().isReady]).toEqual([alias, 2345, true])
  }
  load.mockResolvedValueOnce(fiat().fiatDepositList.slice(0, 1))
  await pages.getWalletData()
  // The shorter list lacks the chosen method, so `channel` is undefined and `fiatAmount` reads 0.
  // The name, the channel id and the typed text are kept, which is how 2345 returns after the next
  // reload.
  await vi.waitFor(() => expect(fiat().fiatAmount).toBe(0))
  expect([fiat().method, fiat().isReady]).toEqual([undefined, false])
  await pages.getWalletData()
  await new Promise((done) => setTimeout(done))
  expect([fiat().channel!.alias, fiat().fiatAmount, fiat().form.isKnown]).toEqual([alias, 2345, true])
})

test('the payment methods of the last visit show at once, and can be used once they are reloaded', async () => {
  let answer = (_: Promise<never>) => {}
  // Stays open until `answer` is called. Passing it a rejected promise makes the request fail at a
  // moment that the test chooses.
  const late = new Promise<never>((done) => (answer = done))
  vi.spyOn(WalletRepository, 'getRechargeConfig').mockReturnValueOnce(late)
  pages.close()
  await vi.waitFor(() => expect(fiat().method).toBeUndefined())
  pages.open()
  await vi.waitFor(() => expect(fiat().channel).toBeDefined())
  // The channel comes from the last visit's list, which may be out of date, so no order can be
  // made with it before the reload ends.
  expect(fiat().isReady).toBe(false)
  answer(Promise.reject(new NotSuccessException(500, 'refused')))
  // A failed load on opening empties the list, unlike a failed reload of methods that this visit
  // has already loaded.
  await vi.waitFor(() => expect([fiat().hasFiatDepositList, !!fiat().failure]).toEqual([false, true]))
  await pages.deposit.load()
  expect(fiat().isReady).toBe(true)

  // If the method that the app suggests has gone since, it suggests the next one.
  vi.spyOn(WalletRepository, 'getRechargeConfig').mockResolvedValueOnce(fiat().fiatDepositList.slice(1))
  const { name } = fiat().fiatDepositList[1]!
  pages.close()
  await vi.waitFor(() => expect(fiat().method).toBeUndefined())
  pages.open()
  await vi.waitFor(() => expect([fiat().isReady, fiat().method?.name]).toEqual([true, name]))
})

test('a report with a tracking number in use is refused, unless its own transfer has arrived after all', async () => {
  const { submission, payments } = pages.deposit
  // The time makes the tracking number new on every run, so the first report isn't taken for a
  // repeat.
  const report = { payConfigId: 1004, currency: 'PHP', realityName: 'Mara Santos', utr: `UTR${Date.now()}` }
  await submission.depositOfflineRecharge({ ...report, amount: 1000 })
  const until = Date.now() + 1e6
  const again = { ...report, amount: 1000, realityName: 'Mara A. Santos' }
  const start = (more = {}) =>
    (payments.list = [{ order: again, stage: 'started', channel: {}, until, ...more }] as never)
  // Another transfer of the same amount, in which the player has entered the old number by mistake.
  start()
  // Moves the clock 10 s ahead, so the record of the first report is older than this one.
  // `isReported` then treats it as another transfer, although number and amount match.
  const now = vi.spyOn(Date, 'now').mockReturnValue(Date.now() + 10_000)
  await submission.depositOfflineRecharge(again)
  now.mockRestore()
  expect(error).toHaveBeenCalledExactlyOnceWith('This tracking number has been used already')
  expect(payments.list).toMatchObject([{ stage: 'started' }])

  // The server has received this report, but its answer was lost.
  start({ sent: { utr: report.utr, since: Date.now() - 60_000 } })
  await submission.depositOfflineRecharge(again)
  expect(error).toHaveBeenCalledOnce()
  expect(payments.list).toMatchObject([{ stage: 'reported' }])
  // The payments outlive the test because `pages` is shared, so the made-up one is removed here.
  payments.list = []
})

test('the chosen network and its address stay until the network is no longer offered', async () => {
  pages.state.currentPage = CurrentPageEnum.deposit_crypto
  await new Promise((done) => setTimeout(done))
  pages.selectCurrency(new WalletInfoBean({ currency: 'USDT' }))
  await vi.waitFor(() => expect(crypto().cryptoDepositList).toHaveLength(3))
  const [tron, ethereum, bnb] = crypto().cryptoDepositList
  await pages.deposit.networks.selectNetwork(bnb!)
  const shown = () => [crypto().network?.network, crypto().cryptoRechargeInfo.payUrl]
  const before = shown()
  expect(before).toEqual(['BSC', expect.stringMatching(/^0x/)])
  const load = vi.spyOn(WalletRepository, 'getRechargeCryptoConfig')
  // After the refusal comes a list in another order. The third network is now first, and it must
  // stay chosen because it is found by its name, not by its position.
  load.mockRejectedValueOnce(new Error('refused')).mockResolvedValueOnce([bnb!, tron!])
  for (let i = 0; i < 2; i++) {
    await pages.getWalletData()
    expect(shown()).toEqual(before)
  }
  load.mockResolvedValueOnce([tron!, ethereum!])
  await pages.getWalletData()
  // A network that is no longer offered isn't a failure: the choice and the address disappear
  // without an error message.
  expect([...shown(), crypto().cryptoDepositFailed]).toEqual([undefined, null, false])
})
