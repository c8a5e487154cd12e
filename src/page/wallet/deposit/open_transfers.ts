import { ChannelListBean, type RechargeOrder, WalletRechargeBean } from '@/api/wallet/deposit_bean'
import { KxMoneyTip } from '@/common/amounts/kx_money_tip'
import { Tools } from '@/common/amounts/tools'
import { KxToastWidget } from '@/common/toasts/kx_toast_widget'
import { Controller } from '@/kernel/controller'
import { EventBusUtils } from '@/kernel/event_bus'
import { type Layer, navigator } from '@/kernel/navigator'
import { KxSharedPrefsUtil } from '@/kernel/preferences'
import { serverNow } from '@/kernel/server_time'
import { insist } from '@/network/insist'
import { onPlayerReset, whileHere } from '@/session/session'
import { trNamed } from '@/translation/message'
import { logFailure } from '../log_failure'
import { recordsLike } from './booked'
import { hasSamePayee } from './offline/payee'
import { transfersKey } from './transfers_key'

/** Money that the player has yet to send, or to report. */
export interface Transfer {
  /** By the server's clock. It tells one from another, too. */
  began: number
  until: number
  /** What was agreed, and what he has typed to report it. */
  order: Partial<RechargeOrder>
  /** He has to report it; the channel tells where it goes. */
  channel?: ChannelListBean
  /** Or this is the account that takes it, once, or a cashier's page that he hasn't seen yet. */
  account?: WalletRechargeBean
  /** The number of its record, as soon as that is known. */
  key?: string
  /** He may have paid: he has copied, typed or gone to another app. */
  isBegun?: boolean
  /** He has closed its page himself, or was elsewhere by then: it waits in the wallet. */
  isClosed?: boolean
}

const DAY = 24 * 60 * 60_000
const PAYMENT_TIME = 10 * 60_000
/** Records are timed by the second, and the server's clock is known to one. */
const TOLERANCE = 5000
/** The server takes an equal order that follows so soon for the same one. */
const REPEATED_WITHIN = 15_000 + TOLERANCE

/** "₱2,000", for within a text. */
export const amountOf = ({ amount, currency }: Partial<RechargeOrder>) =>
  `\u2066${KxMoneyTip.currency(currency ?? '')}${Tools.joinCommaInAmount(amount ?? 0, { postion: 0 })}\u2069`

const readTransfers = (json: unknown) =>
  (json as Transfer[]).map((kept) => ({
    ...kept,
    channel: kept.channel && ChannelListBean.fromJson(kept.channel),
    account: kept.account && WalletRechargeBean.fromJson(kept.account),
  }))

/**
 * Android may end the app while the player is at his bank. So the device keeps the transfer until it is reported or its
 * time is over, and its page comes back with the app.
 */
export class OpenTransfers extends Controller {
  list: Transfer[] = []
  /** A cashier's page is open. */
  isAtCashier = false
  private readonly _pages = new Map<number, Layer>()

  override onInit() {
    onPlayerReset(() => (this.list = []))
    EventBusUtils.listen({
      'app-onInactive': () => [...this._pages.keys()].forEach((began) => this.begun(began)),
    })
  }

  /** Those that wait in the wallet. */
  get closed() {
    return this.list.filter(({ isClosed, until }) => isClosed && until > serverNow())
  }

  /** He is to report it within a day. */
  beginReport(order: Partial<RechargeOrder>, channel: ChannelListBean) {
    const began = serverNow()
    // Whoever just looks at it again has begun no second one. What he may have paid to another account stays.
    const isSame = (one: Transfer) =>
      one.channel?.id === channel.id &&
      hasSamePayee(one.channel, channel) &&
      one.order.amount === order.amount &&
      !one.order.utr &&
      !one.order.realityName
    const isBegun = this.list.some((one) => isSame(one) && one.isBegun)
    this.list = this.list.filter((one) => !isSame(one))
    this._begin({ began, until: began + DAY, order, channel, isBegun })
  }

  /** `sent`: when it was ordered, by the server's clock. Gives what tells it from others. */
  beginPayment(
    order: Partial<RechargeOrder>,
    account: WalletRechargeBean,
    sent: number,
    { isClosed = false } = {},
  ) {
    const isSame = (one: Transfer) =>
      JSON.stringify(one.account) === JSON.stringify(account) && one.until > serverNow()
    const known = this.list.find(isSame)
    // An equal one that he has never begun gives way: nobody is to pay both.
    const isLeft = (one: Transfer) =>
      one.account &&
      !one.isBegun &&
      one.order.currency === order.currency &&
      one.order.amount === order.amount
    this.list = this.list.filter((one) => one !== known && !isLeft(one))
    return this._begin({ began: sent, until: sent + PAYMENT_TIME, order, account, ...known, isClosed })
  }

