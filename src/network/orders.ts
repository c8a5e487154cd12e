import { reactive } from 'vue'
import { hourMinute, yearMonthDay } from '@/common/dates/date_texts'
import { isSure } from '@/common/dialogs/is_sure'
import { KxMonitorNetwor } from '@/common/theme/kx_monitor_networ'
import { KxToastWidget } from '@/common/toasts/kx_toast_widget'
import { reportError } from '@/kernel/logger'
import { session } from '@/session/session'
import { type TextKey, tr, trNamed } from '@/translation/message'
import type { Doubt } from './doubts'
import { kxErrorMessage, NetworkErrorType, NotSuccessException } from './response'
import { AT_WORK, type OldTrace, type Trace, type Traceable, Traces } from './traces'

export { type Trace, traceIf } from './traces'

/**
 * "now": as usual. "late": the player has been told meanwhile that nobody knows. "before": it was there already, nothing
 * has gone out again, and of money he has said himself that he wants no other.
 */
export type When = 'now' | 'late' | 'before'

export interface Order<T> extends Traceable<T> {
  /** How the player knows it, for when he hears of it much later. */
  name?: () => string
  /** What has to be asked before it may go out. Gives `true`, or why nothing was sent; fails when the server says no. */
  prepare?: () => Promise<true | Unsent>
  /** `booked` gives what it has left on the server: for answers that don't tell what they have brought. */
  send: (booked: () => Promise<T | undefined>) => Promise<T>
  /**
   * What the same order does when it reaches the server twice.
   * - "booksAgain": it counts twice, as a tip does. While the first may still arrive, no second one goes out.
   * - "once": it does no harm, as with a bonus code, which is refused the second time. So it may be sent again at once;
   *   should it be refused then, the first one may have been paid, and is looked for.
   */
  repeats: 'booksAgain' | 'once'
  /**
   * Of some orders the server takes an equal one that follows at once for the same: it says yes, and nothing moves.
   * This tells which trace an answer is about, so that it shows; "unsaid" when the answer names none.
   */
  keyOf?: ((result: T) => string | null) | 'unsaid'
  /** Tells the player what it has brought; runs once, whenever that turns out. `trace`: where it had to be looked for. */
  done: (result: T, when: When, trace?: OldTrace) => unknown
  /**
   * Tells the player why the server has said no; without it, he reads the server's words. If it places the order once
   * more, it gives how that ended.
   */
  refused?: (error: unknown) => Promise<Ending | void> | void
}

/** A text that says why, or "declined": the player has said so himself, or stands before what he has to do first. */
export type Unsent = TextKey | 'declined'

/** An order that has gone out. */
type Sent<T> = Omit<Order<T>, 'prepare' | 'send'>

type End<T> =
  | { is: 'done'; result: T; when: When; trace?: OldTrace }
  | { is: 'refused'; error: unknown }
  | { is: 'unsent'; why?: TextKey }
  | { is: 'unbooked' | 'unknown' | 'untold' | 'declined' | 'dropped' }
/**
 * "unsent": it never went out. "unbooked": the server shows nothing of it. "unknown": that can't be told yet, and the
 * player hears later. "untold": the server won't tell. "dropped": he has left, or the same is on its way. Only then he
 * hasn't heard of the end.
 */
export type Ending = End<unknown>['is']

const PAUSE = 2000
const LOOKS = 3
/** As long as a player may be kept from doing anything else, with a line and without. */
const PATIENCE = 20_000
const PATIENCE_OFFLINE = 5000
/** The same for one that has said itself that it failed: records may come late. */
const FAILED = 15_000
/** How seldom it is asked then, and how seldom a server in trouble. */
const LONGEST_PAUSE = 10_000
const LONGEST_PAUSE_IN_TROUBLE = 30_000
/** A second tap so soon after the first asks for no answer. */
const DOUBLE_TAP = 1000
/** Until the player has seen what he is told. */
const DRAWN = 3000

const pause = (time = PAUSE) => new Promise((done) => setTimeout(done, time))
const isLost = (error: unknown) => error instanceof NotSuccessException && error.isLost
const mayBeAtWork = (error: unknown) => error instanceof NotSuccessException && error.mayBeAtWork
const hasLine = () => KxMonitorNetwor.isNetwork().catch(() => true)
/** Whether an order of which the server had nothing when it was asked may still arrive. Clocks can be set back. */
const mayArrive = ({ sent, wait = AT_WORK }: Doubt, asked: number) => Math.abs(asked - sent) < wait

