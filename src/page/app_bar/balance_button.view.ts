/*
 * Operates the balance button and its currency list in a browser, with three fixed wallets. The
 * controllers and the wallets are set up once, while the button is rendered again for each test.
 * The tests therefore build on each other: the first one selects PHP, and the later ones start
 * from that choice.
 */
import { beforeAll, beforeEach, expect, test, vi } from 'vitest'
import { render } from 'vitest-browser-vue'
import { page } from 'vitest/browser'
import { BonusRepository } from '@/api/bonus/bonus_repository'
import { ReportEvent } from '@/api/report/report_event'
import { CurrencyRatioBean, WalletInfoBean } from '@/api/wallet/wallet_info_bean'
import { WalletRepository } from '@/api/wallet/wallet_repository'
import { Controller } from '@/kernel/controller'
import { EventBusUtils } from '@/kernel/event_bus'
import Layers from '@/kernel/layers.vue'
import { locator } from '@/kernel/locator'
import { KxSharedPrefsUtil } from '@/kernel/preferences'
import { WalletController } from '@/page/wallet/wallet_controller'
import { session } from '@/session/session'
import { UserModel } from '@/session/user_model'
import BalanceButton from './balance_button.vue'

const wallet = (currency: string, wallet: string, lockWallet: string, type: number) =>
  new WalletInfoBean({ currency, wallet, lockWallet, type })
class Root extends Controller {}
const closed = vi.fn<() => void>()

beforeAll(() => {
  vi.spyOn(console, 'debug').mockImplementation(() => {})
  vi.spyOn(ReportEvent, 'submit').mockResolvedValue()
  vi.spyOn(BonusRepository, 'getPlayerFirstChargeRebateTask').mockResolvedValue({})
  vi.spyOn(WalletRepository, 'getCurrencyRatioList').mockResolvedValue([
    new CurrencyRatioBean({ currency: 'USDT', value: '1' }),
  ])
  vi.spyOn(WalletRepository, 'getWalletInfo').mockResolvedValue([
    wallet('PHP', '0.7', '0.1', 2),
    wallet('USDT', '10.5', '0', 1),
    wallet('USD', '0', '0', 2),
  ])
  // The tests take this event as the sign that the list has closed.
  EventBusUtils.listen({ 'refresh-game': closed })
  session.user = new UserModel({ id: 7, token: 'token' })
  locator.put('RootController', () => new Root() as never)
  const { state } = locator.put('WalletController', () => new WalletController())
  // In lower case, unlike the wallet's 'USDT': the selection has to be matched regardless of case.
  state.selectedCurrency = 'usdt'
})
beforeEach(() => {
  render(Layers)
  render(BalanceButton)
})

const pill = () => document.querySelector('.choice')!
const listed = () => [...document.querySelectorAll('.pick > span')].map((code) => code.textContent)

test('the player picks a currency, which stays selected', async () => {
  await page.getByRole('button', { name: '10.50' }).click()
  // The selected currency comes first, although PHP was loaded before it. Once PHP is selected, it
  // leads the list in the next test.
  await expect.poll(listed).toEqual(['USDT', 'PHP', 'USD'])
  expect(pill().ariaExpanded).toBe('true')
  await page.getByRole('button', { name: 'Hide Zero Balances' }).click()
  // Only USD has nothing in either amount.
  await expect.poll(listed).toEqual(['USDT', 'PHP'])
  // Lower-case letters from within the code have to find PHP, which is picked below.
  await page.getByPlaceholder('Search Currencies').fill('hp')
  // Filtering and searching leave the list open, so the event mustn't have been fired yet.
  expect(closed).not.toHaveBeenCalled()

  await page.getByRole('button', { name: 'PHP' }).click()
  // The amount includes the locked part: 0.7 + 0.1. As floating-point numbers these give
  // 0.7999999999999999, so cutting off the digits instead of rounding would show 0.79.
  await expect.poll(() => pill().textContent).toBe('0.80')
  expect(pill().ariaExpanded).toBe('false')
  expect(closed).toHaveBeenCalledOnce()
  // The choice is stored as the code in lower case and the wallet's `type`, which is 2 for PHP
  // above.
  expect([KxSharedPrefsUtil.getString('Currency'), KxSharedPrefsUtil.getInt('CurrencyType')]).toEqual([
    'php',
    2,
  ])
})

test('a tap beside the list changes nothing', async () => {
  await page.getByRole('button', { name: '0.80' }).click()
  await expect.poll(listed).toEqual(['PHP', 'USDT', 'USD'])
  document.querySelector<HTMLElement>('.mask')!.click()
  // `closed` still counts the call from the test before, so this tap adds the second one.
  await expect.poll(() => closed.mock.calls.length).toBe(2)
  expect(pill().textContent).toBe('0.80')
})

test('wallets that load late appear in the open list', async () => {
  const { state } = locator.find('WalletController')
  const { walletList } = state
  // Puts the shared state back to the moment before the wallets arrive. The loaded list is kept
  // aside and restored below.
  Object.assign(state, { walletList: [], walletLoading: true })
  document.querySelector<HTMLElement>('.choice')!.click()
  await page.getByPlaceholder('Search Currencies').findElement()
  // An empty list mustn't show a paragraph of text as long as the wallets are loading.
  expect(document.querySelector('.kx-pop-wallet p')).toBeNull()
  Object.assign(state, { walletList, walletLoading: false })
  // The list has stayed open, so it has to follow the state without another tap.
  await expect.poll(listed).toEqual(['PHP', 'USDT', 'USD'])
})
