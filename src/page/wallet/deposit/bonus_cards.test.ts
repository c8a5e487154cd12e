import { reactive } from 'vue'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { BonusDepositDataBean } from '@/api/bonus/deposit_bonus_beans'
import { BonusRepository } from '@/api/bonus/bonus_repository'
import { TaskType } from '@/api/bonus/task_rules'
import { RechargeOrder } from '@/api/wallet/deposit_bean'
import { CurrencyRatioBean } from '@/api/wallet/wallet_info_bean'
import { WalletDepositsEntity } from '@/api/wallet/wallet_records_entity'
import { WalletRepository } from '@/api/wallet/wallet_repository'
import { KxToastWidget } from '@/common/toasts/kx_toast_widget'
import { isSure, yesOrNo } from '@/common/dialogs/is_sure'
import { closeController, startController } from '@/kernel/controller'
import { EventBusUtils } from '@/kernel/event_bus'
import { NetworkErrorType, NotSuccessException } from '@/network/response'
import { secretsStore } from '@/platform/secrets'
import { resetPlayer } from '@/session/session'
import { Rates } from '../rates/rates'
import { CurrentPageEnum } from '../current_page'
import { BonusCards } from './bonus_cards'

vi.mock('@/common/dialogs/is_sure', () => ({ isSure: vi.fn(), yesOrNo: vi.fn() }))

const rewardConfig = JSON.stringify({
  rewardType: 2,
  rewardCurrency: 'USDT',
  firstChargeRebateConfigList: [{ minRechargeAmount: 2, maxRechargeAmount: 1000, bonusRatio: 10 }],
})
const card = (taskId: number, isSelect: boolean, withdrawalBet: string) => ({
  taskId,
  taskPushId: taskId * 10,
  taskType: 9,
  minDeposit: '2',
  bonusLimit: '100',
  isSelect,
  withdrawalBet,
  rewardConfig,
})
const offers = (tasks: number[], { marked = 0, withoutBonus = false, turnover = '5' } = {}) =>
  BonusDepositDataBean.fromJson({
    withoutBonus,
    detailList: tasks.map((taskId) => card(taskId, taskId === marked, turnover)),
  })

/** What the player sees of the form. */
const form = reactive({
  channel: { id: 1, rechargeOptions: [] },
  begunFor: 1,
  minimum: '1',
  fiatAmount: 1000,
  fiatGiveRatio: '0',
  isTooLittle: false,
  fiatAmountController: { error: false },
  selectQuickAmount: ({ amount }: { amount: string }) => (form.fiatAmount = Number(amount)),
})
const state = reactive({ currentPage: CurrentPageEnum.deposit_fiat, currencies: { deposit_fiat: 'PHP' } })
const transfers = { list: [], isAtCashier: false }
let cards: BonusCards
const list = vi.spyOn(BonusRepository, 'listRechargeTasks')
const tie = vi.spyOn(BonusRepository, 'relateRechargeTask')
const warned = vi.spyOn(KxToastWidget, 'showWarning')
const asked = vi.mocked(isSure)
const ways = vi.fn(async () => {})

function start() {
  const rates = new Rates()
  rates.state.currencyRatioList = Object.entries({ USDT: '1', PHP: '0.03' }).map(
    ([currency, value]) => new CurrencyRatioBean({ currency, value }),
  )
  const deposit = { state: { fiat: form }, transfers, methods: { getFaitDepositList: ways } }
  cards = new BonusCards({ state, deposit, wallet: { rates } } as never)
  startController(cards)
}
beforeEach(() => {
  vi.spyOn(secretsStore, 'set').mockResolvedValue()
  vi.spyOn(secretsStore, 'remove').mockResolvedValue()
  vi.spyOn(KxToastWidget, 'showError').mockReset().mockReturnValue()
  vi.spyOn(KxToastWidget, 'showPrompt').mockReturnValue()
  warned.mockReset()
  asked.mockReset().mockResolvedValue(false)
  tie.mockReset().mockResolvedValue()
  records.length = 0
  vi.spyOn(WalletRepository, 'deposits').mockImplementation(async () =>
    WalletDepositsEntity.fromJson({ records }),
  )
  state.currentPage = CurrentPageEnum.deposit_fiat
  form.fiatAmount = 1000
  start()
})
afterEach(() => {
  closeController(cards)
  vi.useRealTimers()
})