/** What one player has begun keeps neither the next one waiting nor himself, once he has logged in again. */
const inSession = (key: string | number) => `${session.user.token} ${key}`
/** Since when each is on its way, by its wish. */
const running = reactive(new Map<string, number>())
export const isPlacing = (wish: string) => running.has(inSession(wish))
/** When those went out that are being asked after. */
const unsettled = new Set<string>()
/** Whether there is one of whose end the player has not been told. */
export const hasOpenOrders = () => running.size + unsettled.size > 0

/**
 * Whatever moves money, opens an account or can't be taken back goes out this way. It gives how the order ended, and
 * the player has been told.
 *
 * An answer can get lost after the server has acted, and a browser may send a call again by itself and hand over the
 * refusal of the second one. So a failure counts only once the server has told how things stand. While nobody can know,
 * the device remembers the order, and the player hears as soon as it is known.
 */
export async function place<T>(order: Order<T>): Promise<Ending> {
  const own = inSession(order.wish)
  const since = running.get(own)
  if (since !== undefined) {
    if (performance.now() - since > DOUBLE_TAP) KxToastWidget.showPrompt('order_under_way')
    return 'dropped'
  }
  const traces = new Traces(order)
  running.set(own, performance.now())
  let end: End<T>
  try {
    end = await carryOut(order, traces)
  } finally {
    running.delete(own)
  }
  if (end.is !== 'done' && end.is !== 'unknown') traces.end()
  return traces.hasLeft() ? 'dropped' : tell(order, end)
}

/** For orders that the app was closed over: the player hears of them as if it had stayed open. */
export function follow<T>(order: Sent<T>) {
  const traces = new Traces(order)
  const doubt = Object.fromEntries(traces.doubts.untold)[order.wish]
  if (!doubt || isPlacing(order.wish)) return
  traces.begin(doubt)
  if (doubt.isAnswered) void traces.answered()
  else leaveOpen(order, traces, doubt)
}

async function tell<T>(order: Sent<T>, end: End<T>): Promise<Ending> {
  const { done, refused } = order
  if (end.is === 'done') await done(end.result, end.when, end.trace)
  else if (end.is === 'refused') {
    if (refused) return (await refused(end.error)) ?? end.is
    KxToastWidget.showError(kxErrorMessage(end.error))
  } else if (end.is === 'unsent') KxToastWidget.showWarning(end.why ?? 'order_unsent')
  else if (end.is === 'unbooked') KxToastWidget.showWarning('order_unbooked')
  else if (end.is === 'untold') KxToastWidget.showWarning('order_untold')
  else if (end.is === 'unknown')
    KxToastWidget.showWarning((await hasLine()) ? 'order_checking' : 'order_unknown')
  return end.is
}

async function carryOut<T>(order: Order<T>, traces: Traces<T>): Promise<End<T>> {
  const { wish, prepare, repeats } = order
  const { doubts, hasLeft } = traces
  const open = doubts.of(wish)
  if (!(await hasLine())) return open && !open.told ? leaveOpen(order, traces, open) : { is: 'unsent' }
  const earlier = open && (await endOf(order, traces, open))
  if (earlier) return earlier
  try {
    const consent = prepare ? await prepare() : true
    if (consent === 'declined') return { is: consent }
    if (consent !== true) return { is: 'unsent', why: consent }
  } catch (error) {
    if (!isLost(error)) return { is: 'refused', error }
    return { is: (await hasLine()) ? 'unbooked' : 'unsent' }
  }
  // What the first try has left is no older trace: the second one counts from before the first.
  const again = repeats === 'once' ? open : undefined
  const before = again?.known ? null : await traces.before()
  const known = again?.known ?? before?.map(({ key }) => String(key)) ?? null
  if (hasLeft()) return { is: 'dropped' }
  // The first try may have shown only while he typed a code.
  const late = repeats === 'booksAgain' && open && before?.find(traces.isNew(open))
  const news = late && (await chosen(order, traces, late))
  if (news) return news
  if (!known && !(await hasLine())) return { is: 'unsent' }

  const sent = Date.now()
  const doubt = { sent, first: again && (again.first ?? again.sent), known, about: order.about }
  // Kept before it goes out: should the app end meanwhile, its next run still knows of the order.
  void doubts.keep(wish, doubt)
  traces.begin(doubt, true)
  try {
    return await answerTo(order, traces, doubt, before)
  } catch (failure) {
    traces.stopWaiting()
    return findOut(order, traces, doubt, failure)
  }
}

