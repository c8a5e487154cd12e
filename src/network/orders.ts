import { reactive } from 'vue'
import { KxMonitorNetwor } from '@/common/theme/kx_monitor_networ'
import { KxToastWidget } from '@/common/toasts/kx_toast_widget'
import { reportError } from '@/kernel/logger'
import { isSince } from '@/kernel/server_time'
import { session, whileHere } from '@/session/session'
import { type TextKey, tr } from '@/translation/message'
import { type Doubt, Doubts } from './doubts'
import { kxErrorMessage, NotSuccessException } from './response'

/** Something on the server that an order of this kind may have left there. */
export interface Trace<T> {
  /** Its number, or whatever tells it from others of its kind. */
  key: unknown
  /**
   * When the server booked it. If the look before the sending has failed, nothing else tells it from older ones. "own"
   * where it can only be this order's, as with a prize that has an id.
   */
  time: number | 'own'
  result: T
}

/** For orders that only change a state, such as ignoring a player: if it is as wanted, the order has worked. */
export const traceIf = (isThere: boolean): Trace<undefined>[] =>
  isThere ? [{ key: '', time: 'own', result: undefined }] : []

/**
 * "now": as usual. "late": the player has been told meanwhile that nobody knows. "before": the same order was there
 * already, and nothing has gone out again.
 */
export type When = 'now' | 'late' | 'before'

export interface Order<T> {
  /** What is wanted, in words that are the same however often it is tapped. */
  wish: string
  /** How the player knows it, for when he hears of it much later. */
  name?: () => string
  /** What a later run of the app has to know of it; of money, for `follow`, how to look for it. */
  about?: object
  /** What has to be asked before it may go out. Gives `true`, or why nothing was sent; fails when the server says no. */
  prepare?: () => Promise<true | Unsent>
  /** `booked` gives what it has left on the server: for answers that don't tell what they have brought. */
  send: (booked: () => Promise<T | undefined>) => Promise<T>
  /**
   * All that looks like it on the server, the newest first; `place` sorts out what was there before. `null` when the
   * server won't tell, as when it wants a puzzle solved before a login: then the player is sent to see for himself.
   */
  look: () => Promise<Trace<T>[] | null>
  /** The keys of what was there before, where the caller can tell. */
  known?: unknown[]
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
  keyOf?: ((result: T) => unknown) | 'unsaid'
  /** Tells the player what it has brought; runs once, whenever that turns out. */
  done: (result: T, when: When) => unknown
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
  | { is: 'done'; result: T; when: When }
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
/** So long after the sending, a slow server may still book an order, though the line was cut or a gateway gave up. */
const AT_WORK = 60_000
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
const mayArrive = ({ sent }: Doubt, asked: number) => Math.abs(asked - sent) < AT_WORK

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
  const hasLeft = whileHere()
  const doubts = new Doubts()
  running.set(own, performance.now())
  let end: End<T>
  try {
    end = await carryOut(order, doubts, hasLeft)
  } finally {
    running.delete(own)
  }
  return hasLeft() ? 'dropped' : tell(order, end)
}

/** For orders that the app was closed over: the player hears of them as if it had stayed open. */
export function follow<T>(order: Sent<T>) {
  const doubts = new Doubts()
  const doubt = doubts.of(order.wish)
  if (doubt && !isPlacing(order.wish)) leaveOpen(order, doubts, doubt, whileHere())
}

