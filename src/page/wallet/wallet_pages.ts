import { assign } from '@/kernel/assign'
import type { WalletInfoBean } from '@/api/wallet/wallet_info_bean'
import { TipConfigEntity } from '@/api/wallet/wallet_records_entity'
import { WalletRepository } from '@/api/wallet/wallet_repository'
import { KxToastWidget } from '@/common/toasts/kx_toast_widget'
import { onceMoving } from '@/kernel/after_frame'
import { Controller, State } from '@/kernel/controller'
import { locator } from '@/kernel/locator'
import { KxSharedPrefsUtil } from '@/kernel/preferences'
import { latest } from '@/kernel/requests'
import { NetworkErrorType, NotSuccessException } from '@/network/response'
import { showRefusal } from '@/network/show_refusal'
import { onPlayerReset, session } from '@/session/session'
import { CurrentPageEnum, kindOf, PAGES_OF } from './current_page'
import { Deposit } from './deposit/deposit'
import type { WantedOffer } from './deposit/deposit_for'
import { logFailure } from './log_failure'
import { type CurrencyKind, pageCurrency } from './rates/page_currency'
import { Withdrawal } from './withdrawal/withdrawal'

declare module '@/kernel/locator' {
  interface Controllers {
    WalletPages: WalletPages
  }
}

const HAS_TIPS = 'has_tips'

export class WalletPagesState extends State {
  /** Whether the wallet is on the screen. */
  isOpen = false
  currentPage = CurrentPageEnum.deposit_fiat
  /** The page of the wallet that was open before the current one. */
  pageBefore = CurrentPageEnum.deposit_fiat
  /** The selected currency of each page, in capital letters. Cleared whenever the wallet is opened or closed. */
  currencies: Partial<Record<CurrentPageEnum, string>> = {}
  /** Whether an error message with a retry button replaces the pages, because the phone is offline. */
  isNetworkError = false
  /** Until this has loaded, it only tells whether the operator allowed tips the last time. */
  tipConfig = new TipConfigEntity({ status: KxSharedPrefsUtil.getBool(HAS_TIPS) ?? true })
}

/** The data that the wallet's pages share. Created when the first of them opens, and kept until the app closes. */
export class WalletPages extends Controller {
  readonly state = new WalletPagesState()
  readonly wallet = locator.find('WalletController')
  readonly deposit = this.part(new Deposit(this))
  readonly withdrawal = this.part(new Withdrawal(this))

  private readonly _newestTips = latest()
  private readonly _newestAccount = latest()

  override onInit() {
    onPlayerReset(() => {
      this._newestTips.drop()
      this._newestAccount.drop()
      assign(this.state, new WalletPagesState())
    })
    this.watch(
      () => this.state.currentPage,
      (_, before) => (this.state.pageBefore = before!),
    )
    const { state: wallet } = this.wallet
    this.watch(
      () =>
        this.state.isOpen && [
          this.state.currentPage,
          wallet.isTold,
          wallet.walletList,
          wallet.selectedCurrency,
        ],
      (isOpen) => isOpen && this.getFilteredCurrencyList(),
    )
  }

  open(currentPage = CurrentPageEnum.deposit_fiat, offer?: WantedOffer) {
    this.deposit.bonus.open(offer)
    assign(this.state, { isOpen: true, currentPage, currencies: {} })
    void this.getWalletData()
  }

  close() {
    assign(this.state, { isOpen: false, currentPage: CurrentPageEnum.deposit_fiat, currencies: {} })
  }

  /** Reloads the data of all pages. Old data stay on the screen until new data have loaded. */
  async getWalletData() {
    this.state.isNetworkError = false
    const { wallet, deposit, withdrawal } = this
    const wallets = wallet.getWalletInfo().catch((error) => {
      if (!wallet.state.walletList.length) this.noticeFailure(error)
    })
    const loads = [wallets, wallet.rates.getCurrencyRatioList(), deposit.load(), withdrawal.load()]
    // These two requests can wait until the page has started to slide in: their data aren't visible at first.
    const unseen = new Promise<void>(onceMoving).then(() =>
      Promise.all([
        this.fetchTipConfigData(),
        this.fetchAccountInfo().catch((error) => {
          logFailure(error)
          showRefusal(error)
        }),
      ]),
    )
    const others = [deposit.bonus.listRechargeTasks(), unseen]
    await Promise.all([...loads, ...others.map((load) => load.catch(logFailure))])
  }

  /** The currency of the current page. Empty on a page without a currency, and until the wallets have loaded. */
  get currency(): string {
    return this.state.currencies[this.state.currentPage] ?? ''
  }

  /** Selects a currency for the current page. The page then loads the data for it by itself. */
  selectCurrency({ currency }: WalletInfoBean) {
    this.state.currencies[this.state.currentPage] = currency?.toUpperCase() ?? ''
  }

  balanceOf(currency: string): string {
    return this.wallet.state.walletOf(currency)?.wallet ?? '0'
  }

  /** Returns the wallets that the current page allows. Also selects a currency for the page if it has none yet. */
  getFilteredCurrencyList(): WalletInfoBean[] {
    const { walletList } = this.wallet.state
    const kind = kindOf(this.state.currentPage)
    if (!kind) return walletList
    this._selectDefaultCurrency(kind)
    return walletList.filter(({ type }) => type === kind)
  }

  private _selectDefaultCurrency(kind: CurrencyKind) {
    const { currencies } = this.state
    const empty = PAGES_OF[kind].filter((page) => !currencies[page])
    if (!empty.length) return
    const { walletList, isTold, selectedCurrency, selectedCurrencyType } = this.wallet.state
    // Until the wallets have loaded, only the currency that is selected for the whole app is known. If it doesn't fit
    // the page, the page stays without a currency for now.
    if (!isTold && (selectedCurrencyType !== kind || !selectedCurrency)) return
    const base = session.site.currency ?? ''
    const worthOf = ({ currency, wallet }: WalletInfoBean) =>
      Number(this.wallet.rates.exchange(currency?.toUpperCase() ?? '', base, wallet ?? '0') ?? 0)
    const currency = pageCurrency(walletList, {
      kind,
      selected: { currency: selectedCurrency, kind: selectedCurrencyType },
      worthOf,
      siteCurrencies: [session.site.areaCurrency, base],
    })
    for (const page of empty) currencies[page] = currency
  }

  /**
   * Call this with the error if a page couldn't be loaded and has no older data to show. If the phone is offline, an
   * error message with a retry button replaces the wallet's pages. Other errors are only logged.
   */
  noticeFailure(error: unknown) {
    const { code, translatedMessage } = NetworkErrorType.networkError
    if (!(error instanceof NotSuccessException && error.code === code)) return logFailure(error)
    if (this.state.isNetworkError) return
    this.state.isNetworkError = true
    KxToastWidget.showWarning(translatedMessage)
  }

  async fetchTipConfigData() {
    await this._newestTips(WalletRepository.tipMaxMin(), (tipConfig) => {
      this.state.tipConfig = tipConfig
      void KxSharedPrefsUtil.setBool(HAS_TIPS, !!tipConfig.status)
    })
  }

  async fetchAccountInfo() {
    const { state } = this.wallet
    await this._newestAccount(WalletRepository.accountInfo(), (account) => (state.accountInfo = account))
  }
}
