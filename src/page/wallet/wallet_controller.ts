import { HomeReportEvent } from '@/api/home/home_report_event'
import type { WalletInfoBean } from '@/api/wallet/wallet_info_bean'
import type { Amount } from '@/common/amounts/decimal_text'
import { Controller } from '@/kernel/controller'
import { EventBusUtils } from '@/kernel/event_bus'
import { locator } from '@/kernel/locator'
import { reportError } from '@/kernel/logger'
import { KxSharedPrefsUtil } from '@/kernel/preferences'
import { latest } from '@/kernel/requests'
import { Doubts } from '@/network/doubts'
import { WebSocketManager } from '@/network/web_socket_manager'
import { onPlayerReset, session } from '@/session/session'
import { AreaCurrency } from './area_currency'
import { transfersKey } from './deposit/transfers_key'
import { FirstDeposit } from './first_deposit/first_deposit'
import { Rates } from './rates/rates'
import { WalletState } from './wallet_state'

declare module '@/kernel/locator' {
  interface Controllers {
    WalletController: WalletController
  }
}

/** The player's money, for the whole app. */
export class WalletController extends Controller {
  readonly state = new WalletState()
  readonly areaCurrency = this.part(new AreaCurrency(this))
  readonly rates = this.part(new Rates())
  readonly firstDeposit = this.part(new FirstDeposit(() => this.state.selectedCurrency))

  private readonly _newestWallets = latest()

  // The wallet's own pages bring these two along: the first load does without them.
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
        this._followOrders().catch(reportError)
      },
      coinMoneyRefresh: () => this.renewBalances().catch(reportError),
      'refresh-money': () => this.doClickWalletRefresh().catch(reportError),
      'refresh-game': () => this.checkFirstDeposit().catch(reportError),
    })
    this.watch(
      () => WebSocketManager.instace.isConnected,
      (connected) => {
        // Nobody repeats the pushes that a dropped line has missed.
        if (connected) this.getWalletInfo().catch(reportError)
      },
    )
    this.getWalletInfo().catch(reportError)
  }

  override onReady() {
    this._checkFirstDepositSoon()
    this._followOrders().catch(reportError)
  }

  /** Those that the app was closed over. */
  private async _followOrders() {
    if (new Doubts().untold.length) (await import('./unfinished_orders')).followOrders()
    if (!KxSharedPrefsUtil.containsKey(transfersKey())) return
    const { WalletPages } = await import('./wallet_pages')
    await locator.put('WalletPages', () => new WalletPages()).deposit.transfers.resume()
  }

  private _checkFirstDepositSoon() {
    this.after(2000, () => this.checkFirstDeposit().catch(reportError))
  }

  private _forget() {
    this._newestWallets.drop()
    Object.assign(this.state, new WalletState())
  }

  /** Gives `false` when a newer question has taken its place. */
  async getWalletInfo(): Promise<boolean | undefined> {
    if (!session.isLoggedIn) return undefined
    const { state } = this
    const isUnknown = () => !state.walletList.length
    state.walletLoading ||= isUnknown()
    state.walletFailed = false
    try {
      const counts = await this._newestWallets(
        // Most of it serves the wallet's own pages, so it stays out of the first load.
        import('@/api/wallet/wallet_repository').then((api) => api.WalletRepository.getWalletInfo()),
        (wallets) => {
          state.walletList = wallets
          state.walletLoading = false
        },
      )
      if (counts) HomeReportEvent.refreshListCurrency()
      return counts
    } catch (error) {
      state.walletLoading = state.walletFailed = isUnknown()
      throw error
    }
  }

  /** After a change: what is on its way may be from before it. */
  async renewBalances() {
    const { WalletRepository } = await import('@/api/wallet/wallet_repository')
    WalletRepository.getWalletInfo.drop()
    return this.getWalletInfo()
  }

  /** The same as `getWalletInfo`, while the balance gives way to waiting dots. */
  async doClickWalletRefresh() {
    this.state.walletLoading = session.isLoggedIn
    await this.getWalletInfo()
  }

  /** The player works in this one from now on, also after a restart. */
  selectWallet({ currency, type }: WalletInfoBean) {
    const { state } = this
    state.selectedCurrency = currency?.toLowerCase() ?? ''
    state.selectedCurrencyType = type ?? 0
    state.keepCurrency()
  }

  // What other features ask of the parts

  currencyAmountExchange = (from: string, to: string, tag: string, amount: Amount) =>
    this.rates.currencyAmountExchange(from, to, tag, amount)
  checkFirstDeposit = () => this.firstDeposit.checkFirstDeposit()
  getPlayerFirstChargeTask = () => this.firstDeposit.getPlayerFirstChargeTask()
  clearLockGameIds = () => this.firstDeposit.clearLockGameIds()
  isLockedGame = (gameId: number) => this.firstDeposit.isLockedGame(gameId)
}
