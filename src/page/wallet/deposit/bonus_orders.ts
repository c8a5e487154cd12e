import type { RechargeOrder } from '@/api/wallet/deposit_bean'
import { State } from '@/kernel/controller'
import { KxSharedPrefsUtil, sealed } from '@/kernel/preferences'
import { isSince } from '@/kernel/server_time'
import type { Ending } from '@/network/orders'
import { AT_WORK } from '@/network/traces'
import { session, whileHere } from '@/session/session'
import { logFailure } from '../log_failure'
import { recordsLike } from './booked'

interface Kept {
  order: Partial<RechargeOrder>
  /** By the phone's clock. It tells one from another, too. */
  sent: number
  /** The number of its record, as soon as that is there. */
  key?: unknown
  /** He has reported it, or gone from the cashier's page to another app: the money may be on its way. */
  isBegun?: boolean
  isPaid?: boolean
}

/** The server has nothing of it. */
const NOWHERE: readonly Ending[] = ['refused', 'unsent', 'declined', 'unbooked']

/**
 * The open orders that a choice of bonus has gone with: the transfers that he has reported, what he has begun to pay at
 * a cashier's, and his last order there. Their records don't name the bonus, so the device remembers it until the order
 * has ended.
 */
export class BonusOrders extends State {
  list: Kept[] = []

  /** Kept before the end is known, should the app end meanwhile. */
  async follow(order: RechargeOrder, placing: Promise<Ending>): Promise<Ending> {
    const sent = Date.now()
    if (!order.utr) this._change((list) => [...list.filter((one) => one.isBegun), { order, sent }])
    else if (order.taskPushId) this._change((list) => [...list, { order, sent, isBegun: true }])
    const ending = await placing
    if (NOWHERE.includes(ending)) this._change((list) => list.filter((one) => one.sent !== sent))
    return ending
  }

  /** The last one at the cashier's, too. */
  begun() {
    this._change((list) => list.map((one) => ({ ...one, isBegun: true })))
  }

  /** Asks how they stand. */
  async renew() {
    const hasLeft = whileHere()
    this._change((list) => list)
    const stands = new Map<number, Partial<Kept> | null>()
    await Promise.all(this.list.map(async (one) => stands.set(one.sent, await standOf(one))))
    const now = (one: Kept) => {
      const stand = stands.get(one.sent)
      return stand === null ? [] : { ...one, ...stand }
    }
    if (!hasLeft()) this._change((list) => list.flatMap(now))
  }

  /** The orders at a cashier's that have been paid; told once. */
  takePaid(): Partial<RechargeOrder>[] {
    const paid = this.list.filter(({ isPaid }) => isPaid)
    if (paid.length) this._change((list) => list.filter(({ isPaid }) => !isPaid))
    return paid.map(({ order }) => order)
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
async function standOf({ order, sent, key }: Kept): Promise<Partial<Kept> | null> {
  try {
    const records = await recordsLike(order)
    const own = records.filter((one) => (key ? one.key === key : isSince(one.time, sent)))
    // At a cashier's, he may pay any of equal orders. The oldest one is that of his report.
    const isPaid = !order.utr && own.some((one) => one.isPaid)
    const isOpen = own.length ? own.some((one) => one.isInProgress) : Date.now() - sent < AT_WORK
    return isPaid || isOpen ? { isPaid, key: order.utr && own.at(-1)?.key } : null
  } catch (error) {
    logFailure(error)
    return {}
  }
}
