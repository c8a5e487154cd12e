import { RechargeOrder, type WalletFaitSelBean, WalletRechargeBean } from '@/api/wallet/deposit_bean'
import { WalletRepository } from '@/api/wallet/wallet_repository'
import { KxToastWidget } from '@/common/toasts/kx_toast_widget'
import { Controller } from '@/kernel/controller'
import { latest } from '@/kernel/requests'
import { insist } from '@/network/insist'
import { kxErrorMessage, NotSuccessException } from '@/network/response'
import { onPlayerReset, whileOnTop } from '@/session/session'
import { CurrentPageEnum } from '../current_page'
import { logFailure } from '../log_failure'
import type { WalletPages } from '../wallet_pages'
import { WalletReportEvent } from '../wallet_report_event'
import { CryptoDeposit, type DepositState } from './deposit_state'

const ONLINE = 1

/** The networks that a coin can come by, and the player's address on the chosen one. */
export class CryptoNetworks extends Controller {
  private readonly _newest = latest()

  constructor(
    private readonly _pages: WalletPages,
    private readonly _state: DepositState,
  ) {
    super()
  }

  override onInit() {
    onPlayerReset(this._newest.drop)
    this.watch(
      () => this._coin,
      () => {
        this._newest.drop()
        this._state.crypto = new CryptoDeposit()
        void this.getCryptoDepositList()
      },
    )
  }

  /** While the page of coins shows. */
  private get _coin() {
    return this._pages.state.currentPage === CurrentPageEnum.deposit_crypto ? this._pages.currency : ''
  }

  selectNetwork(network: WalletFaitSelBean) {
    this._state.crypto.selectNetwork(network)
    return this.getCryptoDepositList()
  }

  /** The address that shows stays until the answer has come, and when none comes. */
  async getCryptoDepositList() {
    const { crypto } = this._state
    const coin = this._coin
    if (!coin) return
    const isShown = !!crypto.cryptoRechargeInfo.payUrl
    if (!isShown)
      Object.assign(crypto, { cryptoDepositLoading: true, cryptoDepositFailed: false, failure: null })
    try {
      await this._ask(coin, crypto)
    } catch (error) {
      if (isShown && !isRefused(error)) return logFailure(error)
      crypto.show(null, error)
      if (isRefused(error)) KxToastWidget.showError(kxErrorMessage(error))
      else this._pages.noticeFailure(error)
    }
  }

  /**
   * Asked in the moment that the player takes the address along: coins that go to an old one are lost, and so are too
   * few. What has changed shows, and he is told.
   */
  async mayPay(): Promise<boolean> {
    const isStillHere = whileOnTop()
    const { crypto } = this._state
    const { network, cryptoRechargeInfo: seen } = crypto
    if (!network) return false
    const hasBonusAsRead = this._pages.deposit.bonus.settledForCoins()
    try {
      const isNewest = await this._newest(fetchAddress(this._coin, network), (address) =>
        crypto.show(address),
      )
      if (!isNewest || !isStillHere()) return false
    } catch (error) {
      if (isRefused(error)) crypto.show(null, error)
      KxToastWidget.showError(kxErrorMessage(error))
      return false
    }
    const { payUrl, minRecharge } = crypto.cryptoRechargeInfo
    if (payUrl === seen.payUrl && minRecharge === seen.minRecharge)
      return (await hasBonusAsRead) && isStillHere()
    KxToastWidget.showWarning('wallet_address_changed')
    return false
  }

  private async _ask(coin: string, crypto: CryptoDeposit) {
    const counts = await this._newest(
      insist(() => WalletRepository.getRechargeCryptoConfig(coin)),
      (networks) => {
        crypto.cryptoDepositList = networks
        if (!crypto.networkName && networks[0]) crypto.selectNetwork(networks[0])
      },
    )
    if (!counts) return
    const { network, cryptoDepositList } = crypto
    // No address outlives its network. Where there are others, the player has to choose.
    if (!network) return crypto.show(cryptoDepositList.length ? new WalletRechargeBean() : null)
    await this._newest(fetchAddress(coin, network), (address) => crypto.show(address))
  }
}

const isRefused = (error: unknown) => error instanceof NotSuccessException && !error.isLost

function fetchAddress(currency: string, { network, list }: WalletFaitSelBean) {
  WalletReportEvent.chooseCurrencyPaymentChannelNumberSubmitClick(currency, String(ONLINE), 'null')
  const payConfigId = list?.[0]?.id ?? 0
  const order = { payConfigId, currency, rechargeType: ONLINE, network: network ?? undefined }
  return insist(() => WalletRepository.recharge(new RechargeOrder(order)))
}
