/*
 * Checks with which currency and wallet type the wallet opens, by running `getAreaBean` against
 * mocked answers for the account and the wallets. A selected currency, the stored one, the area
 * and the operator's settings take precedence in that order, and each row of the table lets a
 * different one win. State and stored preference are both checked, because they can differ.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { VipUserInfoBean } from '@/api/vip/vip_beans'
import { VipRepository } from '@/api/vip/vip_repository'
import { WalletInfoBean } from '@/api/wallet/wallet_info_bean'
import { WalletRepository } from '@/api/wallet/wallet_repository'
import { KxSharedPrefsUtil } from '@/kernel/preferences'
import { preferencesStore } from '@/platform/stores'
import { HallPlatformBean } from '@/session/hall_platform_bean'
import { session } from '@/session/session'
import { UserModel } from '@/session/user_model'
import { WalletController } from './wallet_controller'

preferencesStore.set = async () => {}
const wallets = [
  new WalletInfoBean({ currency: 'PHP', type: 2 }),
  new WalletInfoBean({ currency: 'USDT', type: 1 }),
]
const later = () => new Promise((done) => setTimeout(done, 10))

afterEach(() => {
  session.user = new UserModel()
})

// A wallet is found regardless of case, so `php` gets type 2 but keeps its spelling. EUR has no
// wallet, so the operator's currency replaces it. BTC has none either, yet it stays selected with
// the type that the state already had, and the stored USDT isn't overwritten.
test.each([
  { area: 'php', shown: 'php', type: 2, stored: 'php' },
  { area: 'EUR', shown: 'USDT', type: 1, stored: 'USDT' },
  { area: 'PHP', last: 'USDT', shown: 'USDT', type: 1, stored: 'USDT' },
  { area: 'PHP', last: 'USDT', selected: 'BTC', shown: 'BTC', type: 1, stored: 'USDT' },
])(
  'the wallet opens in the right currency: %o',
  async ({ area, last = '', selected = '', shown, type, stored }) => {
    const wallet = new WalletController()
    const { state } = wallet
    state.selectedCurrency = selected
    vi.spyOn(wallet, 'doClickWalletRefresh').mockResolvedValue()
    // The wallets and the operator's settings load later than the player's account.
    vi.spyOn(WalletRepository, 'getWalletInfo').mockImplementation(() => later().then(() => wallets))
    // If the settings were read before `site` resolves, the second row would end with EUR.
    session.site = new HallPlatformBean({ currency: 'EUR' })
    const site = later().then(() => (session.site = new HallPlatformBean({ currency: 'USDT' })))
    session.user = new UserModel({ id: 7, token: 'token' })
    vi.spyOn(VipRepository, 'fetchUserInfo').mockResolvedValue(new VipUserInfoBean({ areaCurrency: area }))
    await KxSharedPrefsUtil.setString('Currency', last)
    await KxSharedPrefsUtil.setInt('CurrencyType', 0)

    await wallet.areaCurrency.getAreaBean(site)
    expect(state).toMatchObject({ selectedCurrency: shown, selectedCurrencyType: type })
    expect(KxSharedPrefsUtil.getString('Currency')).toBe(stored)
  },
)

// The stored currency is taken before the first `await`, so a refused account request can't
// prevent it.
test('the last used currency is selected even if the server does not answer', async () => {
  const wallet = new WalletController()
  vi.spyOn(wallet, 'doClickWalletRefresh').mockResolvedValue()
  vi.spyOn(VipRepository, 'fetchUserInfo').mockRejectedValue(new Error('refused'))
  await KxSharedPrefsUtil.setString('Currency', 'usdt')
  await expect(wallet.areaCurrency.getAreaBean()).rejects.toThrow('refused')
  expect(wallet.state.selectedCurrency).toBe('usdt')
})
