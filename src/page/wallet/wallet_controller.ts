import { BonusRepository } from '@/api/bonus/bonus_repository'
import { HomeReportEvent } from '@/api/home/home_report_event'
import type { WalletInfoBean } from '@/api/wallet/wallet_info_bean'
import type { Amount } from '@/common/amounts/decimal_text'
import { exactExchange } from '@/common/amounts/exact_amounts'
import { Controller } from '@/kernel/controller'
import { EventBusUtils } from '@/kernel/event_bus'
import { readJson } from '@/kernel/json'
import { logger, LogLevel, reportError } from '@/kernel/logger'
import { navigator } from '@/kernel/navigator'
import type { Id } from '@/kernel/record'
import { latest } from '@/kernel/requests'
import { WebSocketManager } from '@/network/web_socket_manager'
import { Application } from '@/session/application'
import { onPlayerReset, session } from '@/session/session'
import { AreaCurrency } from './area_currency'
import { WalletState } from './wallet_state'

declare module '@/kernel/locator' {
  interface Controllers {
    WalletController: WalletController
  }
}

export interface RewardConfig {
  /** 1 before the deposit, 2 while play unlocks the bonus, 3 once it can be claimed. */
  status?: number
  gameIds?: Id[]
  rewardCurrency?: string
  rewardAmount?: number
  firstChargeRebateConfigList?: { bonusRatio?: number }[]
  maxBonus?: number
  minRechargeAmount?: number
  /** The turnover that is done, and the one that is needed. */
  codingAmount?: number
  waterAmount?: number
}

/** The first-deposit bonus as the server describes it. */
interface FirstDepositTask {
  detailList?: { rewardConfig?: string; withdrawalBet?: string }[]
  taskIdAndLanguageDetailListMap?: Record<string, { language?: string; title?: string }[]>
}

/** Most of it serves the wallet's own pages, so it stays out of the first load. */
const repository = async () => (await import('@/api/wallet/wallet_repository')).WalletRepository

/** The player's money, for the whole app. */
export class WalletController extends Controller {
  readonly state = new WalletState()
  readonly areaCurrency = this.part(new AreaCurrency(this))

  private readonly _newestWallets = latest()
  private readonly _newestTask = latest()

  override onInit() {
    onPlayerReset(() => this._forget())
    const loadMissingRates = () => {
      if (!this.state.currencyRatioList.length) void this.getCurrencyRatioList()
    }
    EventBusUtils.listen({
      network: loadMissingRates,
      'app-onResume': loadMissingRates,
      coinMoneyRefresh: () => this.getWalletInfo().catch(reportError),
    })
    this.watch(
      () => this.state.selectedCurrency,
      () => this.checkDepositData(),
    )
    this.watch(
      () => WebSocketManager.instace.isConnected,
      (connected) => {
        // Nobody repeats the pushes that a dropped line has missed.
        if (connected) this.getWalletInfo().catch(reportError)
      },
    )
    this.getWalletInfo().catch(reportError)
    void this.getCurrencyRatioList()
  }

  override onReady() {
    this.after(2000, () => this.checkFirstDeposit().catch(reportError))
  }

  private _forget() {
    this._newestWallets.drop()
    this._newestTask.drop()
    const { currencyRatioList } = this.state
    Object.assign(this.state, new WalletState(), { currencyRatioList })
  }

  // Balances

  async getWalletInfo() {
    if (!session.isLoggedIn) return
    const { state } = this
    const isUnknown = () => !state.walletList.length
    state.walletLoading ||= isUnknown()
    try {
      const counts = await this._newestWallets(
        repository().then((wallets) => wallets.getWalletInfo()),
        (wallets) => {
          state.walletList = wallets
          state.walletLoading = false
        },
      )
      if (counts) HomeReportEvent.refreshListCurrency()
    } catch (error) {
      state.walletLoading = isUnknown()
      throw error
    }
  }

  /** Reloads whatever the wallet shows. */
  getWalletData = () => this.getWalletInfo()

