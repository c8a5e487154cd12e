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
}

/** A record may come so late. */
const AT_WORK = 60_000
/** The server has nothing of it. */
const NOWHERE: readonly Ending[] = ['refused', 'unsent', 'declined', 'unbooked']

/**
 * The open orders that were placed with a bonus. Their records don't name it, so the device remembers it until the order
 * has ended.
 */
export class BonusOrders extends State {
  list: Kept[] = []

  /** Kept before the end is known, should the app end meanwhile. */
  async follow(order: RechargeOrder, placing: Promise<Ending>): Promise<Ending> {
    const sent = Date.now()
    if (order.taskPushId) this._change((list) => [...list, { order, sent }])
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

  private _change(change: (list: Kept[]) => Kept[]) {
    const key = sealed(`orders_bonuses_${session.user.id}`)
    const before = KxSharedPrefsUtil.getJson<Kept[]>(key) ?? []
    this.list = change(before)
    if (this.list.length) void KxSharedPrefsUtil.setJson(key, this.list)
    else if (before.length) void KxSharedPrefsUtil.remove(key)
  }
}

/** Nothing once it has ended. While that can't be asked, it is open. */
async function standOf(kept: Kept): Promise<Kept | null> {
  const { order, sent, key } = kept
  try {
    const records = await recordsLike(order)
    // Equal deposits may have been made after it.
    const own = records.findLast((one) => (key ? one.key === key : isSince(one.time, sent)))
    if (own) return own.isInProgress ? { ...kept, key: own.key } : null
    return Date.now() - sent < AT_WORK ? kept : null
  } catch (error) {
    logFailure(error)
    return kept
  }
}
