/*
 * Drives `BonusCards` and `BonusTerms` together through a small reactive deposit form, while spies
 * answer for the server. Most tests pass a list of offers to `load`, which reloads the bonuses and
 * reads the id that a fiat order would carry; they then tap cards with `choose` or send an order
 * with `order`. The open page decides whether a tap changes the fiat or the crypto choice. Form,
 * page and spies are shared by all tests, and `beforeEach` resets only some of their fields.
 */
import { nextTick, reactive } from 'vue'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { BonusDepositDataBean } from '@/api/bonus/deposit_bonus_beans'
import { BonusRepository } from '@/api/bonus/bonus_repository'
import { TaskType } from '@/api/bonus/task_rules'
import { CurrencyRatioBean } from '@/api/wallet/wallet_info_bean'
import { KxToastWidget } from '@/common/toasts/kx_toast_widget'
import { askToConfirm } from '@/common/dialogs/is_sure'
import { closeController, startController } from '@/kernel/controller'
import { NotSuccessException } from '@/network/response'
import { secretsStore } from '@/platform/secrets'
import { resetPlayer, session } from '@/session/session'
import { UserModel } from '@/session/user_model'
import { Rates } from '../rates/rates'
import { CurrentPageEnum } from '../current_page'
import { BonusCards } from './bonus_cards'
import { BonusTerms } from './bonus_terms'

// Vitest moves this call above the imports, so `BonusCards` gets the mocked question too.
vi.mock('@/common/dialogs/is_sure', () => ({ askToConfirm: vi.fn() }))

const rewardConfig = JSON.stringify({
  rewardType: 2,
  rewardCurrency: 'USDT',
  firstChargeRebateConfigList: [{ minRechargeAmount: 2, maxRechargeAmount: 1000, bonusRatio: 10 }],
})
/**
 * The two ids differ by a factor of ten, so an assertion shows which one was used: orders carry
 * `taskPushId`, while `open` searches by `taskId`.
 */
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

/** Replaces the deposit form. It has only the fields that the code for bonuses reads. */
const form = reactive({
  channel: { id: 1, rechargeOptions: [] },
  minimum: '1',
  fiatAmount: 1000,
  fiatGiveRatio: '0',
  isTooLittle: false,
  fiatAmountController: { error: false, isTouched: false },
  suggestAmount: ({ amount }: { amount: string }) => (form.fiatAmount = Number(amount)),
})
const state = reactive({ currentPage: CurrentPageEnum.deposit_fiat, currencies: { deposit_fiat: 'PHP' } })
const payments = reactive({ list: [] as object[] })
/**
 * Choices are stored under the player's id, so a new id for each test starts without a stored
 * choice.
 */
let players = 0
let cards: BonusCards
let bonusTerms: BonusTerms
/**
 * `beforeEach` doesn't reset this spy: its last answer also serves the reload inside `order`, and
 * a new test has to set its own.
 */
const list = vi.spyOn(BonusRepository, 'listRechargeTasks')
const tie = vi.spyOn(BonusRepository, 'relateRechargeTask')
const warned = vi.spyOn(KxToastWidget, 'showWarning')
const asked = vi.mocked(askToConfirm)
const loadMethods = vi.fn(async () => {})

