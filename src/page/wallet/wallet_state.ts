import type { WalletInfoBean } from '@/api/wallet/wallet_info_bean'
import { exactSum } from '@/common/amounts/exact_amounts'
import { WalletCurrency } from '@/common/amounts/wallet_currency'
import { State } from '@/kernel/controller'
import { KxSharedPrefsUtil } from '@/kernel/preferences'

/** What every page that shows money reads. */
export class WalletState extends State {
  /** The currency that the player works in, as upper or lower case letters. */
  selectedCurrency = ''
  /** 1 crypto, 2 fiat. */
  selectedCurrencyType = 1
  walletList: WalletInfoBean[] = []
  /** The player has asked for a refresh, or no balance has come yet: "0.00" would be wrong. */
  walletLoading = false
  /** No balance is known, and the last question for one has failed. */
  walletFailed = false

  /** Before that, no wallets doesn't mean none. */
  get isTold() {
    return this.walletList.length > 0 || !this.walletLoading
  }

  walletOf(currency: string) {
    return this.walletList.find((wallet) => wallet.currency?.toUpperCase() === currency.toUpperCase())
  }

  /** Of the selected currency, locked money included, without a currency sign. */
  get totalBalance() {
    const wallet = this.walletOf(this.selectedCurrency)
    return this._shown(exactSum(wallet?.wallet ?? '0', wallet?.lockWallet ?? '0'))
  }

  get availableBalance() {
    return this._shown(this.walletOf(this.selectedCurrency)?.wallet ?? '0')
  }

  /** The next start opens the wallet in this currency. */
  keepCurrency() {
    void KxSharedPrefsUtil.setString('Currency', this.selectedCurrency)
    void KxSharedPrefsUtil.setInt('CurrencyType', this.selectedCurrencyType)
  }

  private _shown(amount: string) {
    return WalletCurrency.amountByType(amount, this.selectedCurrency.toLowerCase(), { showLegalType: false })
  }
}
