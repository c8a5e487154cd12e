/*
 * Tests the wallet controller with mocked repositories: balances, exchange rates, the
 * first-deposit bonus, and responses that fail or come too late. Before each test a player is
 * logged in and a new controller loads the wallets and rates below. Tests then change the selected
 * currency, the session or a mock, and read the state that results.
 */
import { nextTick } from 'vue'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { BonusRepository } from '@/api/bonus/bonus_repository'
import { HomeReportEvent } from '@/api/home/home_report_event'
import { CurrencyRatioBean, WalletInfoBean } from '@/api/wallet/wallet_info_bean'
import { WalletRepository } from '@/api/wallet/wallet_repository'
import { locator } from '@/kernel/locator'
import { resetPlayer, session } from '@/session/session'
import { UserModel } from '@/session/user_model'
import { WalletController } from './wallet_controller'

const wallets = [
  ['PHP', 2, '0.7', '0.1'],
  ['JPY', 2, '1234567', null],
  ['USDT', 1, '10.5', '2'],
  ['BTC', 1, '0.00421873', '0'],
] as const
/**
 * The value of one unit in USDT. An amount is multiplied by the rate of its own currency and
 * divided by that of the target: 1200 INR * 0.012 / 1 = 14.4 USDT.
 */
const rates = { USDT: '1', INR: '0.012', BTC: '97000.5', XYZ: '' }

let wallet: WalletController
beforeEach(async () => {
  vi.spyOn(console, 'debug').mockImplementation(() => {})
  vi.spyOn(HomeReportEvent, 'refreshListCurrency').mockImplementation(() => {})
  vi.spyOn(WalletRepository, 'getWalletInfo').mockImplementation(async () =>
    wallets.map(([currency, type, amount, lockWallet]) => {
      return new WalletInfoBean({ currency, type, wallet: amount, lockWallet })
    }),
  )
  vi.spyOn(WalletRepository, 'getCurrencyRatioList').mockResolvedValue(
    Object.entries(rates).map(([currency, value]) => new CurrencyRatioBean({ currency, value })),
  )
  // Must come before the load, since `getWalletInfo` returns at once when nobody is logged in.
  session.user = new UserModel({ id: 7, token: 'token' })
  wallet = locator.put('WalletController', () => new WalletController())
  await Promise.all([wallet.getWalletInfo(), wallet.rates.getCurrencyRatioList()])
})
afterEach(() => {
  locator.clear()
  vi.restoreAllMocks()
})

// The case of the currency doesn't matter: "php" finds PHP, with 0.70 available and 0.70 + 0.10 =
// 0.80 in total. Locked money of null adds nothing, and a currency without a wallet, like EUR,
// shows 0.00.
test.each([
  ['', '0.00', '0.00'],
  ['php', '0.70', '0.80'],
  ['JPY', '1,234,567.00', '1,234,567.00'],
  ['usdt', '10.50', '12.50'],
  ['BTC', '0.00421873', '0.00421873'],
  ['EUR', '0.00', '0.00'],
])('the balance in "%s" is %s, and %s with the locked money', (currency, available, total) => {
  wallet.state.selectedCurrency = currency
  expect([wallet.state.availableBalance, wallet.state.totalBalance]).toEqual([available, total])
})

// Within one currency the amount comes back unchanged, even for EUR, which has no rate, and
// whatever the case of the letters.
test.each([
  ['INR', 'USDT', 1200, 14.4],
  ['USDT', 'INR', '100', 8333.333333333334],
  ['BTC', 'USDT', '0.00000001', 0.000970005],
  ['INR', 'INR', 4.35, 4.35],
  ['EUR', 'eur', 4.35, 4.35],
  ['INR', 'XYZ', 1, null],
  ['XYZ', 'INR', 1, null],
  ['', '', 1, null],
])('from %s to %s, %s is %s', (from, to, amount, result) => {
  expect(wallet.currencyAmountExchange(from, to, 'test', amount)).toBe(result)
})