/** Sends it. A yes that may be about another order is looked into like a lost answer. */
async function answerTo<T>(
  order: Order<T>,
  traces: Traces<T>,
  doubt: Doubt,
  before: OldTrace[] | null,
): Promise<End<T>> {
  const { send, keyOf } = order
  let own: OldTrace | null | undefined
  const ask = () =>
    send(async () => {
      const found = traces.hasLeft() ? null : await traces.find(doubt).catch(() => null)
      own = found
      return found?.result
    })
  const keyIn = (answer: T) => (keyOf && keyOf !== 'unsaid' ? keyOf(answer) : null)
  const isOlder = (answer: T) => {
    const key = keyIn(answer)
    return key !== null && (!!doubt.known?.includes(key) || traces.isTaken(key))
  }

  let result = await ask()
  traces.stopWaiting()
  if (keyOf === 'unsaid' && traces.mayBeOlder(before)) throw NetworkErrorType.networkError.toException()
  if (isOlder(result)) {
    const key = keyIn(result)
    const older = before?.find((one) => String(one.key) === key) ?? { key, time: doubt.sent }
    const isHere = traces.isStillHere()
    if (!isHere || !(await isAnother(order, older))) {
      traces.settle(older)
      return isHere ? { is: 'done', result, when: 'before' } : { is: 'unsent', why: 'order_left' }
    }
  }
  // For some seconds, the server takes what he has agreed to for the same one.
  for (const end = Date.now() + PATIENCE; isOlder(result); result = await ask()) {
    if (Date.now() > end || traces.hasLeft()) throw NetworkErrorType.networkError.toException()
    await pause()
  }
  const key = keyIn(result)
  if (key !== null) traces.settle({ key })
  else if (own) traces.settle(own)
  else void traces.answered()
  return { is: 'done', result, when: 'now' }
}

/** How an earlier try of the same order has ended; nothing if it may go out again. */
async function endOf<T>(order: Order<T>, traces: Traces<T>, open: Doubt): Promise<End<T> | undefined> {
  const isSafe = order.repeats === 'once'
  const asked = Date.now()
  try {
    const found = await traces.find(open)
    // Two codes can bring the same bonus: then the trace may be that of the other one, and sending again does no harm.
    if (found && (!isSafe || found.time === 'own')) return await chosen(order, traces, found)
    if (isSafe || open.told || !mayArrive(open, asked)) return undefined
  } catch {
    if (isSafe) return undefined
  }
  // After a restart, nobody has begun to ask after it.
  return leaveOpen(order, traces, open)
}

/** The player has tapped once more, and this may be his first try. Nothing if he wants another one. */
async function chosen<T>(order: Order<T>, traces: Traces<T>, found: Trace<T>): Promise<End<T> | undefined> {
  if (order.repeats !== 'once' && !traces.isStillHere()) return { is: 'unsent', why: 'order_left' }
  const isNext = await isAnother(order, found)
  if (traces.hasLeft()) return { is: 'dropped' }
  traces.settle(found)
  return isNext ? undefined : { is: 'done', result: found.result, when: 'before', trace: found }
}

/** What looks like it may be the first try, or one from another phone. The player reads what is there, and decides. */
async function isAnother({ name }: Pick<Order<unknown>, 'name'>, trace: OldTrace) {
  const title = trace.name ?? name?.()
  if (!title || trace.time === 'own') return false
  const date = new Date(trace.time)
  const time = `\u2066${yearMonthDay(date)} ${hourMinute(date)}\u2069`
  return isSure(trNamed('order_another', { name: `\u2068${title}\u2069`, time }))
}

/** For news that comes late: it begins with the order that it is about. */
export const named = (name: Order<unknown>['name'], text: TextKey) =>
  name ? `\u2068${name()}\u2069: ${tr(text)}` : text

