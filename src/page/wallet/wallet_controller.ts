import { assign } from '@/kernel/assign'
import { HomeReportEvent } from '@/api/home/home_report_event'
import type { WalletInfoBean } from '@/api/wallet/wallet_info_bean'
import type { Amount } from '@/common/amounts/decimal_text'
import { Controller } from '@/kernel/controller'
import { EventBusUtils } from '@/kernel/event_bus'
import { locator } from '@/kernel/locator'
import { reportError } from '@/kernel/logger'
import { withRetries } from '@/network/with_retries'
import { WebSocketManager } from '@/network/web_socket_manager'
import { onPlayerReset, session } from '@/session/session'
import { AreaCurrency } from './area_currency'
import { FirstDeposit } from './first_deposit/first_deposit'
import { Rates } from './rates/rates'
import { hasOpenPaymentPage, hasOpenPayouts } from './stored_orders'
import { WalletState } from './wallet_state'

declare module '@/kernel/locator' {
  interface Controllers {
    WalletController: WalletController
  }
}

/** Holds the player's balances and selected currency, for the whole app. */
export class WalletController extends Controller {
  readonly state = new WalletState()
  readonly areaCurrency = this.part(new AreaCurrency(this))
  readonly rates = this.part(new Rates())
  readonly firstDeposit = this.part(new FirstDeposit(() => this.state.selectedCurrency))

  /** Requests for the balances are numbered. These are the newest request, and the newest whose response was used. */
  private _requested = 0
  private _answered = 0

  // The two getters below can only be used once a page of the wallet has been opened.
  get deposit() {
    return locator.find('WalletPages').deposit
  }
  get withdrawal() {
    return locator.find('WalletPages').withdrawal
  }

  override onInit() {
    onPlayerReset(() => this._forget())
    EventBusUtils.listen({
      login: () => {
        this.clearLockGameIds()
        this.getWalletInfo().catch(reportError)
        this._checkFirstDepositSoon()
        this._resumeOrders().catch(reportError)
      },
      coinMoneyRefresh: () => this.renewBalances().catch(reportError),
      'refresh-money': () => this.doClickWalletRefresh().catch(reportError),
      'refresh-game': () => this.checkFirstDeposit().catch(reportError),
    })
    this.watch(
      () => WebSocketManager.instace.isConnected,
      (connected) => {
        // Reloads the balances: the server doesn't repeat messages that were missed while the phone was offline.
        if (connected) this.getWalletInfo().catch(reportError)
      },
    )
    this.getWalletInfo().catch(reportError)
  }

  override onReady() {
    this._checkFirstDepositSoon()
    this._resumeOrders().catch(reportError)
  }

  /** Finds out the results of orders that were open when the app was closed or the player logged out. */
  private async _resumeOrders() {
    if (hasOpenPayouts()) (await import('./follow_payouts')).followPayouts()
    if (!hasOpenPaymentPage()) return
    const { WalletPages } = await import('./wallet_pages')
    await locator.put('WalletPages', () => new WalletPages()).deposit.payments.reopenPages()
  }

  private _checkFirstDepositSoon() {
    this.after(2000, () => this.checkFirstDeposit().catch(reportError))
  }

  private _forget() {
    this._answered = ++this._requested
    assign(this.state, new WalletState())
  }

  /** Loads the balances. A response is ignored if the response to a newer request has already arrived. */
  async getWalletInfo() {
    if (!session.isLoggedIn) return
    const { state } = this
    const isUnknown = () => !state.walletList.length
    state.walletLoading ||= isUnknown()
    state.walletFailed = false
    const mine = ++this._requested
    try {
      // Imported only now, so that the app starts faster: the file is large, and mostly used by the wallet's pages.
      const { WalletRepository } = await import('@/api/wallet/wallet_repository')
      const load = () => WalletRepository.getWalletInfo()
      // Retries while no balances have ever loaded, since the wallet can't be used without them.
      const wallets = await (isUnknown() ? withRetries(load) : load())
      if (mine < this._answered) return
      this._answered = mine
      assign(state, { walletList: wallets, walletLoading: false })
      HomeReportEvent.refreshListCurrency()
    } catch (error) {
      if (mine < this._answered) return
      state.walletLoading = state.walletFailed = isUnknown()
      throw error
    }
  }

  /** Reloads the balances after a change. A pending request isn't reused, since it may return the old balances. */
  async renewBalances() {
    const { WalletRepository } = await import('@/api/wallet/wallet_repository')
    WalletRepository.getWalletInfo.drop()
    return this.getWalletInfo()
  }

  /** Reloads the balances, and shows loading dots in their place meanwhile. */
  async doClickWalletRefresh() {
    this.state.walletLoading = session.isLoggedIn
    await this.getWalletInfo()
  }

  /** Selects a wallet for the whole app. The choice is saved for the next start. */
  selectWallet({ currency, type }: WalletInfoBean) {
    const { state } = this
    state.selectedCurrency = currency?.toLowerCase() ?? ''
    state.selectedCurrencyType = type ?? 0
    state.keepCurrency()
  }

  currencyAmountExchange = (from: string, to: string, tag: string, amount: Amount) =>
    this.rates.currencyAmountExchange(from, to, tag, amount)
  checkFirstDeposit = () => this.firstDeposit.checkFirstDeposit()
  getPlayerFirstChargeTask = () => this.firstDeposit.getPlayerFirstChargeTask()
  clearLockGameIds = () => this.firstDeposit.clearLockGameIds()
  isLockedGame = (gameId: number) => this.firstDeposit.isLockedGame(gameId)
}