async function load(answer: BonusDepositDataBean) {
  list.mockResolvedValue(answer)
  await cards.listRechargeTasks()
  return cards.getDepositTaskId()
}
const choose = (at: number) => cards.selectDepositActivityCard(cards.shown.detailList[at]!)
const order = (taskPushId: string, more: Partial<RechargeOrder> = {}) =>
  new RechargeOrder({ payConfigId: 1, currency: 'PHP', amount: 1000, taskPushId, ...more })
/** What the server has of them. */
const records: object[] = []
const book = (rechargeAmount: string, paymentStatus: number) =>
  records.splice(0, records.length, {
    orderNumber: 'D1',
    currency: 'PHP',
    rechargeAmount,
    paymentStatus,
    createTime: '2099-01-01 00:00:00',
  })

test('a fiat deposit names the taken card, and promises its bonus in its own currency', async () => {
  await load(offers([1, 2, 3]))
  choose(2)
  expect(cards.getDepositTaskId()).toBe('30')
  // 2 USDT are 66.67 PHP, cut to whole ones.
  expect([65, 66, 1000].map((amount) => cards.getDepositActivityExtraValue(amount))).toEqual([0, 6.6, 100])
  cards.setWithoutBonus(true)
  expect([cards.getDepositTaskId(), cards.getDepositActivityExtraValue(1000)]).toEqual(['', 0])
  cards.setWithoutBonus(false)
  expect(cards.getDepositTaskId()).toBe('10')
})

test('only the player changes what stands ticked, until its order is paid and the wallet opens again', async () => {
  expect([await load(offers([1, 2])), await load(offers([2, 1]))]).toEqual(['10', '10'])
  // Another phone has used it: that is told, and no other one takes its place.
  expect([await load(offers([2, 3])), cards.lack]).toEqual([null, 'This offer has ended.'])
  for (const pick of [() => choose(1), () => cards.setWithoutBonus(true)]) {
    pick()
    const task = await cards.taskForOrder()
    await cards.ordered(order(task!), Promise.resolve('done'))
    book('1000', 2)
    expect(await load(offers([2, 3]))).toBe(task)
    book('1000', 1)
    expect(await load(offers([2, 3]))).toBe(task)
    cards.begin()
    expect(await load(offers([2, 3]))).toBe('20')
  }
  // Paid while the wallet was closed, or used up by it.
  for (const [begin, left] of [
    [() => cards.begin(), [2, 3]],
    [() => {}, [2]],
  ] as const) {
    choose(1)
    await cards.ordered(order((await cards.taskForOrder())!), Promise.resolve('done'))
    begin()
    expect([await load(offers([...left])), cards.lack]).toEqual(['20', null])
    await load(offers([2, 3]))
  }
})

test('by itself a card is ticked only where the amount brings it', async () => {
  form.fiatAmount = 50
  expect([await load(offers([1])), cards.lack, cards.getDepositActivityRatio('0', 100)]).toEqual([
    '',
    null,
    '10.0',
  ])
  form.fiatAmount = 67
  expect(cards.getDepositTaskId()).toBe('10')
})

