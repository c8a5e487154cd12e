import { reactive } from 'vue'
import { KxMonitorNetwor } from '@/common/theme/kx_monitor_networ'
import { KxToastWidget } from '@/common/toasts/kx_toast_widget'
import { reportError } from '@/kernel/logger'
import { isSince } from '@/kernel/server_time'
import { whileHere } from '@/session/session'
import { type Doubt, Doubts } from './doubts'
import { kxErrorMessage, NotSuccessException } from './response'

/** Something on the server that an order of this kind may have left there. */
export interface Trace<T> {
  /** Its number, or whatever tells it from others of its kind. */
  key: unknown
  /** When the server booked it. Serves only when nobody knows what had been there before. */
  time?: number
  result: T
}

/**
 * "now": as usual. "late": the player has been told meanwhile that nobody knows. "before": the same order was there
 * already, and nothing has gone out again.
 */
export type When = 'now' | 'late' | 'before'

export interface Order<T> {
  /** What is wanted, in words that are the same however often it is tapped. */
  wish: string
  /** Of money: what tells how to look for it when the app has been started anew, for `follow`. */
  about?: object
  /** What has to be asked before it may go out; tells whether the player goes on. Fails with why he may not. */
  prepare?: () => Promise<boolean>
  send: () => Promise<T>
  /** All that looks like it, as the server writes it. What was there before is not it. */
  look: () => Promise<Trace<T>[]>
  /** The keys of what was there before, where the caller can tell. */
  known?: unknown[]
  /**
   * The server takes the same once more for another order. One that got lost may reach it long after it has been given
   * up, so whoever tries again looks first.
   */
  isRepeatable?: boolean
  /**
   * The server refuses the same a second time, while what it leaves there looks like others of its kind. So whoever tries
   * again sends it again, and looks only when it is refused.
   */
  isTakenOnce?: boolean
  /** Tells which trace an answer speaks of, where the server takes a repeated order for the first one. */
  keyOf?: (result: T) => unknown
  /** Tells the player what it has brought; runs once, whenever that turns out. */
  done: (result: T, when: When) => unknown
  /** Tells why the server has said no; without it, in the server's words. Who tries once more gives how that ended. */
  refused?: (error: unknown) => Promise<Ending | void> | void
}

/** An order that has gone out. */
type Sent<T> = Omit<Order<T>, 'prepare' | 'send'>

type End<T> =
  | { is: 'done'; result: T; when: When }
  | { is: 'refused'; error: unknown }
  | { is: 'unsent' | 'unbooked' | 'unknown' | 'dropped' }
/** "dropped": the player has left or thinks otherwise, or the same is on its way. Of all others he has been told. */
export type Ending = End<unknown>['is']

const PAUSE = 2000
/** A call that got lost may still be at work over there. */
const LOOKS = 3
/** As long as a player may be kept from doing anything else, with a line and without. */
const PATIENCE = 20_000
const PATIENCE_OFFLINE = 5000

const TEXTS = { unsent: 'order_unsent', unbooked: 'order_unbooked', unknown: 'order_unknown' } as const

/** A server in trouble is not asked every other moment. */
const LONGEST_PAUSE = 30_000

const pause = (time = PAUSE) => new Promise((done) => setTimeout(done, time))
const isLost = (error: unknown) => error instanceof NotSuccessException && error.isLost
const hasLine = () => KxMonitorNetwor.isNetwork().catch(() => true)

const running = reactive(new Set<string>())
export const isPlacing = (wish: string) => running.has(wish)
/** When those went out that are being asked after. */
const unsettled = new Set<number>()
/** Whether there is one of whose end the player has not been told. */
export const hasOpenOrders = () => running.size + unsettled.size > 0

/**
 * Whatever moves money, opens an account or can't be taken back goes out this way. It gives how the order ended, and
 * the player has been told.
 *
 * An answer can get lost after the server has acted, and a browser may send a call again by itself and hand over the
 * refusal of the second one. So a failure counts only once the server has told how things stand. While nobody can know,
 * the device remembers the order: it is settled as soon as there is a line, and the same wish looks before it sends.
 */
export async function place<T>(order: Order<T>): Promise<Ending> {
  const { wish } = order
  if (running.has(wish)) return 'dropped'
  const hasLeft = whileHere()
  const doubts = new Doubts()
  running.add(wish)
  let end: End<T>
  try {
    end = await carryOut(order, doubts, hasLeft)
  } finally {
    running.delete(wish)
  }
  return hasLeft() ? 'dropped' : tell(order, end)
}

/** For orders that the app was closed over: the player hears of them as if it had stayed open. */
export function follow<T>(order: Sent<T>) {
  const doubts = new Doubts()
  const doubt = doubts.of(order.wish)
  if (doubt && !running.has(order.wish)) leaveOpen(order, doubts, doubt, whileHere())
}

async function tell<T>({ done, refused }: Sent<T>, end: End<T>): Promise<Ending> {
  if (end.is === 'done') await done(end.result, end.when)
  else if (end.is === 'dropped') return end.is
  else if (end.is !== 'refused') KxToastWidget.showWarning(TEXTS[end.is])
  else if (refused) return (await refused(end.error)) ?? end.is
  else KxToastWidget.showError(kxErrorMessage(end.error))
  return end.is
}

