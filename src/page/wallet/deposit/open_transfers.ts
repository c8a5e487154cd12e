import { ChannelListBean, type RechargeOrder, WalletRechargeBean } from '@/api/wallet/deposit_bean'
import { prizeText } from '@/common/amounts/prize_text'
import { KxToastWidget } from '@/common/toasts/kx_toast_widget'
import { Controller } from '@/kernel/controller'
import { type Layer, navigator } from '@/kernel/navigator'
import { KxSharedPrefsUtil } from '@/kernel/preferences'
import { serverNow } from '@/kernel/server_time'
import { insist } from '@/network/insist'
import { onPlayerReset, whileHere } from '@/session/session'
import { trNamed } from '@/translation/message'
import { logFailure } from '../log_failure'
import { recordsLike } from './booked'
import { transfersKey } from './transfers_key'

/** A transfer that the player makes at his own bank. */
export interface Transfer {
  /** By the server's clock. It tells one from another, too. */
  began: number
  until: number
  /** What was agreed, and what he has typed to report it. */
  order: Partial<RechargeOrder>
  /** He has to report it; the channel tells where it goes. */
  channel?: ChannelListBean
  /** Or this is the account that takes it, once. */
  account?: WalletRechargeBean
  /** He has closed its page himself, or was elsewhere by then: it waits in the wallet. */
  isClosed?: boolean
}

const DAY = 24 * 60 * 60_000
const PAYMENT_TIME = 10 * 60_000
/** Records are timed by the second, and the server's clock is known to one. */
const TOLERANCE = 5000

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
  private readonly _pages = new Map<number, Layer>()

  override onInit() {
    onPlayerReset(() => (this.list = []))
  }

  /** Those that wait in the wallet. */
  get closed() {
    return this.list.filter(({ isClosed, until }) => isClosed && until > serverNow())
  }

  /** He is to report it within a day. */
  beginReport(order: Partial<RechargeOrder>, channel: ChannelListBean) {
    const began = serverNow()
    // Whoever just looks at it again has begun no second one.
    const isSame = (one: Transfer) =>
      one.channel?.id === channel.id &&
      one.order.amount === order.amount &&
      !one.order.utr &&
      !one.order.realityName
    this.list = this.list.filter((one) => !isSame(one))
    this._begin({ began, until: began + DAY, order, channel })
  }

  /** `sent`: when it was ordered, by the server's clock. */
  beginPayment(
    order: Partial<RechargeOrder>,
    account: WalletRechargeBean,
    sent: number,
    { isClosed = false } = {},
  ) {
    // The server takes an equal order that follows at once for the same one.
    const isSame = (one: Transfer) =>
      JSON.stringify(one.account) === JSON.stringify(account) && one.until > serverNow()
    const known = this.list.find(isSame)
    this.list = this.list.filter((one) => one !== known)
    this._begin({ began: sent, until: sent + PAYMENT_TIME, order, account, ...known, isClosed })
  }

  private _begin(transfer: Transfer) {
    this.list.push(transfer)
    this._keep()
    if (!transfer.isClosed) this.show(transfer.began)
  }

  show(began: number) {
    const transfer = this.list.find((one) => one.began === began)
    if (!transfer || this._pages.has(began)) return
    const { until, order, account } = transfer
    const hasLeft = whileHere()
    const page = account
      ? navigator.to(() => import('./fiat/deposit_sub_sunpay_page.vue'), {
          transfer: account,
          currency: order.currency,
          until,
        })
      : navigator.to(() => import('./offline/deoosit_offline_page.vue'), { transfer })
    this._pages.set(began, page.layer)
    void page.then(() => {
      this._pages.delete(began)
      // A logout closes it, too: it comes back when he does.
      if (!hasLeft()) this.change(began, { isClosed: true })
    })
  }

  change(began: number, change: Partial<Transfer>) {
    const transfer = this.list.find((one) => one.began === began)
    if (!transfer) return
    Object.assign(transfer, change)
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
    const hasLeft = whileHere()
    const ended = new Map<Transfer, 'paid' | 'over'>()
    const judge = async (one: Transfer) => {
      const end = await endOf(one)
      if (end) ended.set(one, end)
    }
    await Promise.all(this.list.map(judge))
    if (!ended.size || hasLeft()) return
    this.list = this.list.filter(({ began }) => ![...ended.keys()].some((one) => one.began === began))
    this._keep()
    for (const [{ began, order }, end] of ended) {
      const page = this._pages.get(began)
      // When the time is over, the page says so itself.
      if (!page || end !== 'paid') continue
      page.close()
      if (isTold) continue
      const amount = `\u2066${prizeText(String(order.amount), order.currency ?? '')}\u2069`
      KxToastWidget.showSuccess(trNamed('push_recharge_success_desc', { amount }))
    }
  }

  private _keep() {
    const key = transfersKey()
    void (this.list.length ? KxSharedPrefsUtil.setJson(key, this.list) : KxSharedPrefsUtil.remove(key))
  }
}

/** While that can't be asked, it stays. */
async function endOf({ began, until, order, account }: Transfer) {
  try {
    // The answer puts the clock right as well.
    const records = await insist(() => recordsLike(order))
    // Equal deposits may have been made before it, and after it.
    const own = account && records.findLast(({ time }) => time > began - TOLERANCE)
    if (own?.isPaid) return 'paid'
    return (own && !own.isInProgress) || until < serverNow() ? 'over' : null
  } catch (error) {
    logFailure(error)
    return null
  }
}
