import { reactive } from 'vue'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { BonusDepositDataBean } from '@/api/bonus/deposit_bonus_beans'
import { BonusRepository } from '@/api/bonus/bonus_repository'
import { CurrencyRatioBean } from '@/api/wallet/wallet_info_bean'
import { KxToastWidget } from '@/common/toasts/kx_toast_widget'
import { isSure } from '@/common/dialogs/is_sure'
import { closeController, startController } from '@/kernel/controller'
import { KxSharedPrefsUtil } from '@/kernel/preferences'
import { NetworkErrorType, NotSuccessException } from '@/network/response'
import { preferencesStore } from '@/platform/stores'
import { resetPlayer } from '@/session/session'
import { Rates } from '../rates/rates'
import { CurrentPageEnum } from '../current_page'
import { BonusCards } from './bonus_cards'

vi.mock('@/common/dialogs/is_sure', () => ({ isSure: vi.fn() }))

const rewardConfig = JSON.stringify({
  rewardType: 2,
  rewardCurrency: 'USDT',
  firstChargeRebateConfigList: [{ minRechargeAmount: 2, maxRechargeAmount: 1000, bonusRatio: 10 }],
})
const card = (taskId: number, isSelect = false) => ({
  taskId,
  taskPushId: taskId * 10,
  taskType: 9,
  minDeposit: '2',
  bonusLimit: '100',
  isSelect,
  rewardConfig,
})
const offers = (tasks: number[], { marked = 0, withoutBonus = false } = {}) =>
  BonusDepositDataBean.fromJson({
    withoutBonus,
    detailList: tasks.map((taskId) => card(taskId, taskId === marked)),
  })

const state = reactive({ currentPage: CurrentPageEnum.deposit_fiat, currencies: { deposit_fiat: 'PHP' } })
let cards: BonusCards
const list = vi.spyOn(BonusRepository, 'listRechargeTasks')
const tie = vi.spyOn(BonusRepository, 'relateRechargeTask')
beforeEach(() => {
  vi.spyOn(preferencesStore, 'set').mockResolvedValue()
  vi.spyOn(preferencesStore, 'remove').mockResolvedValue()
  vi.spyOn(KxToastWidget, 'showError').mockReturnValue()
  tie.mockReset().mockResolvedValue()
  const rates = new Rates()
  rates.state.currencyRatioList = Object.entries({ USDT: '1', PHP: '0.03' }).map(
    ([currency, value]) => new CurrencyRatioBean({ currency, value }),
  )
  cards = new BonusCards({ state, wallet: { rates } } as never)
  state.currentPage = CurrentPageEnum.deposit_fiat
  startController(cards)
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

test('only the player changes his choice; the first card serves who has made none', async () => {
  expect([await load(offers([1, 2])), await load(offers([2, 3]))]).toEqual(['10', '20'])
  choose(1)
  expect([await load(offers([4, 3, 2])), await load(offers([4, 2]))]).toEqual(['30', null])
  cards.setWithoutBonus(true)
  expect(await load(offers([1, 2]))).toBe('')

  await KxSharedPrefsUtil.setInt('bonus_taskId', 2)
  expect(await load(offers([1, 2]))).toBe('20')
  choose(0)
  expect(await load(offers([1, 2]))).toBe('10')
  resetPlayer()
  expect(await load(offers([3, 1]))).toBe('30')
})

test('an order waits for the offers, and goes without a bonus only if the player says so', async () => {
  const refused = new NotSuccessException(500, 'refused')
  const asked = vi.mocked(isSure).mockReset().mockResolvedValue(false)
  list.mockRejectedValueOnce(refused).mockResolvedValueOnce(offers([1, 2]))
  await cards.listRechargeTasks().catch(() => {})
  expect(cards.getDepositTaskId()).toBeNull()
  expect(await cards.taskForOrder()).toBe('10')

  // He looks at another app while the first answer is on its way.
  resetPlayer()
  let answer = () => {}
  const slow = new Promise<BonusDepositDataBean>((done) => (answer = () => done(offers([2]))))
  list.mockResolvedValueOnce(offers([1])).mockReturnValueOnce(slow)
  void cards.listRechargeTasks()
  const task = cards.taskForOrder()
  void cards.listRechargeTasks()
  setTimeout(answer, 20)
  expect(await task).toBe('20')
  expect(asked).not.toHaveBeenCalled()

  resetPlayer()
  list.mockRejectedValue(refused)
  await cards.listRechargeTasks().catch(() => {})
  expect(await cards.taskForOrder()).toBeNull()
  expect(asked).toHaveBeenLastCalledWith('wallet_bonus_unknown')

  await load(offers([1, 2]))
  choose(1)
  await load(offers([1]))
  expect(await cards.taskForOrder()).toBeNull()
  expect(asked).toHaveBeenLastCalledWith('wallet_bonus_gone')
  asked.mockResolvedValue(true)
  expect([await cards.taskForOrder(), cards.fiat.isWithout]).toEqual(['', true])

  // Another phone has used the card that shows, and the page is just about to learn it.
  resetPlayer()
  asked.mockResolvedValue(false)
  await load(offers([1, 2]))
  list.mockResolvedValue(offers([2]))
  void cards.listRechargeTasks()
  expect([await cards.taskForOrder(), await cards.taskForOrder()]).toEqual([null, '20'])
})

test('coins bring the marked card, or none; the server is told at a tap only', async () => {
  await KxSharedPrefsUtil.setInt('bonus_taskId', 2)
  state.currentPage = CurrentPageEnum.deposit_crypto
  const shown = async (answer: BonusDepositDataBean) => {
    await load(answer)
    return [cards.crypto.card?.taskId, cards.crypto.isWithout]
  }
  expect([
    await shown(offers([1, 2])),
    await shown(offers([1, 2], { marked: 2 })),
    await shown(offers([1, 2], { withoutBonus: true })),
  ]).toEqual([
    [undefined, false],
    [2, false],
    [undefined, true],
  ])
  expect(tie).not.toHaveBeenCalled()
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

  tie.mockRejectedValueOnce(NetworkErrorType.networkError.toException())
  choose(3)
  await load(offers([1, 2, 3, 4], { marked: 1 }))
  await vi.advanceTimersByTimeAsync(5000)
  expect([held, cards.crypto.card?.taskId]).toEqual([['40', false], 4])
})
