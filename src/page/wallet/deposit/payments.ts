import { assign } from '@/kernel/assign'
import { ChannelListBean, type RechargeOrder, WalletRechargeBean } from '@/api/wallet/deposit_bean'
import { KxMoneyTip } from '@/common/amounts/kx_money_tip'
import { Tools } from '@/common/amounts/tools'
import { KxToastWidget } from '@/common/toasts/kx_toast_widget'
import { Controller } from '@/kernel/controller'
import { EventBusUtils } from '@/kernel/event_bus'
import { type Layer, navigator } from '@/kernel/navigator'
import { KxSharedPrefsUtil } from '@/kernel/preferences'
import { serverNow } from '@/kernel/server_time'
import { askBriefly } from '@/network/attempt'
import { onPlayerReset, watchPlayer } from '@/session/session'
import { trNamed } from '@/translation/message'
import { logFailure } from '../log_failure'
import { paymentsKey } from '../stored_orders'
import { fetchDeposits, recordOf } from './deposit_records'
import { payeeOf } from './offline/payee'

/** Where the player pays: to the account of a channel, and then reports it, or where the server's answer says. */
type Destination =
  { channel: ChannelListBean; account?: undefined } | { account: WalletRechargeBean; channel?: undefined }

export type Payment = Destination & {
  order: Partial<RechargeOrder>
  stage: 'shown' | 'started' | 'waiting' | 'reported'
  /** By the server's clock, as `until`. */
  startedAt: number
  until: number
}

const MINUTE = 60_000
const DAY = 24 * 60 * MINUTE
/** How long an account in the server's answer takes the payment. */
const PAYMENT_TIME = 10 * MINUTE
/** How long a reported transfer is kept if the server never records a result. */
const LONGEST_REVIEW = 7 * DAY

/** "₱2,000", for within a text. */
export const amountOf = ({ amount, currency }: Partial<RechargeOrder>) =>
  `\u2066${KxMoneyTip.currency(currency ?? '')}${Tools.joinCommaInAmount(amount ?? 0, { postion: 0 })}\u2069`

/** Version 1.4.2 kept no stage, and called the start `began`. */
const readPayments = (json: unknown) =>
  (json as (Payment & { began?: number })[]).map(
    ({ channel, account, stage = 'waiting', began = 0, startedAt = began, ...kept }) =>
      ({
        ...kept,
        stage,
        startedAt,
        channel: channel && ChannelListBean.fromJson(channel),
        account: account && WalletRechargeBean.fromJson(account),
      }) as Payment,
  )

/**
 * The payments that the player has started. The device keeps them, since Android may close the app while he is at his
 * bank.
 *
 * | Stage      | What he has done                          | Where he finds it                          |
 * | ---------- | ----------------------------------------- | ------------------------------------------ |
 * | `shown`    | opened its page                           | there                                      |
 * | `started`  | copied, typed or switched to another app  | there; the page reopens after a restart    |
 * | `waiting`  | closed its page, or not seen it yet       | in the wallet                              |
 * | `reported` | sent the tracking number of a transfer    | on the card of the bonus that goes with it |
 *
 * A payment is removed once the server has recorded it as paid or failed, when it expires, or by the player. A cashier's
 * page is removed as soon as it has opened: it shows its own state, and a new order opens a new one.
 */
export class Payments extends Controller {
  list: Payment[] = []
  private readonly _pages = new Map<Payment, Layer>()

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

  /** Opens the page where the player pays; if he has left, the payment waits in the wallet. */
  start(
    destination: Destination,
    order: Partial<RechargeOrder>,
    { startedAt = serverNow(), isHere = true } = {},
  ) {
    // Starting the same transfer again brings back what he has typed.
    const known = this.list.find(
      (payment) =>
        payment.stage !== 'reported' &&
        payment.until > serverNow() &&
        nameOf(payment, payment.order) === nameOf(destination, order),
    )
    const until = startedAt + (destination.channel ? DAY : PAYMENT_TIME)
    if (known) assign(known.order, order)
    else this.list.push({ ...destination, order, stage: 'waiting', startedAt, until })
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
      // A logout closes the page, too; it reopens after the next login.
      if (!isSamePlayer() || payment.stage === 'reported') return
      if (payment.until < serverNow() || (channel && payment.stage === 'shown')) this.remove(payment)
      else this.change(payment, { stage: 'waiting' })
    })
  }

  change(payment: Payment, change: Partial<Payment>) {
    assign(payment, change)
    this._save()
  }

  /** The player may have paid by now. */
  markStarted(payment: Payment) {
    this.change(payment, { stage: 'started' })
  }

  remove(payment: Payment) {
    this.list = this.list.filter((one) => one !== payment)
    this._save()
  }

  /** The server has received the player's report of a transfer. */
  markReported({ utr }: Partial<RechargeOrder>) {
    const payment = this.list.find(({ channel, order }) => channel && order.utr === utr)
    if (!payment) return
    this.change(payment, { stage: 'reported', until: serverNow() + LONGEST_REVIEW })
    this._pages.get(payment)?.close()
  }

  /** Reopens the pages that a restart or a logout has closed. */
  async reopenPages() {
    const isSamePlayer = watchPlayer()
    await askBriefly(this.removeEnded(), undefined)
    if (!isSamePlayer()) return
    for (const payment of this.list.filter(({ stage }) => stage === 'shown' || stage === 'started'))
      // Nothing opens over another page; then the payment waits in the wallet.
      if (navigator.page?.name === '/root') this.open(payment, payment.stage)
      else this.change(payment, { stage: 'waiting' })
  }

  /** Removes what is paid, has failed or has expired, so that nobody pays twice. `isTold`: the player knows already. */
  async removeEnded({ isTold = false } = {}) {
    if (!this.list.length) return
    const isSamePlayer = watchPlayer()
    const records = await fetchDeposits().catch(logFailure)
    if (!records || !isSamePlayer()) return
    for (const payment of [...this.list]) {
      const { startedAt, until, order, channel, stage } = payment
      // The server has no record of a transfer before it is reported.
      const record = channel && stage !== 'reported' ? undefined : recordOf(order, startedAt, records)
      if (until > serverNow() && (!record || record.isInProgress)) continue
      const page = this._pages.get(payment)
      if (page && !record?.isPaid) {
        // The open page shows that the payment has expired.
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

/** Equal for equal payments. */
const nameOf = ({ channel, account }: Destination, { currency, amount }: Partial<RechargeOrder>) =>
  JSON.stringify([channel?.id, payeeOf(channel), account, currency, amount])
