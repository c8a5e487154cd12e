import { reactive } from 'vue'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { BonusDepositDataBean } from '@/api/bonus/deposit_bonus_beans'
import { BonusRepository } from '@/api/bonus/bonus_repository'
import { CurrencyRatioBean } from '@/api/wallet/wallet_info_bean'
import { KxToastWidget } from '@/common/toasts/kx_toast_widget'
import { closeController, startController } from '@/kernel/controller'
import { KxSharedPrefsUtil } from '@/kernel/preferences'
import { NetworkErrorType, NotSuccessException } from '@/network/response'
import { preferencesStore } from '@/platform/stores'
import { Rates } from '../rates/rates'
import { CurrentPageEnum } from '../current_page'
import { BonusCards } from './bonus_cards'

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
const offers = (withoutBonus: boolean | null) =>
  BonusDepositDataBean.fromJson({
    withoutBonus,
    detailList: [card(1), card(2, true), card(3), card(4, true)],
  })

const state = reactive({ currentPage: CurrentPageEnum.deposit_fiat, currencies: { deposit_fiat: 'PHP' } })
let cards: BonusCards
beforeEach(() => {
  vi.spyOn(preferencesStore, 'set').mockResolvedValue()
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
  vi.restoreAllMocks()
  vi.useRealTimers()
})

async function load(withoutBonus: boolean | null, wanted?: number) {
  vi.spyOn(BonusRepository, 'listRechargeTasks').mockResolvedValue(offers(withoutBonus))
  vi.spyOn(KxSharedPrefsUtil, 'getInt').mockReturnValue(wanted ?? null)
  await cards.listRechargeTasks()
  return [cards.fiat.selectedDepositIndex, cards.crypto.selectedDepositIndex]
}

test('the bonus centre’s wish comes first, then what the server has tied', async () => {
  expect(await load(false, 3)).toEqual([2, 2])
  expect(await load(false)).toEqual([0, 3])
  expect(await load(null, 3)).toEqual([0, 0])
})

test('a fiat deposit names the taken card, and promises its bonus in its own currency', async () => {
  await load(false)
  cards.selectDepositActivityCard(2)
  expect(cards.getDepositTaskId()).toBe('30')
  // 2 USDT are 66.67 PHP, cut to whole ones.
  expect([65, 66, 1000].map((amount) => cards.getDepositActivityExtraValue(amount))).toEqual([0, 6.6, 100])
  cards.setWithoutBonus(true)
  expect([cards.getDepositTaskId(), cards.getDepositActivityExtraValue(1000)]).toEqual(['', 0])
  cards.setWithoutBonus(false)
  expect(cards.getDepositTaskId()).toBe('10')

  cards.selectDepositActivityCard(2)
  await cards.listRechargeTasks({ keepsChoice: true })
  expect(cards.getDepositTaskId()).toBe('30')
})

test('with coins the server gives the card that is framed, or none, whatever happens on the way', async () => {
  vi.useFakeTimers()
  const toast = vi.spyOn(KxToastWidget, 'showError').mockImplementation(() => {})
  let held = ['40', false]
  const tie = vi
    .spyOn(BonusRepository, 'relateRechargeTask')
    .mockImplementation(async (task, _, without) => void (held = [task, without]))
  const settled = async () => {
    await vi.advanceTimersByTimeAsync(10)
    return held
  }
  await load(false, 3)
  cards.selectDepositActivityCard(0)
  expect(await settled()).toEqual(['40', false])
  state.currentPage = CurrentPageEnum.deposit_crypto
  expect(await settled()).toEqual(['30', false])
  cards.selectDepositActivityCard(0)
  cards.selectDepositActivityCard(1)
  expect(await settled()).toEqual(['20', false])
  cards.setWithoutBonus(true)
  expect(await settled()).toEqual(['0', true])
  cards.setWithoutBonus(false)
  expect(await settled()).toEqual(['10', false])

  tie.mockRejectedValueOnce(new NotSuccessException(500, 'refused'))
  cards.selectDepositActivityCard(2)
  expect([await settled(), cards.crypto.selectedDepositIndex]).toEqual([['10', false], 0])
  expect(toast).toHaveBeenCalledOnce()

  tie.mockRejectedValueOnce(NetworkErrorType.networkError.toException())
  cards.selectDepositActivityCard(3)
  await vi.advanceTimersByTimeAsync(5000)
  expect([held, cards.crypto.selectedDepositIndex]).toEqual([['40', false], 3])
  expect(tie).toHaveBeenCalledTimes(7)
})

test('coins that are on their way keep what was chosen for them when the wallet opens again', async () => {
  const tie = vi.spyOn(BonusRepository, 'relateRechargeTask').mockResolvedValue()
  await load(false)
  state.currentPage = CurrentPageEnum.deposit_crypto
  cards.setWithoutBonus(true)
  await vi.waitFor(() => expect(tie).toHaveBeenCalledOnce())
  await load(false)
  expect([cards.crypto.activitySelected, cards.fiat.activitySelected]).toEqual([false, true])
})
