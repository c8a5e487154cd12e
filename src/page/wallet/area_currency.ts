import { VipRepository } from '@/api/vip/vip_repository'
import type { WalletInfoBean } from '@/api/wallet/wallet_info_bean'
import { Controller } from '@/kernel/controller'
import { reportError } from '@/kernel/logger'
import { KxSharedPrefsUtil } from '@/kernel/preferences'
import { withRetries } from '@/network/with_retries'
import { session } from '@/session/session'
import type { WalletController } from './wallet_controller'

/**
 * Loads the wallets and always returns the response. `WalletController` would drop it if a newer request had been
 * answered first.
 */
async function loadWallets() {
  const { WalletRepository } = await import('@/api/wallet/wallet_repository')
  return WalletRepository.getWalletInfo()
}

/** Selects a currency for the player until he chooses one himself. */
export class AreaCurrency extends Controller {
  constructor(private readonly _wallet: WalletController) {
    super()
  }

  /**
   * Selects the currency that the player used most recently. If there is none, selects the currency of his area.
   * `site` resolves when the operator's settings have loaded. Returns the player's account, or `null` if he has
   * logged out meanwhile.
   */
  async getAreaBean(site?: Promise<unknown>) {
    const { token } = session.user
    this._wallet.doClickWalletRefresh().catch(reportError)
    this._takeLastUsed()
    const [account, wallets] = await Promise.all([
      withRetries(() => VipRepository.fetchUserInfo()),
      withRetries(loadWallets),
      site,
    ])
    if (session.user.token !== token) return null
    this._choose(account.areaCurrency ?? '', wallets)
    return account
  }

  /** Selects the currency that the player used most recently, unless a currency is already selected. */
  private _takeLastUsed() {
    const { state } = this._wallet
    const lastUsed = KxSharedPrefsUtil.getString('Currency')
    if (state.selectedCurrency || !lastUsed) return
    state.selectedCurrency = lastUsed
    state.selectedCurrencyType = KxSharedPrefsUtil.getInt('CurrencyType') || state.selectedCurrencyType
  }

  private _choose(areaCurrency: string, wallets: WalletInfoBean[]) {
    const walletOf = (code: string) =>
      wallets.find(({ currency }) => currency?.toUpperCase() === code.toUpperCase())
    const area = (walletOf(areaCurrency) ? areaCurrency : session.site.currency) ?? ''
    void KxSharedPrefsUtil.setString('areaCurrency', area)
    const { state } = this._wallet
    if (!state.selectedCurrency) {
      state.selectedCurrency = area
      void KxSharedPrefsUtil.setString('Currency', area)
    }
    state.selectedCurrencyType = walletOf(state.selectedCurrency)?.type ?? state.selectedCurrencyType
  }
}
