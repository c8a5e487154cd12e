import { RechargeOrder, type WalletRechargeBean } from '@/api/wallet/deposit_bean'
import { WalletRepository } from '@/api/wallet/wallet_repository'
import { money } from '@/common/amounts/money'
import { KxToastWidget } from '@/common/toasts/kx_toast_widget'
import { locator } from '@/kernel/locator'
import { reportError } from '@/kernel/logger'
import { navigator } from '@/kernel/navigator'
import { serverTimeOf } from '@/kernel/server_time'
import { place } from '@/network/orders'
import { kxErrorMessage } from '@/network/response'
import { whileHere } from '@/session/session'
import { pointTo } from '@/common/form/point_to'
import { asksIdentity, checkKYC } from '../identity_check'
import type { Unfinished } from '../unfinished_orders'
import { WalletReportEvent } from '../wallet_report_event'
import type { Deposit } from './deposit'
import { recordsLike } from './booked'
import { ChannelForm } from './channel_form'

const ONLINE = 1
const OFFLINE = 2
const TRANSFER_TIME = 10 * 60_000

/** The answer got lost, and the records know the order. */
const UNSEEN = 'unseen'
/** Where the player pays; nowhere, when the money is on its way already. */
type Place = WalletRechargeBean | null | typeof UNSEEN

const tellWhereToLook = () => KxToastWidget.showPrompt('wallet_des_record_tip')

/** From the tap on the submit bar to where the player pays. */
export class DepositSubmission {
  constructor(private readonly _deposit: Deposit) {}

  private get _pages() {
    return this._deposit.pages
  }

  goRechargeToDepositFiat() {
    return this._pages.order(async () => {
      const { fiat } = this._deposit.state
      const { method, channel, minimum, fiatAmount, fiatAmountController } = fiat
      if (!fiat.hasFiatDepositList) return KxToastWidget.showError('wallet_switch_currency')
      if (fiat.isServiceDeposit) return locator.find('RootController').toChatCustomerService()
      if (money(minimum).gt(fiatAmount)) return pointTo(fiatAmountController)
      const { currency } = this._base
      if (channel?.isOnline === false) {
        const order = { ...this._base, network: method?.network ?? undefined }
        // Asked before the player goes to his bank, not after.
        return this._ifKnown(currency, () => {
          void navigator.to(() => import('./offline/deoosit_offline_page.vue'), { channel, order })
        })
      }
      // Who is known by the payment service has told all that it asks.
      const form = asksIdentity(currency) ? new ChannelForm() : fiat.form
      if (form === fiat.form && form.failure) return this._askFormAgain()
      if (!channel || form.isForeign) return KxToastWidget.showError('wallet_des_placehold_text1')
      if (form.missing) return pointTo(form.missing)
      const rechargeType = channel.isOnline ? ONLINE : OFFLINE
      const order = new RechargeOrder({ ...this._base, rechargeType, ...form.further })
      await this._goRecharge(order)
    })
  }

  private async _askFormAgain() {
    await this._deposit.methods.initDynamicState()
    const { failure } = this._deposit.state.fiat.form
    if (failure) KxToastWidget.showError(kxErrorMessage(failure))
  }

  private async _ifKnown(currency: string, work: () => unknown) {
    const hasLeft = whileHere()
    try {
      if ((await checkKYC(currency)) && !hasLeft()) work()
    } catch (error) {
      if (!hasLeft()) KxToastWidget.showError(kxErrorMessage(error))
    }
  }

  /** Reports a transfer that the player has made. `taken` hears that the server has it, however late that turns out. */
  depositOfflineRecharge(transfer: Partial<RechargeOrder>, taken: () => unknown) {
    const order = new RechargeOrder({ ...transfer, rechargeType: OFFLINE })
    return this._pages.order(() => this._goRecharge(order, taken))
  }

  /** What every order says. */
  private get _base() {
    const { fiat } = this._deposit.state
    return {
      payConfigId: fiat.channel?.id ?? 0,
      currency: this._pages.state.currencies.deposit_fiat ?? '',
      amount: fiat.fiatAmount,
      taskPushId: this._deposit.bonus.getDepositTaskId(),
    }
  }

  private async _goRecharge(order: RechargeOrder, taken?: () => unknown) {
    const { currency, rechargeType, amount, payConfigId, utr } = order
    WalletReportEvent.chooseCurrencyPaymentChannelNumberSubmitClick(
      currency!,
      String(rechargeType),
      String(amount),
    )
    let sent = Date.now()
    const ending = await place<Place>({
      wish: ['deposit', amount, currency, payConfigId, utr].join(' '),
      about: { deposit: order } satisfies Unfinished,
      prepare: () => checkKYC(currency!),
      send() {
        sent = Date.now()
        return WalletRepository.recharge(order)
      },
      look: async () => (await recordsLike(order)).map((one) => ({ ...one, result: UNSEEN })),
      done: (place) => {
        taken?.()
        this._leadTo(place, currency!, serverTimeOf(sent) + TRANSFER_TIME)
      },
    })
    // What has been refused may rest on a bonus, or on limits, that have ended.
    if (ending !== 'refused') return void this._deposit.checkInProgress()
    this._pages.renew()
    const { methods, state } = this._deposit
    // The channel may ask for something that nobody was shown.
    if (!state.fiat.form.rows.length) void methods.initDynamicState()
  }

  private _leadTo(place: Place, currency: string, until: number) {
    if (!place) return KxToastWidget.showSuccess('wallet_subscription_success')
    // Nobody wants to pay in the middle of a game that was opened meanwhile.
    if (place === UNSEEN || !this._pages.state.isOpen || !(place.noCashier || place.payUrl))
      return tellWhereToLook()
    if (place.noCashier)
      return void navigator.to(() => import('./fiat/deposit_sub_sunpay_page.vue'), {
        transfer: place,
        currency,
        until,
      })
    void navigator
      .to(() => import('@/page/web/kx_web_page.vue'), { url: place.payUrl, showAppBar: true })
      .then(() => {
        this._deposit.orderEnded()
        this._pages.wallet.getWalletInfo().catch(reportError)
      })
  }
}