test('an order waits for the offers, and goes without a bonus only if the player says so', async () => {
  const refused = new NotSuccessException(500, 'refused')
  list.mockRejectedValueOnce(refused).mockResolvedValueOnce(offers([1, 2]))
  await cards.listRechargeTasks().catch(() => {})
  expect(cards.getDepositTaskId()).toBeNull()
  expect(await cards.taskForOrder()).toBe('10')

  // He looks at another app while the first answer is on its way.
  resetPlayer()
  let answer = () => {}
  const slow = new Promise<BonusDepositDataBean>((done) => (answer = () => done(offers([2]))))
  list.mockResolvedValueOnce(offers([1])).mockReturnValueOnce(slow)
  const task = cards.taskForOrder()
  void cards.listRechargeTasks()
  setTimeout(answer, 20)
  expect(await task).toBe('20')
  expect(asked).not.toHaveBeenCalled()

  resetPlayer()
  list.mockRejectedValue(refused)
  expect(await cards.taskForOrder()).toBeNull()
  expect(asked).toHaveBeenLastCalledWith('wallet_bonus_unknown')

  await load(offers([1, 2]))
  choose(1)
  await load(offers([1]))
  expect(await cards.taskForOrder()).toBeNull()
  expect(asked).toHaveBeenLastCalledWith('wallet_bonus_gone')
  asked.mockResolvedValue(true)
  expect(await cards.taskForOrder()).toBe('')
})

test('what has changed since he read it is read before the order leaves', async () => {
  const changes = [
    () => list.mockResolvedValue(offers([2], { turnover: '10' })),
    () => ways.mockImplementationOnce(async () => void (form.fiatGiveRatio = '5')),
  ]
  await load(offers([2]))
  for (const change of changes) {
    change()
    expect([await cards.taskForOrder(), warned.mock.calls]).toEqual([null, [['order_changed']]])
    expect(await cards.taskForOrder()).toBe('20')
    warned.mockReset()
  }
  form.isTooLittle = true
  expect([await cards.taskForOrder(), form.fiatAmountController.error]).toEqual([null, true])
  form.isTooLittle = false
})

test('a bonus that he has chosen and the amount does not bring is told, and left out only if he says so', async () => {
  await load(offers([1]))
  choose(0)
  form.fiatAmount = 50
  expect(cards.lack).toContain('at least \u2066₱67')
  expect([await cards.taskForOrder(), asked.mock.calls.length]).toEqual([null, 1])
  asked.mockResolvedValue(true)
  expect(await cards.taskForOrder()).toBe('')
  form.fiatAmount = 67
  expect([cards.lack, await cards.taskForOrder()]).toEqual([null, '10'])
})

test('an offer that he has come for is his newest choice, with the amount that it needs', async () => {
  await load(offers([1, 2]))
  cards.setWithoutBonus(true)
  form.fiatAmount = 0
  cards.begin({ taskType: TaskType.lossRescue, taskId: 2 })
  expect(await load(offers([1, 2]))).toBe('20')
  await vi.waitFor(() => expect(form.fiatAmount).toBe(67))
  expect(tie).not.toHaveBeenCalled()
  state.currentPage = CurrentPageEnum.deposit_crypto
  await vi.waitFor(() => expect([cards.crypto.card?.taskId, tie.mock.calls[0]?.[0]]).toEqual([2, '20']))

  state.currentPage = CurrentPageEnum.deposit_fiat
  cards.begin({ taskType: TaskType.firstDeposit })
  expect(await load(offers([1, 2]))).toBe('10')
  cards.begin({ taskType: TaskType.singleDeposit, taskId: 5, mayLackCard: true })
  expect([await load(offers([1, 2])), warned.mock.calls.length]).toEqual(['10', 0])
  // No other one takes its place.
  cards.begin({ taskType: TaskType.lossRescue, taskId: 3 })
  expect([await load(offers([1, 2])), cards.lack]).toEqual([null, 'This offer has ended.'])
})

test('a bonus goes with the order that names it, also after a restart, until that has ended', async () => {
  book('9000', 2)
  await load(offers([1, 2]))
  await cards.ordered(order('10', { amount: 9000, utr: 'U1' }), Promise.resolve('done'))
  closeController(cards)
  start()
  await load(offers([1, 2]))
  expect(cards.takenBy(cards.fiat.detailList[0]!)).toContain('₱9,000')
  for (const [answer, task] of [
    [undefined, null],
    [false, ''],
    [true, '10'],
  ] as const) {
    vi.mocked(yesOrNo).mockResolvedValueOnce(answer)
    expect(await cards.taskForOrder()).toBe(task)
  }
  book('9000', 3)
  expect([await cards.taskForOrder(), cards.takenBy(cards.fiat.detailList[0]!)]).toEqual(['10', null])
  expect(yesOrNo).toHaveBeenCalledTimes(3)
})