  private _begin(transfer: Transfer) {
    this.list.push(transfer)
    this._keep()
    if (!transfer.isClosed) this.show(transfer.began)
    return transfer.began
  }

  show(began: number) {
    const transfer = this.list.find((one) => one.began === began)
    if (!transfer || this._pages.has(began)) return
    const { account } = transfer
    if (account?.payUrl && !account.noCashier) {
      // From there on, the cashier's page alone knows how it stands.
      this.drop(began)
      const props = { url: account.payUrl, showAppBar: true, isSecret: true }
      this.isAtCashier = true
      return void navigator
        .to(() => import('@/page/web/kx_web_page.vue'), props)
        .then(() => (this.isAtCashier = false))
    }
    const hasLeft = whileHere()
    const page = account
      ? navigator.to(() => import('./fiat/deposit_sub_sunpay_page.vue'), { transfer })
      : navigator.to(() => import('./offline/deoosit_offline_page.vue'), { transfer })
    this._pages.set(began, page.layer)
    void page.then(() => {
      this._pages.delete(began)
      // A logout closes it, too: it comes back when he does.
      if (hasLeft()) return
      // An order waits in the wallet; what he was to report, but has only looked at, was none.
      if (transfer.until > serverNow() && (account || transfer.isBegun))
        this.change(began, { isClosed: true })
      else this.drop(began)
    })
  }

  change(began: number, change: Partial<Transfer>) {
    const transfer = this.list.find((one) => one.began === began)
    if (!transfer) return
    Object.assign(transfer, change)
    this._keep()
  }

  begun(began: number) {
    this.change(began, { isBegun: true })
  }

  drop(began: number) {
    this.list = this.list.filter((one) => one.began !== began)
    this._keep()
  }

  /** The server has the report. */
  reported({ utr }: Partial<RechargeOrder>) {
    const isThis = ({ channel, order }: Transfer) => channel && order.utr === utr
    const done = this.list.filter(isThis)
    this.list = this.list.filter((one) => !isThis(one))
    this._keep()
    for (const { began } of done) this._pages.get(began)?.close()
  }

  /** After a start or a login. */
  async resume() {
    const hasLeft = whileHere()
    this.list = KxSharedPrefsUtil.getJson(transfersKey(), readTransfers) ?? []
    await this.dropEnded()
    if (hasLeft()) return
    for (const { began, isClosed } of this.list)
      // Whoever has gone on to a game meanwhile finds it in his wallet.
      if (navigator.page?.name !== '/root') this.change(began, { isClosed: true })
      else if (!isClosed) this.show(began)
  }

  /** Nobody may pay twice for what has arrived. `isTold`: the player has just been told that it has. */
  async dropEnded({ isTold = false } = {}) {
    const judge = async (one: Transfer) => {
      const end = await this._endOf(one)
      if (!end || !this.list.includes(one)) return
      const { began, order } = one
      const page = this._pages.get(began)
      // The page says so itself. Should the money arrive all the same, he hears of it there.
      if (page && end === 'over') return this.change(began, { until: Math.min(one.until, serverNow()) })
      this.drop(began)
      if (!page) return
      page.close()
      if (!isTold)
        KxToastWidget.showSuccess(trNamed('push_recharge_success_desc', { amount: amountOf(order) }))
    }
    await Promise.all(this.list.map(judge))
  }

  /** While that can't be asked, it stays. */
  private async _endOf({ began, until, order, account, key }: Transfer): Promise<'paid' | 'over' | null> {
    try {
      // The answer puts the clock right as well.
      const records = await insist(() => recordsLike(order))
      // Equal deposits may have been made before it, and after it.
      const isOwn = (one: (typeof records)[number]) => (key ? one.key === key : one.time > began - TOLERANCE)
      const own = account && records.findLast(isOwn)
      const first =
        account &&
        !key &&
        !own &&
        records.find(({ isInProgress, time }) => isInProgress && time > began - REPEATED_WITHIN)
      if (first) this.change(began, { key: first.key ?? undefined, until: first.time + PAYMENT_TIME })
      if (own?.isPaid) return 'paid'
      return (own && !own.isInProgress) || until < serverNow() ? 'over' : null
    } catch (error) {
      logFailure(error)
      return null
    }
  }

  private _keep() {
    const key = transfersKey()
    void (this.list.length ? KxSharedPrefsUtil.setJson(key, this.list) : KxSharedPrefsUtil.remove(key))
  }
}