function start() {
  const rates = new Rates()
  rates.state.currencyRatioList = Object.entries({ USDT: '1', PHP: '0.03' }).map(
    ([currency, value]) => new CurrencyRatioBean({ currency, value }),
  )
  const deposit = {
    state: { fiat: form },
    payments,
    methods: { getFaitDepositList: loadMethods },
    // A getter, because `cards` is created only after this object and its state changes during a
    // test.
    get isComplete() {
      return cards.isSettled
    },
  }
  const pages = { state, deposit, wallet: { rates } } as never
  cards = new BonusCards(pages)
  bonusTerms = new BonusTerms(pages)
  Object.assign(deposit, { bonus: cards, bonusTerms })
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
  session.user = new UserModel({ id: ++players })
  payments.list = []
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
/**
 * `taskForOrder` reloads the bonuses first, so the result depends on the current answer of `list`.
 * The callback says that the player is still on the page.
 */
const order = () => cards.taskForOrder(() => true)
const choose = (at: number) => cards.selectDepositActivityCard(cards.shown.detailList[at]!)

// An empty id means an order without a bonus, whereas `null` stops the order. The bonus is 10
// percent: 6.6 for 66 and 100 for 1000, but nothing for 65, which is below the rounded minimum.
test('a fiat deposit names the ticked card, and promises its bonus in its own currency', async () => {
  expect(await load(offers([1, 2, 3]))).toBe('10')
  choose(2)
  expect(cards.getDepositTaskId()).toBe('30')
  // The minimum deposit of 2 USDT is 66.67 PHP, rounded down to 66.
  expect([65, 66, 1000].map((amount) => bonusTerms.getDepositActivityExtraValue(amount))).toEqual([
    0, 6.6, 100,
  ])
  cards.setWithoutBonus(true)
  expect([cards.getDepositTaskId(), bonusTerms.getDepositActivityExtraValue(1000)]).toEqual(['', 0])
  cards.setWithoutBonus(false)
  expect(cards.getDepositTaskId()).toBe('10')
})

test('a choice stays; when its bonus has ended, another one is ticked only after an order', async () => {
  await load(offers([1, 2, 3]))
  cards.setWithoutBonus(true)
  cards.open()
  expect(await load(offers([2, 1, 3]))).toBe('')
  // The list now starts with card 2, so this ticks card 2. It stays ticked when the order changes
  // again, because the choice is kept as an id, not as a position.
  choose(0)
  expect(await load(offers([1, 2, 3]))).toBe('20')
  expect([await load(offers([1, 3])), bonusTerms.warning]).toEqual([null, 'This offer has ended.'])
  cards.open()
  expect(await load(offers([1, 2, 3]))).toBe('10')

  choose(1)
  // The order records card 2 as used for a deposit. When the next list lacks it, the choice is
  // cleared instead of counting as ended.
  expect([await order(), await load(offers([1, 3]))]).toEqual(['20', '10'])
  choose(1)
  cards.dropReported({ taskPushId: '30' })
  expect(cards.getDepositTaskId()).toBe('10')
})

test('a bonus that goes with a transfer under review says so, and is ticked only by the player', async () => {
  await load(offers([1, 2]))
  const transfer = { currency: 'PHP', amount: 9000, taskPushId: '10' }
  payments.list = [{ stage: 'started', order: transfer }]
  expect(cards.getDepositTaskId()).toBe('10')
  // Only a reported transfer reserves its bonus. Card 1 is then skipped as long as the player
  // hasn't chosen, but a tap still ticks it, with a warning that names the amount, and the order
  // goes out without a question.
  payments.list = [{ stage: 'reported', order: transfer }]
  expect([cards.getDepositTaskId(), bonusTerms.warning]).toEqual(['20', null])
  choose(0)
  expect(bonusTerms.warning).toContain('₱9,000')
  expect([await order(), asked.mock.calls]).toEqual(['10', []])
})

test('for coins, the bonus of a transfer under review is not taken away from it', async () => {
  payments.list = [{ stage: 'reported', order: { currency: 'PHP', amount: 9000, taskPushId: '10' } }]
  await load(offers([1, 2]))
  state.currentPage = CurrentPageEnum.deposit_crypto
  await vi.waitFor(() => expect(tie.mock.calls).toEqual([['20', expect.anything(), false]]))
})

test('a choice outlasts a restart; a bonus that a deposit has used up raises no question', async () => {
  await load(offers([1, 2]))
  choose(1)
  closeController(cards)
  start()
  cards.open()
  expect(await load(offers([1, 2]))).toBe('20')
  cards.noteDeposit()
  expect(await load(offers([1]))).toBe('10')
})

test('no other bonus is sent while the one that the player came for can not be loaded', async () => {
  await load(offers([1]))
  cards.open({ taskType: TaskType.lossRescue, taskId: 2 })
  // Card 1 is still loaded, but the wish for card 2 stays pending when the reload fails. The
  // mocked answer to the question is `false`, so nothing is sent.
  list.mockRejectedValue(new NotSuccessException(500, 'refused'))
  expect([await order(), asked.mock.lastCall]).toEqual([null, ['wallet_bonus_unknown']])
})

test('if the terms have changed, the player has to check them before the order is sent', async () => {
  // Both changes take effect during the reload inside `order`, between the two readings of the
  // terms. The second order starts with the new terms and so succeeds.
  const changes = [
    () => list.mockResolvedValue(offers([2], { turnover: '10' })),
    () => loadMethods.mockImplementationOnce(async () => void (form.fiatGiveRatio = '5')),
  ]
  await load(offers([2]))
  for (const change of changes) {
    change()
    expect([await order(), warned.mock.calls]).toEqual([null, [['order_changed']]])
    expect(await order()).toBe('20')
    warned.mockReset()
  }
  form.isTooLittle = true
  expect([await order(), form.fiatAmountController.error]).toEqual([null, true])
  // `beforeEach` doesn't restore this field; left `true`, it would stop the orders of later tests.
  form.isTooLittle = false
})

test('a deposit can be sent while the bonuses fail to load', async () => {
  const refused = new NotSuccessException(500, 'refused')
  list.mockRejectedValue(refused)
  expect(await order()).toBeNull()
  expect(asked).toHaveBeenLastCalledWith('wallet_bonus_unknown')
  asked.mockResolvedValue(true)
  expect(await order()).toBe('')

  await load(offers([1, 2]))
  // A failed reload keeps the bonuses that loaded before, so the order still names card 1.
  list.mockRejectedValue(refused)
  expect(await order()).toBe('10')
  // The fake clock has to be in place before `order` sets its timeout, since the request itself
  // never finishes.
  vi.useFakeTimers()
  list.mockReturnValue(new Promise(() => {}))
  const task = order()
  await vi.advanceTimersByTimeAsync(5000)
  expect(await task).toBe('10')
  vi.useRealTimers()

  // The earlier orders went out without an explicit choice, so card 2 doesn't count as used up
  // when it disappears. The bonuses did load, hence the different question.
  choose(1)
  await load(offers([1]))
  expect([await order(), asked.mock.lastCall]).toEqual(['', ['wallet_bonus_gone']])
})

test('an amount that brings no bonus shows a warning, but no question', async () => {
  await load(offers([1]))
  form.fiatAmount = 50
  // 50 PHP is 1.5 USDT, below the minimum of 2. The warning rounds 66.67 up, so that the amount it
  // names is enough.
  expect(bonusTerms.warning).toContain('at least \u2066₱67')
  expect([await order(), asked.mock.calls]).toEqual(['10', []])
  form.fiatAmount = 67
  expect(bonusTerms.warning).toBeNull()
})

test('the bonus that the wallet was opened for is chosen, with the amount that it needs', async () => {
  await load(offers([1, 2]))
  cards.setWithoutBonus(true)
  // Zero brings no bonus, so the amount is filled in: the larger of 67 and the form's own minimum
  // of 1.
  form.fiatAmount = 0
  cards.open({ taskType: TaskType.lossRescue, taskId: 2 })
  expect(await load(offers([1, 2]))).toBe('20')
  await vi.waitFor(() => expect(form.fiatAmount).toBe(67))
  expect([cards.crypto.card?.taskId, tie.mock.calls[0]?.[0]]).toEqual([2, '20'])

  cards.open({ taskType: TaskType.firstDeposit })
  expect(await load(offers([1, 2]))).toBe('10')
  // Card 5 isn't offered, but `mayLackCard` allows that and leaves the present choice alone.
  // Without the flag, as for card 3 below, a missing card counts as an ended offer.
  cards.open({ taskType: TaskType.singleDeposit, taskId: 5, mayLackCard: true })
  expect(await load(offers([1, 2]))).toBe('10')
  cards.open({ taskType: TaskType.lossRescue, taskId: 3 })
  expect([await load(offers([1, 2])), bonusTerms.warning]).toEqual([null, 'This offer has ended.'])
})

test('the bonuses arrive late: the amount and the bonus that the player has chosen meanwhile stay', async () => {
  await load(offers([1, 2]))
  Object.assign(form, { fiatAmount: 25, fiatAmountController: { isTouched: true } })
  cards.open({ taskType: TaskType.lossRescue, taskId: 2 })
  expect(await load(offers([1, 2]))).toBe('20')
  // A watcher fills in the amount, so it must get its turn before the check means anything.
  await nextTick()
  expect(form.fiatAmount).toBe(25)
  cards.open({ taskType: TaskType.lossRescue, taskId: 2 })
  choose(0)
  expect(await load(offers([1, 2]))).toBe('10')
  // From here on, the touched field no longer protects the 25, which is below the needed 67; only
  // the form's readiness does.
  form.fiatAmountController.isTouched = false
  // The form no longer waits for the bonuses, so it can be submitted.
  cards.open({ taskType: TaskType.lossRescue, taskId: 2 })
  cards.hasFailed = true
  await load(offers([1, 2]))
  await nextTick()
  expect(form.fiatAmount).toBe(25)
})

test('for coins, the saved bonus is ticked; without one, the first is ticked and saved on their page', async () => {
  const shown = async (answer: BonusDepositDataBean) => {
    await load(answer)
    return [cards.crypto.card?.taskId, cards.crypto.isWithout]
  }
  expect(await shown(offers([1, 2], { marked: 2 }))).toEqual([2, false])
  expect(await shown(offers([1, 2], { withoutBonus: true }))).toEqual([undefined, true])
  resetPlayer()
  expect(await shown(offers([1, 2]))).toEqual([undefined, false])
  expect(tie).not.toHaveBeenCalled()
  state.currentPage = CurrentPageEnum.deposit_crypto
  await vi.waitFor(() => expect(tie.mock.calls).toEqual([['10', expect.anything(), false]]))
  expect(cards.crypto.card?.taskId).toBe(1)
})

test('for coins, the bonus that was tapped last is saved, and a refused one is unticked', async () => {
  await load(offers([1, 2, 3], { marked: 1 }))
  state.currentPage = CurrentPageEnum.deposit_crypto
  let held = ''
  // Only the first save is slow. If the second didn't wait for it, `20` would reach `held` after
  // `0`, the id sent for no bonus.
  tie.mockImplementationOnce(async (task) => {
    await new Promise((done) => setTimeout(done, 20))
    held = task
  })
  tie.mockImplementation(async (task) => void (held = task))
  // This list of bonuses is requested before the player chooses one, so it must not undo his choice.
  const old = load(offers([1, 2, 3], { marked: 1 }))
  choose(1)
  cards.setWithoutBonus(true)
  await old
  await vi.waitFor(() => expect([held, cards.crypto.isWithout]).toEqual(['0', true]))

  tie.mockRejectedValue(new NotSuccessException(500, 'refused'))
  choose(1)
  choose(2)
  // Two errors mean that both saves have been answered. The choice then falls back to the last one
  // that was accepted.
  await vi.waitFor(() => expect(KxToastWidget.showError).toHaveBeenCalledTimes(2))
  expect(cards.crypto.isWithout).toBe(true)
})
