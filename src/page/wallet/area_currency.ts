import { VipRepository } from '@/api/vip/vip_repository'
import type { WalletInfoBean } from '@/api/wallet/wallet_info_bean'
import { Controller } from '@/kernel/controller'
import { reportError } from '@/kernel/logger'
import { KxSharedPrefsUtil } from '@/kernel/preferences'
import { withRetries } from '@/network/with_retries'
import { session } from '@/session/session'
import type { WalletController } from './wallet_controller'

/** The same request as the wallet's own: a newer one may replace that, and the choice would miss its answer. */
async function loadWallets() {
  const { WalletRepository } = await import('@/api/wallet/wallet_repository')
  return WalletRepository.getWalletInfo()
}

/** The currency that the player works in before choosing another. */
export class AreaCurrency extends Controller {
  constructor(private readonly _wallet: WalletController) {
    super()
  }

  /**
   * Opens the wallet at once in the currency that the player has used last, else in that of the player's area, as soon
   * as `site` has loaded the site's own. Gives the player's account, or nothing when somebody else plays by then.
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

  /** Whatever the player has chosen since the start stays. */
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