/** After a failure: the order may have worked all the same, and the refusal may be that of a second sending. */
async function findOut<T>(
  order: Order<T>,
  traces: Traces<T>,
  doubt: Doubt,
  failure: unknown,
): Promise<End<T>> {
  const { doubts, hasLeft } = traces
  const start = performance.now()
  if (isLost(failure) && !mayBeAtWork(failure)) {
    doubt.wait = order.repeats === 'once' ? 0 : FAILED
    void doubts.keep(order.wish, doubt)
  }
  // A refusal stands where an older trace couldn't be told from a new one.
  let looks = isLost(failure) ? LOOKS : Number(!!doubt.known || !!doubt.first)
  while (looks && !hasLeft()) {
    const asked = Date.now()
    try {
      const found = await traces.find(doubt)
      if (found) {
        traces.settle(found)
        return { is: 'done', result: found.result, when: 'now', trace: found }
      }
      if (found === null) {
        // What is refused at the second try may have been done at the first.
        if (!isLost(failure) && !doubt.first) break
        doubts.keepTold(order.wish, doubt)
        return { is: 'untold' }
      }
      if (--looks) await pause()
      else if (isLost(failure) && mayArrive(doubt, asked)) return leaveOpen(order, traces, doubt)
    } catch (error) {
      const patience = (await hasLine()) ? PATIENCE : PATIENCE_OFFLINE
      if (isLost(error) && performance.now() - start < patience) {
        await pause()
        continue
      }
      // Nothing got lost: the server has said no to the order, and doesn't answer the question.
      if (!isLost(error) && !isLost(failure)) break
      return leaveOpen(order, traces, doubt)
    }
  }
  if (!isLost(failure)) {
    if (!hasLeft()) doubts.settle(order.wish)
    return { is: 'refused', error: failure }
  }
  if (!hasLeft()) doubts.keepTold(order.wish, doubt)
  return { is: 'unbooked' }
}

/** Goes on asking after it, so that the player hears later; once, however often he taps meanwhile. */
function leaveOpen<T>(order: Sent<T>, traces: Traces<T>, doubt: Doubt): End<T> {
  const own = inSession(doubt.sent)
  if (!unsettled.has(own)) {
    unsettled.add(own)
    void settleLater(order, traces, doubt).finally(() => {
      unsettled.delete(own)
      traces.end()
    })
  } else traces.end()
  return { is: 'unknown' }
}

/** A tap in the very moment at which the player hears of his success would send it again, and tell him of a refusal. */
function ignoreTaps(wish: string) {
  const own = inSession(wish)
  running.set(own, performance.now() + DRAWN)
  setTimeout(() => running.delete(own), DRAWN)
}

/** Asks until the server has told how it ended, or the player has placed it anew. */
async function settleLater<T>(order: Sent<T>, traces: Traces<T>, doubt: Doubt) {
  const { wish, name } = order
  const { doubts, hasLeft } = traces
  const isOpen = () => !hasLeft() && doubts.of(wish)?.sent === doubt.sent
  // Not by the phone's clock, which may be set meanwhile.
  const decided = performance.now() + Math.max(0, (doubt.wait ?? AT_WORK) - Math.abs(Date.now() - doubt.sent))
  let rest = PAUSE
  while (true) {
    await pause(rest)
    if (!isOpen()) return
    if (isPlacing(wish) || !(await hasLine())) continue
    const asked = performance.now()
    try {
      const found = await traces.find(doubts.of(wish) ?? doubt)
      if (!isOpen()) return
      if (isPlacing(wish)) continue
      if (found === undefined && asked < decided) {
        rest = Math.min(rest * 1.5, LONGEST_PAUSE, decided - asked)
        continue
      }
      if (found) {
        traces.settle(found)
        if (order.repeats === 'once') ignoreTaps(wish)
        return void Promise.resolve(order.done(found.result, 'late', found)).catch(reportError)
      }
      doubts.keepTold(wish, doubt)
      return KxToastWidget.showWarning(named(name, found === null ? 'order_untold' : 'order_unbooked'))
    } catch {
      rest = Math.min(rest * 1.5, LONGEST_PAUSE_IN_TROUBLE)
    }
  }
}
