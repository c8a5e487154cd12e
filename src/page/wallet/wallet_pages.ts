import { assign } from '@/kernel/assign'
import { AcccountInfo, type WalletInfoBean } from '@/api/wallet/wallet_info_bean'
import { TipConfigEntity } from '@/api/wallet/wallet_records_entity'
import { WalletRepository } from '@/api/wallet/wallet_repository'
import { KxToastWidget } from '@/common/toasts/kx_toast_widget'
import { onceMoving } from '@/kernel/after_frame'
import { Controller, State } from '@/kernel/controller'
import { locator } from '@/kernel/locator'
import { latest, oneAtATime } from '@/kernel/requests'
import { NetworkErrorType, NotSuccessException } from '@/network/response'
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

export class WalletPagesState extends State {
  /** The wallet is on the screen. */
  isOpen = false
  currentPage = CurrentPageEnum.deposit_fiat
  /** Where the player was before. */
  pageBefore = CurrentPageEnum.deposit_fiat
  /** Of each page, in capital letters. Every visit chooses them anew. */
  currencies: Partial<Record<CurrentPageEnum, string>> = {}
  /** A request found no line; the pages give way to a notice. */
  isNetworkError = false
  /** Offered until the operator says otherwise: a tab that comes late moves the others from under a finger. */
  tipConfig = new TipConfigEntity({ status: true })
  /** The player's contacts, and whether they are verified. */
  accountInfo = new AcccountInfo()
}

/** What the wallet's own pages share. It comes with the first of them, and then stays for the run. */
export class WalletPages extends Controller {
  readonly state = new WalletPagesState()
  readonly wallet = locator.find('WalletController')
  readonly deposit = this.part(new Deposit(this))
  readonly withdrawal = this.part(new Withdrawal(this))
  /** One order at a time, from the tap to the handled answer: nothing that moves money goes out twice. */
  submitOnce = oneAtATime()

  private readonly _newestTips = latest()
  private readonly _newestAccount = latest()

  override onInit() {
    onPlayerReset(() => {
      this._newestTips.drop()
      this._newestAccount.drop()
      // The next player need not wait for an answer to the one before.
      this.submitOnce = oneAtATime()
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

  /** Asks anew for all that the pages show. Until the answers have come, and when none come, it stays as it is. */
  async getWalletData() {
    this.state.isNetworkError = false
    const { wallet, deposit, withdrawal } = this
    const wallets = wallet.getWalletInfo().catch((error) => {
      if (!wallet.state.walletList.length) this.noticeFailure(error)
    })
    const loads = [wallets, wallet.rates.getCurrencyRatioList(), deposit.load(), withdrawal.load()]
    // What doesn't show at once lets the page move first.
    const unseen = new Promise<void>(onceMoving).then(() =>
      Promise.all([this.fetchTipConfigData(), this.fetchAccountInfo().catch(logFailure)]),
    )
    const others = [deposit.bonus.listRechargeTasks(), unseen]
    await Promise.all([...loads, ...others.map((load) => load.catch(logFailure))])
  }

  /** The same, and how the player's orders stand, which others may have changed meanwhile. */
  renew() {
    void this.getWalletData()
    void this.deposit.checkInProgress()
    void this.withdrawal.checkInProgressForWithdraw()
  }

  /** That of the page that shows; empty where there is none, and until the wallet is known. */
  get currency(): string {
    return this.state.currencies[this.state.currentPage] ?? ''
  }

  /** The player wants to work in another one here. What the page shows follows by itself. */
  selectCurrency({ currency }: WalletInfoBean) {
    this.state.currencies[this.state.currentPage] = currency?.toUpperCase() ?? ''
  }

  balanceOf(currency: string): string {
    return this.wallet.state.walletOf(currency)?.wallet ?? '0'
  }

  /** The wallets that the shown page can work with. It has a currency afterwards, if there is any. */
  getFilteredCurrencyList(): WalletInfoBean[] {
    const { walletList } = this.wallet.state
    const kind = kindOf(this.state.currentPage)
    if (!kind) return walletList
    this._judgeCurrency(kind)
    return walletList.filter(({ type }) => type === kind)
  }

  private _judgeCurrency(kind: CurrencyKind) {
    const { currencies } = this.state
    const empty = PAGES_OF[kind].filter((page) => !currencies[page])
    if (!empty.length) return
    const { walletList, isTold, selectedCurrency, selectedCurrencyType } = this.wallet.state
    // Without balances, only what the player works in is known to be right.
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

  /** Where there is nothing to show without a line, the pages make room for a notice with a way to try again. */
  noticeFailure(error: unknown) {
    const { code, translatedMessage } = NetworkErrorType.networkError
    if (!(error instanceof NotSuccessException && error.code === code)) return logFailure(error)
    if (this.state.isNetworkError) return
    this.state.isNetworkError = true
    KxToastWidget.showWarning(translatedMessage)
  }

  async fetchTipConfigData() {
    await this._newestTips(WalletRepository.tipMaxMin(), (tipConfig) => (this.state.tipConfig = tipConfig))
  }

  async fetchAccountInfo() {
    await this._newestAccount(WalletRepository.accountInfo(), (account) => (this.state.accountInfo = account))
  }
}