  /** The same, while the balance gives way to waiting dots. */
  async doClickWalletRefresh() {
    this.state.walletLoading = session.isLoggedIn
    await this.getWalletInfo()
  }

  // Currencies

  /** The player works in this one from now on, also after a restart. */
  selectWallet({ currency, type }: WalletInfoBean) {
    const { state } = this
    state.selectedCurrency = currency?.toLowerCase() ?? ''
    state.selectedCurrencyType = type ?? 0
    state.keepCurrency()
  }

  async getCurrencyRatioList() {
    try {
      this.state.currencyRatioList = await (await repository()).getCurrencyRatioList()
    } catch (error) {
      logger.log(LogLevel.w, `No exchange rates: ${String(error)}`)
    }
  }

  /** An amount in another currency, unrounded; 0 while a rate is missing. `tag` names the caller in the log. */
  currencyAmountExchange(from: string, to: string, tag: string, amount: Amount): number {
    const rateOf = (code: string) =>
      this.state.currencyRatioList.find(({ currency }) => currency === code)?.value ?? '0'
    const result = exactExchange(amount, rateOf(from), rateOf(to))
    logger.logs(`${tag}: ${amount} ${from} = ${result} ${to}`)
    return result
  }

  // The first-deposit bonus

  async getPlayerFirstChargeTask() {
    if (!session.isLoggedIn) return
    await this._newestTask(BonusRepository.getPlayerFirstChargeRebateTask(), (task) => {
      this.state.firstDepositTask = task
      this.checkDepositData()
    })
  }

  /** Loads the bonus unless it is known. */
  async checkFirstDeposit() {
    if (Object.keys(this.state.firstDepositTask).length) this.checkDepositData()
    else await this.getPlayerFirstChargeTask()
    return this.state.firstDepositTask
  }

  /** Works out which games the bonus allows, and what it offers at best. */
  checkDepositData() {
    const { detailList } = this.state.firstDepositTask as FirstDepositTask
    const config = detailList?.at(-1)?.rewardConfig
    if (!config) return
    const { gameIds, rewardCurrency, firstChargeRebateConfigList: tiers } = readJson(config) as RewardConfig
    const { state } = this
    state.lockGameIds = rewardCurrency === state.selectedCurrency.toUpperCase() ? (gameIds ?? []) : []
    if (!tiers) return
    const best = Math.max(0, ...tiers.map(({ bonusRatio }) => bonusRatio ?? 0))
    state.firstDepositBonusRatio = best
    state.firstDepositRatioText = `${Number.isInteger(best) ? best.toFixed(1) : best}%`
    state.firstDepositAnimation = true
  }

  /** Tells what the bonus offers, and what still locks it. */
  showDepositDialog() {
    const { detailList, taskIdAndLanguageDetailListMap: texts } = this.state
      .firstDepositTask as FirstDepositTask
    const { rewardConfig, withdrawalBet } = detailList?.at(-1) ?? {}
    if (!rewardConfig) return
    const titles = Object.values(texts ?? {})[0]
    const own = titles?.findLast(({ language }) => language === Application.languageCode()) ?? titles?.[0]
    navigator.sheet(() => import('./widget/first_deposit_overview.vue'), {
      title: own?.title ?? '',
      config: readJson(rewardConfig),
      withdrawalBet,
    })
  }

  stopFirstDepositAnimation() {
    if (!this.state.firstDepositAnimation) return
    this.state.firstDepositAnimation = false
    this.state.firstDepositRatioText = ''
    this.state.firstDepositTask = {}
  }

  clearLockGameIds() {
    this.state.firstDepositTask = {}
    this.state.firstDepositAnimation = false
    this.state.lockGameIds = []
  }

  /** Whether the bonus that is being played through keeps the player from this game. */
  isLockedGame(gameId: number): boolean {
    const allowed = this.state.lockGameIds
    const all = allowed.length === 1 && Number(allowed[0]) === -1
    return allowed.length > 0 && !all && !allowed.some((id) => Number(id) === gameId)
  }
}