test('the first-deposit bonus shows its highest percentage, and locks games only for its own currency', async () => {
  const config = {
    gameIds: [12, 15],
    rewardCurrency: 'USDT',
    firstChargeRebateConfigList: [{ bonusRatio: 50 }, { bonusRatio: 100 }, {}],
  }
  // The first entry isn't valid JSON. It must be passed over without an error, so that the second
  // one is still used.
  const detailList = [{ rewardConfig: 'of an earlier one' }, { rewardConfig: JSON.stringify(config) }]
  const load = vi.spyOn(BonusRepository, 'getPlayerFirstChargeRebateTask').mockResolvedValue({ detailList })
  wallet.state.selectedCurrency = 'usdt'
  await wallet.checkFirstDeposit()
  await wallet.checkFirstDeposit()
  // The second check must not load the task again.
  expect(load).toHaveBeenCalledOnce()
  expect(wallet.firstDeposit.state).toMatchObject({
    firstDepositAnimation: true,
    firstDepositRatioText: '100.0%',
  })
  // Game 12 is in `gameIds` and stays open; 13 isn't, so it is locked while USDT, the reward
  // currency, is selected.
  expect([12, 13].map((id) => wallet.isLockedGame(id))).toEqual([false, true])

  wallet.state.selectedCurrency = 'PHP'
  // Lets the watchers react to the new currency before the lock is read.
  await nextTick()
  expect(wallet.isLockedGame(13)).toBe(false)

  // 13 isn't in this list either, but a list of just -1 must not lock it.
  wallet.firstDeposit.state.lockGameIds = [-1]
  expect(wallet.isLockedGame(13)).toBe(false)

  wallet.state.selectedCurrency = 'USDT'
  await nextTick()
  // With the reward currency selected again, an empty task list must leave 13 unlocked.
  load.mockResolvedValue({ detailList: [] })
  await wallet.firstDeposit.getPlayerFirstChargeTask()
  expect(wallet.isLockedGame(13)).toBe(false)

  wallet.firstDeposit.stopFirstDepositAnimation()
  expect(wallet.firstDeposit.state).toMatchObject({ firstDepositAnimation: false, firstDepositTask: {} })
})

// The wallets from the setup are still there during the first failure, so loading ends and they
// stay visible. After the reset the list is empty, so the same failure leaves `walletLoading` on.
test('after a failed load the old balance stays, and an unknown balance is not shown as 0', async () => {
  vi.mocked(WalletRepository.getWalletInfo).mockRejectedValue(new Error('no line'))
  await expect(wallet.doClickWalletRefresh()).rejects.toThrow('no line')
  expect(wallet.state.walletLoading).toBe(false)

  resetPlayer()
  await expect(wallet.getWalletInfo()).rejects.toThrow('no line')
  expect(wallet.state.walletLoading).toBe(true)
  // An empty list is an answer as well: it ends the loading, although there are still no wallets.
  vi.mocked(WalletRepository.getWalletInfo).mockResolvedValue([])
  await wallet.getWalletInfo()
  expect(wallet.state.walletLoading).toBe(false)
})

test('balances that arrive after a logout are ignored', async () => {
  // Holds the `resolve` of the pending request, so that the test decides when the balances arrive.
  let answer = (_wallets: WalletInfoBean[]) => {}
  vi.mocked(WalletRepository.getWalletInfo).mockReturnValue(new Promise((done) => (answer = done)))
  const refresh = wallet.doClickWalletRefresh()
  expect(wallet.state.walletLoading).toBe(true)
  session.user = new UserModel()
  // The reset raises both request counters above the number of the pending request. If that was 3,
  // they become 4, and the answer is dropped because 3 < 4.
  resetPlayer()
  answer([new WalletInfoBean({ currency: 'PHP', wallet: '99' })])
  await refresh
  expect(wallet.state).toMatchObject({ walletList: [], walletLoading: false })
  // The rates don't belong to the player, so they outlast the reset.
  expect(wallet.currencyAmountExchange('INR', 'USDT', 'test', 1)).toBe(0.012)
})
