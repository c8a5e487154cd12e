import { RechargeOrder, WalletRechargeBean } from '@/api/wallet/deposit_bean'
import { WalletRepository } from '@/api/wallet/wallet_repository'
import { KxToastWidget } from '@/common/toasts/kx_toast_widget'
import { Controller } from '@/kernel/controller'
import { latest } from '@/kernel/requests'
import { NotSuccessException } from '@/network/response'
import { onPlayerReset } from '@/session/session'
import { CurrentPageEnum } from '../current_page'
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

  selectNetwork(index: number) {
    this._state.crypto.cryptoNetworkIndex = index
    return this.getCryptoDepositList()
  }

  /** An address never stands under another network: it goes before the next one is asked for. */
  async getCryptoDepositList() {
    const { crypto } = this._state
    const coin = this._coin
    if (!coin) return
    const cryptoRechargeInfo = new WalletRechargeBean()
    Object.assign(crypto, { cryptoDepositLoading: true, cryptoDepositFailed: false, cryptoRechargeInfo })
    try {
      await this._newest(fetchAddress(coin, crypto), (found) =>
        Object.assign(crypto, found, { cryptoDepositLoading: false }),
      )
    } catch (error) {
      Object.assign(crypto, { cryptoDepositLoading: false, cryptoDepositFailed: true })
      const isRefusal = error instanceof NotSuccessException && !error.isLost
      if (isRefusal) KxToastWidget.showError(error.message)
      else this._pages.noticeFailure(error)
    }
  }
}

async function fetchAddress(currency: string, { network: chosen, cryptoNetworkIndex: at }: CryptoDeposit) {
  const cryptoDepositList = await WalletRepository.getRechargeCryptoConfig(currency)
  const isChosen = ({ network }: { network: string | null }) => network === chosen?.network
  // A network may have been closed or moved since it was chosen.
  const cryptoNetworkIndex =
    cryptoDepositList[at] && isChosen(cryptoDepositList[at])
      ? at
      : Math.max(0, cryptoDepositList.findIndex(isChosen))
  const network = cryptoDepositList[cryptoNetworkIndex]
  if (!network) return { cryptoDepositList, cryptoDepositFailed: true }

  WalletReportEvent.chooseCurrencyPaymentChannelNumberSubmitClick(currency, String(ONLINE), 'null')
  const payConfigId = network.list?.[0]?.id ?? 0
  const order = { payConfigId, currency, rechargeType: ONLINE, network: network.network ?? undefined }
  const cryptoRechargeInfo = await WalletRepository.recharge(new RechargeOrder(order))
  if (!cryptoRechargeInfo) return { cryptoDepositList, cryptoNetworkIndex, cryptoDepositFailed: true }
  return { cryptoDepositList, cryptoNetworkIndex, cryptoRechargeInfo }
}
