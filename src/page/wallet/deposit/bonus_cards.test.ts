import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { BonusDepositDataBean } from '@/api/bonus/deposit_bonus_beans'
import { BonusRepository } from '@/api/bonus/bonus_repository'
import { CurrencyRatioBean } from '@/api/wallet/wallet_info_bean'
import { KxToastWidget } from '@/common/toasts/kx_toast_widget'
import { KxSharedPrefsUtil } from '@/kernel/preferences'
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

const state = { currentPage: CurrentPageEnum.deposit_fiat, currencies: { deposit_fiat: 'PHP' } }
let cards: BonusCards
beforeEach(() => {
  const rates = new Rates()
  rates.state.currencyRatioList = Object.entries({ USDT: '1', PHP: '0.03' }).map(
    ([currency, value]) => new CurrencyRatioBean({ currency, value }),
  )
  cards = new BonusCards({ state, wallet: { rates } } as never)
  state.currentPage = CurrentPageEnum.deposit_fiat
})
afterEach(() => void vi.restoreAllMocks())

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

test('a crypto card is tied at once; one that could not be is given back', async () => {
  const toast = vi.spyOn(KxToastWidget, 'showError').mockImplementation(() => {})
  const tie = vi.spyOn(BonusRepository, 'relateRechargeTask').mockResolvedValue()
  await load(false)
  state.currentPage = CurrentPageEnum.deposit_crypto
  cards.selectDepositActivityCard(3)
  expect(tie).not.toHaveBeenCalled()
  cards.selectDepositActivityCard(0)
  cards.selectDepositActivityCard(1)
  await vi.waitFor(() => expect(tie.mock.calls.map(([task]) => task)).toEqual(['10', '20']))

  tie.mockRejectedValueOnce(new Error('refused'))
  cards.selectDepositActivityCard(2)
  await vi.waitFor(() => expect(toast).toHaveBeenCalledOnce())
  expect([cards.crypto.selectedDepositIndex, cards.fiat.selectedDepositIndex]).toEqual([1, 0])
})