async function tell<T>(order: Sent<T>, end: End<T>): Promise<Ending> {
  const { done, refused } = order
  if (end.is === 'done') await done(end.result, end.when)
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

async function carryOut<T>(order: Order<T>, doubts: Doubts, hasLeft: () => boolean): Promise<End<T>> {
  const { wish, prepare, send, keyOf, repeats } = order
  if (!(await hasLine())) return { is: 'unsent' }
  const open = doubts.of(wish)
  const earlier = open && (await endOf(order, doubts, open, hasLeft))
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
  const before = again?.known ? null : await tracesBefore(order)
  const known = again?.known ?? before?.map(({ key }) => String(key)) ?? null
  if (hasLeft()) return { is: 'dropped' }
  if (!known && !(await hasLine())) return { is: 'unsent' }

  const sent = Date.now()
  const doubt = { sent, first: again && (again.first ?? again.sent), known, about: order.about }
  // Kept before it goes out: should the app end meanwhile, its next run still knows of the order.
  void doubts.keep(wish, doubt)
  try {
    const result = await send(() =>
      fresh(order, doubt).then(
        (found) => found?.result,
        () => undefined,
      ),
    )
    // Who has left meanwhile hears of it when he is back.
    if (!hasLeft() || !order.about) doubts.settle(wish)
    if (repeats === 'once') void claimTrace(order, doubts)
    const isRepeat =
      keyOf === 'unsaid'
        ? await isOldNews(order, before ?? [])
        : keyOf && known?.includes(String(keyOf(result)))
    return { is: 'done', result, when: isRepeat ? 'before' : 'now' }
  } catch (failure) {
    return findOut(order, doubts, doubt, failure, hasLeft)
  }
}

/** How an earlier try of the same order has ended; nothing if it may go out again. */
async function endOf<T>(
  order: Order<T>,
  doubts: Doubts,
  open: Doubt,
  hasLeft: () => boolean,
): Promise<End<T> | undefined> {
  const isSafe = order.repeats === 'once'
  const asked = Date.now()
  try {
    const found = await fresh(order, open)
    // Two codes can bring the same bonus: then the trace may be that of the other one, and sending again does no harm.
    if (found && (!isSafe || found.time === 'own')) {
      doubts.settle(order.wish)
      return { is: 'done', result: found.result, when: 'before' }
    }
    if (isSafe || open.told || !mayArrive(open, asked)) return undefined
  } catch {
    if (isSafe) return undefined
  }
  // After a restart, nobody has begun to ask after it.
  return leaveOpen(order, doubts, open, hasLeft)
}

/** For news that comes late: it begins with the order that it is about. */
export const named = (name: Order<unknown>['name'], text: TextKey) =>
  name ? `\u2068${name()}\u2069: ${tr(text)}` : text

/** The order has been answered, so the latest trace is its own. Else one whose answer got lost would pass for it. */
async function claimTrace<T>({ look, known }: Order<T>, doubts: Doubts) {
  if (doubts.isEmpty || known) return
  const latest = (await look().catch(() => null))?.[0]
  if (latest && latest.time !== 'own') doubts.exclude(latest.key)
}

async function tracesBefore<T>({ known, look }: Order<T>): Promise<Pick<Trace<T>, 'key' | 'time'>[] | null> {
  if (known) return known.map((key) => ({ key, time: 0 }))
  // If that can't be told, the order goes out all the same. One failed question is asked again.
  const late = new Promise<null>((done) => setTimeout(done, PATIENCE_OFFLINE, null))
  const traces = look()
    .catch(() => look())
    .catch(() => null)
  return Promise.race([traces, late])
}

/** Whether the server has taken the order for an equal one of a moment ago: it says yes, and nothing new is there. */
async function isOldNews<T>({ look }: Order<T>, before: Pick<Trace<T>, 'key' | 'time'>[]) {
  const start = Date.now() - AT_WORK
  if (!before.some(({ time }) => time !== 'own' && isSince(time, start))) return false
  for (let looks = LOOKS; looks; looks--) {
    const traces = await look().catch(() => null)
    if (!traces || traces.some(({ key }) => !before.some((one) => one.key === key))) return false
    if (looks > 1) await pause()
  }
  return true
}

/** What the server has of it since it first went out. `undefined`: nothing; `null`: it won't tell. */
async function fresh<T>({ look }: Sent<T>, { sent, first = sent, known }: Doubt) {
  const isNew = ({ key, time }: Trace<T>) =>
    known ? !known.includes(String(key)) : time === 'own' || isSince(time, first)
  const traces = await look()
  return traces && traces.find(isNew)
}

/** After a failure: the order may have worked all the same, and the refusal may be that of a second sending. */
async function findOut<T>(
  order: Order<T>,
  doubts: Doubts,
  doubt: Doubt,
  failure: unknown,
  hasLeft: () => boolean,
): Promise<End<T>> {
  const start = performance.now()
  // A refusal stands where an older trace couldn't be told from a new one.
  let looks = isLost(failure) ? LOOKS : Number(!!doubt.known || !!doubt.first)
  while (looks && !hasLeft()) {
    const asked = Date.now()
    try {
      const found = await fresh(order, doubt)
      if (found) {
        if (!hasLeft() || !order.about) doubts.settle(order.wish)
        return { is: 'done', result: found.result, when: 'now' }
      }
      if (found === null) {
        // What is refused at the second try may have been done at the first.
        if (!isLost(failure) && !doubt.first) break
        doubts.keepTold(order.wish, doubt)
        return { is: 'untold' }
      }
      if (--looks) await pause()
      else if (mayBeAtWork(failure) && mayArrive(doubt, asked))
        return leaveOpen(order, doubts, doubt, hasLeft)
    } catch (error) {
      const patience = (await hasLine()) ? PATIENCE : PATIENCE_OFFLINE
      if (isLost(error) && performance.now() - start < patience) {
        await pause()
        continue
      }
      // Nothing got lost: the server has said no to the order, and doesn't answer the question.
      if (!isLost(error) && !isLost(failure)) break
      return leaveOpen(order, doubts, doubt, hasLeft)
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
function leaveOpen<T>(order: Sent<T>, doubts: Doubts, doubt: Doubt, hasLeft: () => boolean): End<T> {
  const own = inSession(doubt.sent)
  if (!unsettled.has(own)) {
    unsettled.add(own)
    void settleLater(order, doubts, doubt, hasLeft).finally(() => unsettled.delete(own))
  }
  return { is: 'unknown' }
}

/** A tap in the very moment at which the player hears of his success would send it again, and tell him of a refusal. */
function ignoreTaps(wish: string) {
  const own = inSession(wish)
  running.set(own, performance.now() + DRAWN)
  setTimeout(() => running.delete(own), DRAWN)
}

/** Asks until the server has told how it ended, or the player has placed it anew. */
async function settleLater<T>(order: Sent<T>, doubts: Doubts, doubt: Doubt, hasLeft: () => boolean) {
  const { wish, name } = order
  const isOpen = () => !hasLeft() && doubts.of(wish)?.sent === doubt.sent
  // Not by the phone's clock, which may be set meanwhile.
  const decided = performance.now() + Math.max(0, AT_WORK - Math.abs(Date.now() - doubt.sent))
  let rest = PAUSE
  while (true) {
    await pause(rest)
    if (!isOpen()) return
    if (isPlacing(wish) || !(await hasLine())) continue
    const asked = performance.now()
    try {
      const found = await fresh(order, doubts.of(wish) ?? doubt)
      if (!isOpen()) return
      if (isPlacing(wish)) continue
      if (found === undefined && asked < decided) {
        rest = Math.min(rest * 1.5, LONGEST_PAUSE, decided - asked)
        continue
      }
      if (found) {
        doubts.settle(wish)
        if (order.repeats === 'once') ignoreTaps(wish)
        return void Promise.resolve(order.done(found.result, 'late')).catch(reportError)
      }
      doubts.keepTold(wish, doubt)
      return KxToastWidget.showWarning(named(name, found === null ? 'order_untold' : 'order_unbooked'))
    } catch {
      rest = Math.min(rest * 1.5, LONGEST_PAUSE_IN_TROUBLE)
    }
  }
}
