import { ChannelListBean, type RechargeOrder, WalletRechargeBean } from '@/api/wallet/deposit_bean'
import { Controller } from '@/kernel/controller'
import { type Layer, navigator } from '@/kernel/navigator'
import { KxSharedPrefsUtil } from '@/kernel/preferences'
import { serverNow } from '@/kernel/server_time'
import { insist } from '@/network/insist'
import { onPlayerReset, whileHere } from '@/session/session'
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
    this._begin({ began, until: began + DAY, order, channel })
  }

  beginPayment(
    order: Partial<RechargeOrder>,
    account: WalletRechargeBean,
    until: number,
    { isClosed = false } = {},
  ) {
    this._begin({ began: serverNow(), until, order, account, isClosed })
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

  /** Nobody may pay twice for what has arrived. */
  async dropEnded() {
    const hasLeft = whileHere()
    const ended: number[] = []
    await Promise.all(this.list.map(async (one) => (await hasEnded(one)) && ended.push(one.began)))
    if (!ended.length || hasLeft()) return
    this.list = this.list.filter(({ began }) => !ended.includes(began))
    this._keep()
  }

  private _keep() {
    const key = transfersKey()
    void (this.list.length ? KxSharedPrefsUtil.setJson(key, this.list) : KxSharedPrefsUtil.remove(key))
  }
}

/** While that can't be asked, it stays. */
async function hasEnded({ until, order, account }: Transfer) {
  try {
    // The answer puts the clock right as well.
    const records = await insist(() => recordsLike(order))
    const isPaid = !!account && records.length > 0 && !records.some(({ isInProgress }) => isInProgress)
    return isPaid || until < serverNow()
  } catch (error) {
    logFailure(error)
    return false
  }
}
