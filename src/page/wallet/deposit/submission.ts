import { nextTick } from 'vue'
import { RechargeOrder, type WalletRechargeBean } from '@/api/wallet/deposit_bean'
import { WalletRepository } from '@/api/wallet/wallet_repository'
import { KxToastWidget } from '@/common/toasts/kx_toast_widget'
import { locator } from '@/kernel/locator'
import { serverTimeOf } from '@/kernel/server_time'
import { insist } from '@/network/insist'
import { place } from '@/network/orders'
import { kxErrorMessage } from '@/network/response'
import { whileHere, whileOnTop } from '@/session/session'
import { trNamed } from '@/translation/message'
import { pointTo } from '@/common/form/point_to'
import { asksIdentity, checkKYC } from '../identity_check'
import { titleOf } from '../order_title'
import type { Unfinished } from '../unfinished_orders'
import { WalletReportEvent } from '../wallet_report_event'
import type { Deposit } from './deposit'
import { recordsLike } from './booked'
import { ChannelForm } from './channel_form'
import { amountOf } from './open_transfers'

const ONLINE = 1
const OFFLINE = 2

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
      const isStillHere = whileOnTop()
      const { fiat } = this._deposit.state
      const { method, channel, fiatAmount } = fiat
      if (!fiat.hasFiatDepositList) return KxToastWidget.showError('wallet_switch_currency')
      if (fiat.isServiceDeposit) return locator.find('RootController').toChatCustomerService()
      if (fiat.isTooLittle) return pointTo(fiat.fiatAmountController)
      const currency = this._pages.state.currencies.deposit_fiat ?? ''
      const order = { payConfigId: channel?.id ?? 0, currency, amount: fiatAmount }
      const { transfers } = this._deposit
      if (channel?.isOnline === false) {
        const taskPushId = await this._deposit.bonus.taskForOrder(isStillHere)
        if (taskPushId === null) return
        const network = method?.network ?? undefined
        // Asked before the player goes to his bank, not after.
        return this._ifKnown(currency, isStillHere, () =>
          transfers.beginReport({ ...order, taskPushId, network }, channel),
        )
      }
      // Who is known by the payment service has told all that it asks.
      const hasForm = !asksIdentity(currency)
      if (hasForm && fiat.form.failure && !(await this._askFormAgain())) return
      const form = hasForm ? fiat.form : new ChannelForm()
      if (!channel || form.isForeign) return KxToastWidget.showError('wallet_des_placehold_text1')
      if (form.missing) return pointTo(form.missing)
      const taskPushId = await this._deposit.bonus.taskForOrder(isStillHere)
      if (taskPushId === null) return
      const rechargeType = channel.isOnline ? ONLINE : OFFLINE
      const further = { taskPushId, rechargeType, ...form.further }
      await this._goRecharge(new RechargeOrder({ ...order, ...further }), isStillHere)
    })
  }

  /** Tells whether the order can go on. What the player hasn't seen yet is shown first, even if it is filled in. */
  private async _askFormAgain(): Promise<boolean> {
    await this._deposit.methods.initDynamicState()
    const { failure, rows, missing } = this._deposit.state.fiat.form
    if (failure) KxToastWidget.showError(kxErrorMessage(failure))
    await nextTick()
    if (missing) pointTo(missing)
    else rows[0]?.field.focus()
    return !failure && !rows.length
  }

  private async _ifKnown(currency: string, isStillHere: () => boolean, work: () => unknown) {
    const hasLeft = whileHere()
    try {
      if (!(await checkKYC(currency)) || hasLeft()) return
      if (isStillHere()) work()
      else KxToastWidget.showWarning('order_left')
    } catch (error) {
      if (!hasLeft()) KxToastWidget.showError(kxErrorMessage(error))
    }
  }

  /** Reports a transfer that the player has made. `taken` hears that the server has it, however late that turns out. */
  depositOfflineRecharge(transfer: Partial<RechargeOrder>, taken: () => unknown) {
    const order = new RechargeOrder({ ...transfer, rechargeType: OFFLINE })
    return this._pages.order(() => this._goRecharge(order, whileOnTop(), taken))
  }

  private async _goRecharge(order: RechargeOrder, isStillHere: () => boolean, taken?: () => unknown) {
    const { currency, rechargeType, amount, payConfigId, taskPushId, utr } = order
    WalletReportEvent.chooseCurrencyPaymentChannelNumberSubmitClick(
      currency!,
      String(rechargeType),
      String(amount),
    )
    let sent = Date.now()
    let payment: number | undefined
    const placing = place<Place>({
      wish: ['deposit', amount, currency, payConfigId, taskPushId, utr].join(' '),
      name: () => titleOf('common_deposit', amount ?? 0, currency ?? ''),
      about: { deposit: order } satisfies Unfinished,
      prepare: async () => (await checkKYC(currency!)) || 'declined',
      send() {
        sent = Date.now()
        const ask = () => WalletRepository.recharge(order)
        // Nothing is paid by ordering: the server gives the same page again.
        return utr ? ask() : insist(ask)
      },
      look: async () => (await recordsLike(order)).map((one) => ({ ...one, result: UNSEEN })),
      known: utr ? undefined : 'byTime',
      // A transfer that has been reported is refused the second time.
      repeats: 'once',
      claimed: (key) => payment && this._deposit.transfers.change(payment, { key }),
      done: (place, _, trace) => {
        // Another deposit may look like it, and what he has paid must not be forgotten.
        if (trace?.fits !== false) taken?.()
        payment = this._leadTo(place, order, serverTimeOf(sent), isStillHere)
      },
    })
    const ending = await this._deposit.bonus.ordered(order, placing)
    // What has been refused may rest on a bonus, or on limits, that have ended.
    if (ending !== 'refused') return void this._deposit.checkInProgress()
    this._pages.renew()
    const { methods, state } = this._deposit
    // The channel may ask for something that nobody was shown.
    if (!state.fiat.form.rows.length) void methods.initDynamicState()
  }

  /** Gives what tells the payment from others, where there is one to make. */
  private _leadTo(place: Place, order: RechargeOrder, sent: number, isStillHere: () => boolean) {
    if (!place) return void KxToastWidget.showSuccess('wallet_subscription_success')
    if (place === UNSEEN || !(place.noCashier || place.payUrl)) return void tellWhereToLook()
    // Nobody wants to pay in the middle of what he does by then.
    const isClosed = !isStillHere()
    if (isClosed) KxToastWidget.showPrompt(trNamed('wallet_payment_waits', { amount: amountOf(order) }))
    return this._deposit.transfers.beginPayment(order, place, sent, { isClosed })
  }
}
