import { assign } from '@/kernel/assign'
import { ChannelListBean, type RechargeOrder, WalletRechargeBean } from '@/api/wallet/deposit_bean'
import { KxMoneyTip } from '@/common/amounts/kx_money_tip'
import { Tools } from '@/common/amounts/tools'
import { KxToastWidget } from '@/common/toasts/kx_toast_widget'
import { Controller } from '@/kernel/controller'
import { EventBusUtils } from '@/kernel/event_bus'
import { writeJson } from '@/kernel/json'
import { type Layer, navigator } from '@/kernel/navigator'
import { KxSharedPrefsUtil } from '@/kernel/preferences'
import { serverNow } from '@/kernel/server_time'
import { askBriefly } from '@/network/attempt'
import { onPlayerReset, watchPlayer } from '@/session/session'
import { trNamed } from '@/translation/message'
import { logFailure } from '../log_failure'
import { paymentsKey } from '../stored_orders'
import { type DepositRecord, fetchDeposits, isReported, recordOf } from './deposit_records'
import { payeeOf } from './offline/payee'

/**
 * Where the player pays. `channel`: to the fixed bank account of a payment provider; he then enters the transfer's
 * number in the app. `account`: to a bank account or on a website that the server has returned for this order only.
 */
type Destination =
  { channel: ChannelListBean; account?: undefined } | { account: WalletRechargeBean; channel?: undefined }

export type Payment = Destination & {
  order: Partial<RechargeOrder>
  stage: 'shown' | 'started' | 'waiting' | 'reported'
  /** When the payment was started, and when it expires, by the server's clock. */
  startedAt: number
  until: number
  /** For a bank transfer: the tracking number that was sent last, and when it was sent first. */
  sent?: { utr: string; since: number }
}

const MINUTE = 60_000
const DAY = 24 * 60 * MINUTE
/** How long the player can pay to an `account` that the server has returned for his order. */
const PAYMENT_TIME = 10 * MINUTE
/** How long the app keeps a bank transfer that the player says he has made, if the server never records a result. */
const LONGEST_REVIEW = 7 * DAY

/** An amount with its currency, such as "₱2,000", to be inserted in a sentence. */
export const amountOf = ({ amount, currency }: Partial<RechargeOrder>) =>
  `\u2066${KxMoneyTip.currency(currency ?? '')}${Tools.joinCommaInAmount(amount ?? 0, { postion: 0 })}\u2069`

const readPayments = (json: unknown) =>
  (json as Payment[]).map(
    ({ channel, account, ...kept }) =>
      ({
        ...kept,
        channel: channel && ChannelListBean.fromJson(channel),
        account: account && WalletRechargeBean.fromJson(account),
      }) as Payment,
  )

/**
 * The payments that the player has started. They are saved on the device, since Android may close this app while he
 * pays in his bank's app.
 *
 * | Stage      | What the player has done                                           | Where the payment is shown     |
 * | ---------- | ------------------------------------------------------------------ | ------------------------------ |
 * | `shown`    | opened the app's payment page                                      | on the payment page            |
 * | `started`  | copied or typed something there, or left the app                   | on the payment page            |
 * | `waiting`  | closed the payment page, or left the deposit form before it opened | in a notice on the deposit tab |
 * | `reported` | told the server the number of his bank transfer                    | on the bonus chosen for it     |
 *
 * After a restart, the app's payment page reopens for `shown` and `started` payments. A payment is removed when the
 * server has recorded it as paid or failed, when it expires, or when the player removes it. If he pays on the payment
 * provider's website, the payment is removed as soon as the website opens, since the website shows the result.
 */
export class Payments extends Controller {
  list: Payment[] = []
  private readonly _pages = new Map<Payment, Layer>()

  constructor(private readonly _onReported: (order: Partial<RechargeOrder>) => void) {
    super()
  }

  override onInit() {
    this._load()
    onPlayerReset(() => (this.list = []))
    EventBusUtils.listen({
      login: () => this._load(),
      'app-onInactive': () => this.list.forEach((one) => one.stage === 'shown' && this.markStarted(one)),
    })
  }

  private _load() {
    this.list = KxSharedPrefsUtil.getJson(paymentsKey(), readPayments) ?? []
  }
  private _save() {
    void KxSharedPrefsUtil.setJson(paymentsKey(), this.list)
  }

  get waiting() {
    return this.list.filter(({ stage, until }) => stage === 'waiting' && until > serverNow())
  }

  /** Saves a new payment. Also opens the page to pay on, unless the player has left the deposit form (`!isHere`). */
  start(
    destination: Destination,
    order: Partial<RechargeOrder>,
    { startedAt = serverNow(), isHere = true } = {},
  ) {
    // If the player starts the same payment again, reopen the old one, with all that he has typed.
    const known = this.list.find(
      (payment) =>
        payment.stage !== 'reported' &&
        payment.until > serverNow() &&
        keyOf(payment, payment.order) === keyOf(destination, order),
    )
    const until = startedAt + (destination.channel ? DAY : PAYMENT_TIME)
    if (!known) this.list.push({ ...destination, order, stage: 'waiting', startedAt, until })
    else {
      assign(known.order, order)
      // The server has opened a new order for the same deposit. Updates the payment that is shown already, instead of
      // adding a second one that the player might pay as well.
      if (destination.account && writeJson(destination.account) !== writeJson(known.account))
        assign(known, { account: destination.account, startedAt, until } as Partial<Payment>)
    }
    this._save()
    if (isHere) this.open(known ?? this.list.at(-1)!, known ? 'started' : 'shown')
  }