test("a cashier's order keeps its bonus once he may have paid it in another app, not when he has only looked", async () => {
  const taken = async () => {
    EventBusUtils.fire('app-onInactive')
    await load(offers([1, 2]))
    return cards.takenBy(cards.fiat.detailList[0]!)
  }
  book('9000', 2)
  await load(offers([1, 2]))
  await cards.ordered(order('10', { amount: 9000 }), Promise.resolve('done'))
  expect(await taken()).toBeNull()
  transfers.isAtCashier = true
  expect(await taken()).toContain('₱9,000')
  transfers.isAtCashier = false
  // Another order doesn't make it forgotten.
  await cards.ordered(order('', { amount: 500 }), Promise.resolve('done'))
  expect(await taken()).toContain('₱9,000')
  book('9000', 1)
  expect(await taken()).toBeNull()
})

test('coins bring the marked card, or none, or else the first one, of which the server is told', async () => {
  state.currentPage = CurrentPageEnum.deposit_crypto
  const shown = async (answer: BonusDepositDataBean) => {
    await load(answer)
    return [cards.crypto.card?.taskId, cards.crypto.isWithout]
  }
  expect([
    await shown(offers([1, 2], { marked: 2 })),
    await shown(offers([1, 2], { withoutBonus: true })),
  ]).toEqual([
    [2, false],
    [undefined, true],
  ])
  expect(tie).not.toHaveBeenCalled()
  resetPlayer()
  expect(await shown(offers([1, 2]))).toEqual([1, false])
  list.mockResolvedValue(offers([1, 2], { marked: 1 }))
  expect([await cards.settledForCoins(), tie.mock.calls]).toEqual([true, [['10', expect.anything(), false]]])
  // One that is refused isn't asked for again and again.
  resetPlayer()
  tie.mockRejectedValue(new NotSuccessException(500, 'refused'))
  await load(offers([1, 2]))
  await vi.waitFor(() => expect(cards.crypto.isWithout).toBe(true))
})

test('with coins the server gives what was tapped last, whatever happens on the way', async () => {
  vi.useFakeTimers()
  await load(offers([1, 2, 3, 4]))
  state.currentPage = CurrentPageEnum.deposit_crypto
  let held = ['', false]
  tie.mockImplementation(async (task, _, without) => void (held = [task, without]))
  const settled = async () => {
    await vi.advanceTimersByTimeAsync(10)
    return held
  }
  choose(0)
  choose(1)
  expect(await settled()).toEqual(['20', false])
  cards.setWithoutBonus(true)
  expect(await settled()).toEqual(['0', true])
  cards.setWithoutBonus(false)
  expect(await settled()).toEqual(['10', false])

  tie.mockRejectedValueOnce(new NotSuccessException(500, 'refused'))
  list.mockResolvedValue(offers([1, 2, 3, 4], { marked: 1 }))
  choose(2)
  expect([await settled(), cards.crypto.card?.taskId]).toEqual([['10', false], 1])
  expect(KxToastWidget.showError).toHaveBeenCalledOnce()

  // A gateway gives up, and the server obeys all the same, 9 seconds later.
  tie.mockImplementationOnce(async (task, _, without) => {
    setTimeout(() => (held = [task, without]), 9000)
    throw NetworkErrorType.networkError.toException()
  })
  choose(3)
  await settled()
  cards.setWithoutBonus(true)
  await settled()
  const early = cards.settledForCoins()
  await vi.advanceTimersByTimeAsync(5000)
  expect(await early).toBe(false)
  await vi.advanceTimersByTimeAsync(60_000)
  list.mockResolvedValue(offers([1, 2, 3, 4], { withoutBonus: true }))
  expect([held, await cards.settledForCoins()]).toEqual([['0', true], true])
  // Another phone of his has chosen.
  list.mockResolvedValue(offers([1, 2, 3, 4], { marked: 2 }))
  expect([await cards.settledForCoins(), cards.crypto.card?.taskId]).toEqual([false, 2])
})
