import { nextTick } from 'vue'
import { RechargeOrder, type WalletRechargeBean } from '@/api/wallet/deposit_bean'
import { WalletRepository } from '@/api/wallet/wallet_repository'
import { pointTo } from '@/common/form/point_to'
import { KxToastWidget } from '@/common/toasts/kx_toast_widget'
import { locator } from '@/kernel/locator'
import { isAfter, serverNow } from '@/kernel/server_time'
import { askBriefly, attempt } from '@/network/attempt'
import { withRetries } from '@/network/with_retries'
import { isDisconnected, kxErrorMessage } from '@/network/response'
import { watchPlayer, watchPlace } from '@/session/session'
import { trNamed } from '@/translation/message'
import { asksIdentity, findUnidentified, identify } from '../identity_check'
import { logFailure } from '../log_failure'
import { WalletReportEvent } from '../wallet_report_event'
import { ChannelForm } from './channel_form'
import type { Deposit } from './deposit'
import { fetchDeposits, isReported, recordOf } from './deposit_records'
import { amountOf } from './payments'

const ONLINE = 1
const OFFLINE = 2

const pointToRecords = () => KxToastWidget.showPrompt('wallet_des_record_tip')

/** Sends deposit orders and the numbers of bank transfers to the server. Opens the page where the player pays. */
export class DepositSubmission {
  constructor(private readonly _deposit: Deposit) {}

  private get _pages() {
    return this._deposit.pages
  }

  goRechargeToDepositFiat() {
    return this._deposit.submitOnce(async () => {
      const isSamePlayer = watchPlayer()
      const isStillHere = watchPlace()
      const { bonus, payments, state } = this._deposit
      const { fiat } = state
      const { method, channel, fiatAmount } = fiat
      if (!fiat.hasFiatDepositList) return KxToastWidget.showError('wallet_switch_currency')
      if (fiat.isServiceDeposit) return locator.find('RootController').toChatCustomerService()
      if (fiat.isTooLittle) return pointTo(fiat.fiatAmountController)
      const currency = this._pages.state.currencies.deposit_fiat ?? ''
      const isTransfer = channel?.isOnline === false
      // No form for euros and pounds: their payment service knows the player's details from its identity check.
      const hasForm = !isTransfer && !asksIdentity(currency)
      if (hasForm && fiat.form.failure && !(await this._reloadForm())) return
      const form = hasForm ? fiat.form : new ChannelForm()
      if (!channel || form.isForeign) return KxToastWidget.showError('wallet_des_placehold_text1')
      if (form.missing) return pointTo(form.missing)

      const [taskPushId, unidentified] = await Promise.all([
        bonus.taskForOrder(isStillHere),
        findUnidentified([currency]),
      ])
      if (taskPushId === null || !(await identify(unidentified, isStillHere)) || !isSamePlayer()) return
      const order = { payConfigId: channel.id, currency, amount: fiatAmount, taskPushId }
      if (isTransfer) return payments.start({ channel }, { ...order, network: method?.network ?? undefined })
      const rechargeType = channel.isOnline ? ONLINE : OFFLINE
      await this._order(new RechargeOrder({ ...order, rechargeType, ...form.further }), isStillHere)
    })
  }

  /** Loads the form again. Returns `true` if it has no fields, so that the order can be sent at once. */
  private async _reloadForm(): Promise<boolean> {
    await this._deposit.methods.initDynamicState()
    const { failure, rows, missing } = this._deposit.state.fiat.form
    if (failure) KxToastWidget.showError(kxErrorMessage(failure))
    await nextTick()
    if (missing) pointTo(missing)
    else rows[0]?.field.focus()
    return !failure && !rows.length
  }

  private async _order(order: RechargeOrder, isStillHere: () => boolean) {
    let account: WalletRechargeBean | null | undefined
    const startedAt = serverNow()
    const request = async () => (account = await WalletRepository.recharge(order))
    // Retries only if the connection broke: the server then recognises the order and returns the same payment page.
    // After other errors, such as a time-out, it could create a second order, and some payment methods would charge
    // the player twice.
    const send = () => withRetries(request, isDisconnected)
    const ending = await this._send(order, send, () => {
      if (account === null) return KxToastWidget.showSuccess('wallet_subscription_success')
      if (!account?.noCashier && !account?.payUrl) return pointToRecords()
      // If the player has left the form, the payment page doesn't open. A message says that he can pay in the wallet.
      const isHere = isStillHere()
      if (!isHere) KxToastWidget.showPrompt(trNamed('wallet_payment_waits', { amount: amountOf(order) }))
      this._deposit.payments.start({ account }, order, { startedAt, isHere })
    })
    if (ending !== 'failed') return
    // The order may have failed because the limits, the bonus or the form have changed: reload them.
    void this._pages.getWalletData()
    if (!this._deposit.state.fiat.form.rows.length) void this._deposit.methods.initDynamicState()
  }

  /** Tells the server the number of a bank transfer that the player has made. */
  depositOfflineRecharge(transfer: Partial<RechargeOrder>) {
    const order = new RechargeOrder({ ...transfer, rechargeType: OFFLINE })
    const since = this._deposit.payments.noteReport(order)
    let isAnswered = false
    const send = async () => {
      await WalletRepository.recharge(order)
      isAnswered = true
    }
    const onDone = () => {
      this._deposit.payments.markReported(order)
      if (isAnswered) KxToastWidget.showSuccess('wallet_subscription_success')
      else pointToRecords()
    }
    // The server also refuses a number that it has received already. The player may have read that this had failed.
    const onRefused = async (error: unknown) => {
      const isSamePlayer = watchPlayer()
      const records = await askBriefly(fetchDeposits()).catch(logFailure)
      if (!isSamePlayer()) return
      if (records && isReported(order, since, records)) onDone()
      else KxToastWidget.showError(kxErrorMessage(error))
    }
    return this._deposit.submitOnce(() => this._send(order, send, onDone, onRefused))
  }

  private async _send(
    order: RechargeOrder,
    send: () => Promise<unknown>,
    onDone: () => unknown,
    onRefused?: (error: unknown) => unknown,
  ) {
    const { currency, rechargeType, amount, payConfigId, utr } = order
    WalletReportEvent.chooseCurrencyPaymentChannelNumberSubmitClick(
      currency!,
      String(rechargeType),
      String(amount),
    )
    const ending = await attempt({
      key: ['deposit', amount, currency, payConfigId, utr].join(' '),
      send,
      async isDone(since) {
        const newer = (await fetchDeposits()).filter(({ time }) => isAfter(time, since))
        return !!recordOf(order, since, newer)
      },
      onDone: () => {
        this._deposit.state.hasDepositInProgress = true
        return onDone()
      },
      onRefused,
    })
    void this._deposit.checkInProgress()
    return ending
  }
}
