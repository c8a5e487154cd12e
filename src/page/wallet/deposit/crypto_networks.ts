import { assign } from '@/kernel/assign'
import { RechargeOrder, type WalletFaitSelBean, WalletRechargeBean } from '@/api/wallet/deposit_bean'
import { WalletRepository } from '@/api/wallet/wallet_repository'
import { KxToastWidget } from '@/common/toasts/kx_toast_widget'
import { Controller } from '@/kernel/controller'
import { latest } from '@/kernel/requests'
import { askBriefly } from '@/network/attempt'
import { withRetries } from '@/network/with_retries'
import { isRefusal, kxErrorMessage } from '@/network/response'
import { onPlayerReset, watchPlace } from '@/session/session'
import { CurrentPageEnum } from '../current_page'
import { logFailure } from '../log_failure'
import type { WalletPages } from '../wallet_pages'
import { WalletReportEvent } from '../wallet_report_event'
import { CryptoDeposit, type DepositState } from './deposit_state'

const ONLINE = 1

/** Loads the networks of a coin, and the player's deposit address on the chosen network. */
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

  /** The chosen coin; empty unless the crypto page is open. */
  private get _coin() {
    return this._pages.state.currentPage === CurrentPageEnum.deposit_crypto ? this._pages.currency : ''
  }

  selectNetwork(network: WalletFaitSelBean) {
    this._state.crypto.selectNetwork(network)
    return this.getCryptoDepositList()
  }

  /** Loads the networks and the address. The address on the screen stays until a newer one has loaded. */
  async getCryptoDepositList() {
    const { crypto } = this._state
    const coin = this._coin
    if (!coin) return
    const isShown = !!crypto.cryptoRechargeInfo.payUrl
    if (!isShown) assign(crypto, { cryptoDepositLoading: true, cryptoDepositFailed: false, failure: null })
    try {
      await this._load(coin, crypto)
    } catch (error) {
      if (isRefusal(error)) this._showRefusal(crypto, error)
      else if (isShown) logFailure(error)
      else {
        crypto.show(null, error)
        this._pages.noticeFailure(error)
      }
    }
  }

  private _showRefusal(crypto: CryptoDeposit, error: unknown) {
    crypto.show(null, error)
    KxToastWidget.showError(kxErrorMessage(error))
  }

  private async _load(coin: string, crypto: CryptoDeposit) {
    const isNewest = await this._newest(
      withRetries(() => WalletRepository.getRechargeCryptoConfig(coin)),
      (networks) => {
        crypto.cryptoDepositList = networks
        if (!crypto.networkName && networks[0]) crypto.selectNetwork(networks[0])
      },
    )
    if (!isNewest) return
    const { network, cryptoDepositList } = crypto
    // The chosen network is no longer offered: show no address, so that the player chooses another network. If no
    // network is offered, show an error.
    if (!network) return crypto.show(cryptoDepositList.length ? new WalletRechargeBean() : null)
    await this._newest(fetchAddress(coin, network), (address) => crypto.show(address))
  }

  /**
   * Reloads the address before the player copies or saves it, since coins that are sent to an old address are lost.
   * If it has changed, a message says so. If the server doesn't answer in time, returns the address on the screen.
   */
  async newestAddress(): Promise<string | null> {
    const isStillHere = watchPlace()
    const { crypto } = this._state
    const { network, cryptoRechargeInfo: before } = crypto
    if (!network) return null
    const show = (address: WalletRechargeBean | null) => {
      crypto.show(address)
      if (address?.payUrl !== before.payUrl || address.minRecharge !== before.minRecharge)
        KxToastWidget.showWarning('wallet_address_changed')
    }
    try {
      await askBriefly(this._newest(fetchAddress(this._coin, network), show))
    } catch (error) {
      this._showRefusal(crypto, error)
    }
    return isStillHere() && crypto.network === network ? crypto.cryptoRechargeInfo.payUrl || null : null
  }
}

function fetchAddress(currency: string, { network, list }: WalletFaitSelBean) {
  WalletReportEvent.chooseCurrencyPaymentChannelNumberSubmitClick(currency, String(ONLINE), 'null')
  const payConfigId = list?.[0]?.id ?? 0
  const order = { payConfigId, currency, rechargeType: ONLINE, network: network ?? undefined }
  return withRetries(() => WalletRepository.recharge(new RechargeOrder(order)))
}
