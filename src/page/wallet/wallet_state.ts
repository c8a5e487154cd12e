import type { AcccountInfo, WalletInfoBean } from '@/api/wallet/wallet_info_bean'
import { exactSum } from '@/common/amounts/exact_amounts'
import { WalletCurrency } from '@/common/amounts/wallet_currency'
import { State } from '@/kernel/controller'
import { KxSharedPrefsUtil } from '@/kernel/preferences'

/** The player's balances and selected currency. */
export class WalletState extends State {
  /** The code of the selected currency, in upper or lower case. */
  selectedCurrency = ''
  /** The kind of the selected currency: 1 is crypto, 2 is fiat money. */
  selectedCurrencyType = 1
  walletList: WalletInfoBean[] = []
  /**
   * Whether loading dots are shown in place of the balances: during the first load, and when the player reloads them.
   * Other reloads leave the old balances on the screen.
   */
  walletLoading = false
  /** Whether the balances could not be loaded, and there are no older ones to show. */
  walletFailed = false

  /** The player's account data, such as his e-mail address and phone number. `null` until it has loaded. */
  accountInfo: AcccountInfo | null = null

  /** `false` while the wallets load for the first time: `walletList` is then empty even if the player has wallets. */
  get isTold() {
    return this.walletList.length > 0 || !this.walletLoading
  }

  walletOf(currency: string) {
    return this.walletList.find((wallet) => wallet.currency?.toUpperCase() === currency.toUpperCase())
  }

  /** The balance in the selected currency, including the locked bonus. The text has no currency sign. */
  get totalBalance() {
    const wallet = this.walletOf(this.selectedCurrency)
    return this._shown(exactSum(wallet?.wallet ?? '0', wallet?.lockWallet ?? '0'))
  }

  get availableBalance() {
    return this._shown(this.walletOf(this.selectedCurrency)?.wallet ?? '0')
  }

  /** Saves the selected currency for the next start of the app. */
  keepCurrency() {
    void KxSharedPrefsUtil.setString('Currency', this.selectedCurrency)
    void KxSharedPrefsUtil.setInt('CurrencyType', this.selectedCurrencyType)
  }

  private _shown(amount: string) {
    return WalletCurrency.amountByType(amount, this.selectedCurrency.toLowerCase(), { showLegalType: false })
  }
}
