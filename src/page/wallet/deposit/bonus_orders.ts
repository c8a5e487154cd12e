import type { RechargeOrder } from '@/api/wallet/deposit_bean'
import { State } from '@/kernel/controller'
import { KxSharedPrefsUtil, sealed } from '@/kernel/preferences'
import { isSince } from '@/kernel/server_time'
import type { Ending } from '@/network/orders'
import { session, whileHere } from '@/session/session'
import { logFailure } from '../log_failure'
import { recordsLike } from './booked'

interface Kept {
  order: Partial<RechargeOrder>
  /** By the phone's clock. It tells one from another, too. */
  sent: number
  /** The number of its record, as soon as that is there. */
  key?: unknown
  isPaid?: boolean
}

/** A record may come so late. */
const AT_WORK = 60_000
/** The server has nothing of it. */
const NOWHERE: readonly Ending[] = ['refused', 'unsent', 'declined', 'unbooked']

/**
 * The open orders that a choice of bonus has gone with: the transfers that he has reported, and his last order at a
 * cashier's. Their records don't name the bonus, so the device remembers it until the order has ended.
 */
export class BonusOrders extends State {
  list: Kept[] = []

  /** Kept before the end is known, should the app end meanwhile. */
  async follow(order: RechargeOrder, placing: Promise<Ending>): Promise<Ending> {
    const sent = Date.now()
    if (!order.utr) this._change((list) => [...list.filter((one) => one.order.utr), { order, sent }])
    else if (order.taskPushId) this._change((list) => [...list, { order, sent }])
    const ending = await placing
    if (NOWHERE.includes(ending)) this._change((list) => list.filter((one) => one.sent !== sent))
    return ending
  }

  /** Asks how they stand. */
  async renew() {
    const hasLeft = whileHere()
    this._change((list) => list)
    const stands = new Map<number, Kept | null>()
    await Promise.all(this.list.map(async (one) => stands.set(one.sent, await standOf(one))))
    const now = (one: Kept) => (stands.has(one.sent) ? stands.get(one.sent)! : one)
    if (!hasLeft()) this._change((list) => list.map(now).filter((one) => one !== null))
  }

  /** The last order at a cashier's, once it has been paid; told once. */
  takePaid(): Partial<RechargeOrder> | undefined {
    const paid = this.list.find(({ isPaid }) => isPaid)
    if (paid) this._change((list) => list.filter(({ isPaid }) => !isPaid))
    return paid?.order
  }

  private _change(change: (list: Kept[]) => Kept[]) {
    const key = sealed(`orders_bonuses_${session.user.id}`)
    const before = KxSharedPrefsUtil.getJson<Kept[]>(key) ?? []
    this.list = change(before)
    if (this.list.length) void KxSharedPrefsUtil.setJson(key, this.list)
    else if (before.length) void KxSharedPrefsUtil.remove(key)
  }
}

/** Nothing once it has ended unpaid. While that can't be asked, it is open. */
async function standOf(kept: Kept): Promise<Kept | null> {
  const { order, sent, key } = kept
  try {
    const records = await recordsLike(order)
    const own = records.filter((one) => (key ? one.key === key : isSince(one.time, sent)))
    // At a cashier's, he may pay any of equal orders. The oldest one is that of his report.
    const isPaid = !order.utr && own.some((one) => one.isPaid)
    const isOpen = own.length ? own.some((one) => one.isInProgress) : Date.now() - sent < AT_WORK
    return isPaid || isOpen ? { ...kept, isPaid, key: order.utr && own.at(-1)?.key } : null
  } catch (error) {
    logFailure(error)
    return kept
  }
}