async function carryOut<T>(order: Order<T>, doubts: Doubts, hasLeft: () => boolean): Promise<End<T>> {
  const { wish, prepare, send, keyOf, isTakenOnce } = order
  if (!(await hasLine())) return { is: 'unsent' }
  const open = doubts.of(wish)
  if (open && !isTakenOnce)
    try {
      const earlier = await fresh(order, open)
      if (earlier) {
        doubts.settle(wish)
        return { is: 'done', result: earlier.result, when: 'before' }
      }
    } catch {
      // After a restart nobody else is asking.
      return leaveOpen(order, doubts, open, hasLeft)
    }
  try {
    if (prepare && !(await prepare())) return { is: 'dropped' }
  } catch (error) {
    if (!isLost(error)) return { is: 'refused', error }
    return { is: (await hasLine()) ? 'unbooked' : 'unsent' }
  }
  const known = (isTakenOnce && open?.known) || (await keysBefore(order))
  if (hasLeft()) return { is: 'dropped' }
  if (!known && !(await hasLine())) return { is: 'unsent' }

  const doubt = { sent: Date.now(), known, about: order.about }
  // A phone that hangs gets restarted.
  void doubts.keep(wish, doubt)
  try {
    const result = await send()
    doubts.settle(wish)
    if (isTakenOnce) void claimTrace(order, doubts)
    const isRepeat = keyOf && known?.includes(String(keyOf(result)))
    return { is: 'done', result, when: isRepeat ? 'before' : 'now' }
  } catch (failure) {
    return findOut(order, doubts, doubt, failure, hasLeft)
  }
}

/** The latest trace is that of an order that has just been answered, not of one whose answer got lost. */
async function claimTrace<T>({ look }: Order<T>, doubts: Doubts) {
  if (doubts.isEmpty) return
  const [own] = await look().catch(() => [])
  if (own) doubts.exclude(own.key)
}

async function keysBefore<T>({ known, look }: Order<T>): Promise<Doubt['known']> {
  if (known) return known.map(String)
  // That it can't be told beforehand keeps nobody from his order.
  const late = new Promise<null>((done) => setTimeout(done, PATIENCE_OFFLINE, null))
  const traces = await Promise.race([look().catch(() => null), late])
  return traces && traces.map(({ key }) => String(key))
}

/** What the server has of it since it first went out. */
async function fresh<T>({ look }: Sent<T>, { sent, known }: Doubt) {
  const isNew = ({ key, time }: Trace<T>) =>
    known ? !known.includes(String(key)) : time !== undefined && isSince(time, sent)
  return (await look()).find(isNew)
}

async function findOut<T>(
  order: Order<T>,
  doubts: Doubts,
  doubt: Doubt,
  failure: unknown,
  hasLeft: () => boolean,
): Promise<End<T>> {
  const start = performance.now()
  // Without the keys from before, a refusal is nearer to the truth than a trace of the last seconds.
  let looks = isLost(failure) ? LOOKS : Number(doubt.known !== null)
  while (looks && !hasLeft())
    try {
      const found = await fresh(order, doubt)
      if (found) {
        doubts.settle(order.wish)
        return { is: 'done', result: found.result, when: 'now' }
      }
      if (--looks) await pause()
    } catch (error) {
      const patience = (await hasLine()) ? PATIENCE : PATIENCE_OFFLINE
      if (isLost(error) && performance.now() - start < patience) {
        await pause()
        continue
      }
      // A server that answers, but doesn't tell, has at least said no.
      if (!isLost(error) && !isLost(failure)) break
      return leaveOpen(order, doubts, doubt, hasLeft)
    }
  if (!hasLeft()) {
    if (isLost(failure)) giveUp(order, doubts, doubt)
    else doubts.settle(order.wish)
  }
  return isLost(failure) ? { is: 'unbooked' } : { is: 'refused', error: failure }
}

/** The server has nothing of it. What it would take twice may still arrive. */
const giveUp = <T>({ wish, isRepeatable }: Sent<T>, doubts: Doubts, doubt: Doubt) =>
  isRepeatable ? doubts.keepTold(wish, doubt) : doubts.settle(wish)

/** The player hears later, and once, however often he asks. */
function leaveOpen<T>(order: Sent<T>, doubts: Doubts, doubt: Doubt, hasLeft: () => boolean): End<T> {
  const { sent } = doubt
  if (!unsettled.has(sent)) {
    unsettled.add(sent)
    void settleLater(order, doubts, doubt, hasLeft).finally(() => unsettled.delete(sent))
  }
  return { is: 'unknown' }
}

/** Until the server has told how it ended, or the player asks himself. */
async function settleLater<T>(order: Sent<T>, doubts: Doubts, doubt: Doubt, hasLeft: () => boolean) {
  const { wish } = order
  let rest = PAUSE
  for (let looks = LOOKS; looks;) {
    await pause(rest)
    if (hasLeft() || doubts.of(wish)?.sent !== doubt.sent) return
    if (running.has(wish) || !(await hasLine())) continue
    try {
      const found = await fresh(order, doubts.of(wish) ?? doubt)
      if (hasLeft() || running.has(wish) || doubts.of(wish)?.sent !== doubt.sent) continue
      if (!found && --looks) continue
      if (found) doubts.settle(wish)
      else giveUp(order, doubts, doubt)
      const end: End<T> = found ? { is: 'done', result: found.result, when: 'late' } : { is: 'unbooked' }
      return void Promise.resolve(tell(order, end)).catch(reportError)
    } catch {
      rest = Math.min(rest * 1.5, LONGEST_PAUSE)
    }
  }
}