  open(payment: Payment, stage: Payment['stage'] = 'started') {
    const { account, channel } = payment
    if (account && !account.noCashier) {
      this.remove(payment)
      const props = { url: account.payUrl ?? '', showAppBar: true, isSecret: true }
      return void navigator.to(() => import('@/page/web/kx_web_page.vue'), props)
    }
    if (this._pages.has(payment)) return
    this.change(payment, { stage })
    const isSamePlayer = watchPlayer()
    const page = channel
      ? navigator.to(() => import('./offline/deoosit_offline_page.vue'), { payment })
      : navigator.to(() => import('./fiat/deposit_sub_sunpay_page.vue'), { payment })
    this._pages.set(payment, page.layer)
    void page.then(() => {
      this._pages.delete(payment)
      // If a logout has closed the page, the payment stays unchanged, and the page reopens after the next login.
      if (!isSamePlayer() || payment.stage === 'reported') return
      if (payment.until < serverNow() || (channel && payment.stage === 'shown')) this.remove(payment)
      else this.change(payment, { stage: 'waiting' })
    })
  }

  change(payment: Payment, change: Partial<Payment>) {
    assign(payment, change)
    this._save()
  }

  /** Call this when the player may have begun to pay. From then on, closing the page doesn't remove the payment. */
  markStarted(payment: Payment) {
    this.change(payment, { stage: 'started' })
  }

  remove(payment: Payment) {
    this.list = this.list.filter((one) => one !== payment)
    this._save()
  }

  /** Returns the bank transfer that `order` reports, unless it has been reported before. */
  private _transferOf(order: Partial<RechargeOrder>) {
    return this.list.find(
      (one) =>
        one.channel &&
        one.stage !== 'reported' &&
        one.order.utr === order.utr &&
        keyOf(one, one.order) === keyOf(one, order),
    )
  }

  /** Notes that a transfer's tracking number is being sent. Returns when it was sent first. */
  noteReport(order: Partial<RechargeOrder>) {
    const now = { utr: order.utr ?? '', since: serverNow() }
    const payment = this._transferOf(order)
    if (!payment) return now.since
    if (payment.sent?.utr !== now.utr) this.change(payment, { sent: now })
    return payment.sent!.since
  }

  /**
   * Marks a bank transfer as reported, and closes its payment page. Call this once the server has received the
   * transfer's tracking number (`utr`).
   */
  markReported(order: Partial<RechargeOrder>) {
    this._onReported(order)
    const payment = this._transferOf(order)
    if (!payment) return
    this.change(payment, { stage: 'reported', until: serverNow() + LONGEST_REVIEW })
    this._pages.get(payment)?.close()
  }

  /** Marks the bank transfers whose report the server has received, although its answer was late or got lost. */
  private _markReceived(records: readonly DepositRecord[]) {
    for (const payment of this.list) {
      const { order, sent, stage } = payment
      if (stage === 'reported' || !sent || sent.utr !== order.utr) continue
      if (!isReported(order, sent.since, records)) continue
      this.markReported(order)
      KxToastWidget.showSuccess('wallet_subscription_success')
    }
  }

  /** Reopens the payment pages that were open when the app was closed or the player logged out. */
  async reopenPages() {
    const isSamePlayer = watchPlayer()
    await askBriefly(this.removeEnded())
    if (!isSamePlayer()) return
    for (const payment of this.list.filter(({ stage }) => stage === 'shown' || stage === 'started'))
      // Reopen the page only over the start page, not over something that the player has opened meanwhile.
      if (navigator.page?.name === '/root') this.open(payment, payment.stage)
      else this.change(payment, { stage: 'waiting' })
  }

  /**
   * Removes payments that are paid, have failed or have expired, so that nobody pays twice. `isTold`: the player has
   * already read that his money has arrived.
   */
  async removeEnded({ isTold = false } = {}) {
    if (!this.list.length) return
    const isSamePlayer = watchPlayer()
    const records = await fetchDeposits().catch(logFailure)
    if (!records || !isSamePlayer()) return
    this._markReceived(records)
    for (const payment of [...this.list]) {
      const { startedAt, until, order, channel, stage } = payment
      // If the player pays by bank transfer (`channel` is set), the server has no record until he has entered the
      // transfer's tracking number in the app.
      const record = channel && stage !== 'reported' ? undefined : recordOf(order, startedAt, records)
      if (until > serverNow() && (!record || record.isInProgress)) continue
      const page = this._pages.get(payment)
      if (page && !record?.isPaid) {
        // Mark the payment as expired, and keep it while its page is open: the page warns the player not to pay.
        this.change(payment, { until: Math.min(until, serverNow()) })
        continue
      }
      this.remove(payment)
      page?.close()
      if (page && !isTold)
        KxToastWidget.showSuccess(trNamed('push_recharge_success_desc', { amount: amountOf(order) }))
    }
  }
}

/** A text that is equal for two payments of the same amount to the same account. */
const keyOf = ({ channel }: Destination, { payConfigId, currency, amount }: Partial<RechargeOrder>) =>
  writeJson([payConfigId, payeeOf(channel), currency, amount])
