import { hourMinute, yearMonthDay } from '@/common/dates/date_texts'
import { askToConfirm } from '@/common/dialogs/is_sure'
import { KxToastWidget } from '@/common/toasts/kx_toast_widget'
import { reportError } from '@/kernel/logger'
import { KxSharedPrefsUtil } from '@/kernel/preferences'
import { sleep } from '@/kernel/requests'
import { isAfter, serverNow } from '@/kernel/server_time'
import { ACTING_TIME, type Ending, isOnline, markRunning, search } from '@/network/attempt'
import { isRefusal, NotSuccessException } from '@/network/response'
import { withRetries } from '@/network/with_retries'
import { watchPlace, watchPlayer } from '@/session/session'
import { type TextKey, tr, trNamed } from '@/translation/message'
import { noteBooked, waitForTurn } from './order_gap'
import { payoutKey, type PayoutName } from './stored_orders'
import { isWrongCode } from './withdrawal/verification'

/**
 * A payout is an order that takes money from a wallet: a withdrawal, a tip, or a "money rain" that many players of a
 * chat room share. If the server's response gets lost, only the player's records show whether the order was booked,
 * and the app has no id to find the record by. So five rules apply:
 *
 * 1. `askFirst()` loads all that the player's money and his protection depend on. What is unknown stops the order.
 * 2. If the server accepts an order, it is booked. (Equal orders within 15 s are an exception, see `waitForTurn()`.)
 *    If the server refuses an order, the app still looks for a record: a browser may have sent the order twice, and
 *    report the refusal of the second request.
 * 3. After a lost response, a record of the same amount counts as this order if it was booked within 90 s after
 *    sending. While the app looks for it, the player reads that his order is being checked. Then he is told the
 *    result, even after a restart.
 * 4. During the search, no other order of the same kind is sent, so that each record can belong to only one order.
 * 5. An order that was reported as failed may have been booked after all. Before the next order of the same kind, the
 *    app looks for its record once more. If there is one, or if the server doesn't answer, the player is asked whether
 *    he wants another order.
 */
export interface PayoutKind<Order, Row = unknown> {
  name: PayoutName
  /** Names an order in messages to the player, such as "Tips · ₱21.00 · Benjo". */
  titleOf: (order: Order) => string
  /** Loads the newest records that can belong to the order: their currency and amount match. */
  recordsLike: (order: Order) => Promise<BookedPayout<Row>[]>
  /** The message that tells the player that his order is booked. */
  success: TextKey
}
export interface BookedPayout<Row = unknown> {
  /** When the order was booked, by the server's clock. */
  time: number
  title: string
  /** The server's whole record, for pages that show more than the time and title. */
  row?: Row
}

/**
 * The player's most recent withdrawal, tip or "money rain" (a gift to many players of a chat room), as saved on the
 * device.
 */
interface SentPayout<Order> {
  order: Order
  /** The one-time code that was sent with the order; empty if none was needed. */
  code: string
  /** When the order was sent, by the server's clock. */
  sentAt: number
  /** Until this time, the app looks for the order's record, and sends no other order of the same kind. */
  checkedUntil: number
  /** Whether the player has read that the order failed. */
  hasFailed?: boolean
  /** The one-time code was wrong. If no record can be loaded, the player isn't asked. */
  isTypo?: boolean
}

/**
 * How long the app looks for a record before it says that the server has refused the order, or that the code is wrong.
 * A record that loads later is noticed before the next order is sent.
 */
const REFUSAL_WAIT = 5000
const TYPO_WAIT = 1500
/** How long the app looks for the record of an order after the server has reported an internal error. */
const ERROR_SEARCH_TIME = 15_000

const lastOf = <Order>({ name }: PayoutKind<Order>) =>
  KxSharedPrefsUtil.getJson<SentPayout<Order>>(payoutKey(name))
// Saves the most recent order of a kind; `null` deletes it. `KxSharedPrefsUtil.remove()` isn't used, since it doesn't
// delete at once.
const keepLast = <Order>({ name }: PayoutKind<Order>, sent: SentPayout<Order> | null) =>
  void KxSharedPrefsUtil.setJson(payoutKey(name), sent)

/** Deletes a saved order, unless a newer one has replaced it. */
const forget = <Order>(kind: PayoutKind<Order>, { sentAt }: SentPayout<Order>) => {
  if (lastOf(kind)?.sentAt === sentAt) keepLast(kind, null)
}

/** Returns the most recent order of a kind if its result is still unknown. */
function openOf<Order>(kind: PayoutKind<Order>) {
  const last = lastOf(kind)
  return last?.hasFailed ? null : last
}

async function findRecord<Order, Row>(kind: PayoutKind<Order, Row>, { order, sentAt }: SentPayout<Order>) {
  const records = await kind.recordsLike(order)
  const isInTime = ({ time }: BookedPayout) => isAfter(time, sentAt) && time <= sentAt + ACTING_TIME
  return records.findLast(isInTime) ?? false
}

/** Running searches for records of failed orders, by the time of sending. */
const searches = new Map<number, Promise<BookedPayout<any> | false | undefined>>()

/** Looks for the record of an order that has failed. `false`: there is none. `undefined`: the server doesn't answer. */
function lookAgain<Order, Row>(kind: PayoutKind<Order, Row>, sent: SentPayout<Order>) {
  const { sentAt } = sent
  const search =
    searches.get(sentAt) ??
    withRetries(() => findRecord(kind, sent))
      .catch(() => undefined)
      .finally(() => searches.delete(sentAt))
  searches.set(sentAt, search)
  return search
}

/**
 * Returns `true` if no order can be sent now, and tells the player why: the previous order of this kind is still
 * being checked, or the phone is offline.
 */
async function mustWait<Order>(kind: PayoutKind<Order>): Promise<boolean> {
  const open = openOf(kind)
  const isOpen = open && serverNow() <= open.checkedUntil
  if (isOpen) KxToastWidget.showWarning(trNamed('order_waits', { name: kind.titleOf(open.order) }))
  else if (await isOnline()) return false
  else KxToastWidget.showWarning('order_unsent')
  return true
}

/** Looks for the record of the previous order, unless its result is known. */
async function findLast<Order>(kind: PayoutKind<Order>) {
  const last = lastOf(kind)
  return last ? lookAgain(kind, last) : false
}

/**
 * If the previous order was booked after all, or if that can't be found out, asks the player whether he wants to send
 * another one. Returns `false` if he says no, or if he has left the form.
 */
async function wantsAnother<Order>(
  kind: PayoutKind<Order>,
  isStillHere: () => boolean,
  finding = findLast(kind),
): Promise<boolean> {
  const isSamePlayer = watchPlayer()
  const found = await finding
  const last = lastOf(kind)
  if (!last || found === false || (!found && last.isTypo)) return true
  if (!isStillHere()) {
    if (isSamePlayer()) KxToastWidget.showWarning('order_left')
    return false
  }
  if (!found) {
    const isWanted = await askToConfirm(trNamed('order_unclear', { name: kind.titleOf(last.order) }))
    if (isWanted) keepLast(kind, null)
    return isWanted
  }
  keepLast(kind, null)
  const date = new Date(found.time)
  const time = `\u2066${yearMonthDay(date)} ${hourMinute(date)}\u2069`
  return askToConfirm(trNamed('order_another', { name: found.title, time }))
}

/**
 * Loads all that decides about an order (`ask`), however slow the server is. At the same time, it looks for the previous
 * order. Returns `null` if nothing must be sent; the player has then read why. Throws if the server refuses.
 */
export async function askFirst<Order, T>(kind: PayoutKind<Order>, ask: () => Promise<T>): Promise<T | null> {
  const isSamePlayer = watchPlayer()
  const isStillHere = watchPlace()
  if (await mustWait(kind)) return null
  const finding = findLast(kind)
  try {
    const answers = await ask()
    return (await wantsAnother(kind, isStillHere, finding)) ? answers : null
  } catch (error) {
    if (isRefusal(error)) throw error
    reportError(error)
    if (isSamePlayer()) KxToastWidget.showWarning('order_unchecked')
    return null
  }
}

export interface Booked<Row> {
  /** Whether the player has already read that the order is booked. */
  isTold: boolean
  /** The server's record of the order. Only set if the response to the order got lost. */
  row?: Row
}
type OnBooked<Row> = (booked: Booked<Row>) => unknown

interface Payout<Order, Row> {
  order: Order
  /** The one-time code that the player has entered, if one is needed. */
  code?: string
  send: () => Promise<unknown>
  /** Called once the order is booked. */
  onBooked: OnBooked<Row>
}

/** Sends an order, after `askFirst()`. Throws if the server refuses the order. */
export async function payOut<Order, Row>(
  kind: PayoutKind<Order, Row>,
  { order, code = '', send, onBooked }: Payout<Order, Row>,
): Promise<Ending> {
  const isSamePlayer = watchPlayer()
  const isStillHere = watchPlace()
  await waitForTurn(kind.name, { order, code })
  if (!isSamePlayer()) return 'dropped'
  if ((await mustWait(kind)) || !(await wantsAnother(kind, isStillHere))) return 'unsent'
  if (!isSamePlayer()) return 'dropped'
  const markEnded = markRunning(kind.name)
  const sentAt = serverNow()
  const sent: SentPayout<Order> = { order, code, sentAt, checkedUntil: sentAt + ACTING_TIME }
  keepLast(kind, sent)
  try {
    await send()
  } catch (error) {
    // The player has logged out. At his next login, `followPayout()` looks for the result.
    if (!isSamePlayer()) return 'dropped'
    if (isRefusal(error)) {
      const finding = lookAgain(kind, sent)
      const isTypo = isWrongCode(error)
      const found = await Promise.race([finding, sleep(isTypo ? TYPO_WAIT : REFUSAL_WAIT)])
      if (!found) {
        keepLast(kind, { ...sent, hasFailed: true, isTypo })
        // This request may never be answered, so the next order doesn't wait for it, but sends another one.
        if (!isTypo) searches.delete(sentAt)
        void finding.then((late) => late === false && forget(kind, sent))
        throw error
      }
    }
    if (error instanceof NotSuccessException && error.hasServerFailed) {
      sent.checkedUntil = serverNow() + ERROR_SEARCH_TIME
      keepLast(kind, sent)
    }
    return findResult(kind, sent, onBooked)
  } finally {
    markEnded()
  }
  if (!isSamePlayer()) return 'dropped'
  keepLast(kind, null)
  noteBooked(kind.name, sent)
  await onBooked({ isTold: false })
  return 'done'
}

function findResult<Order, Row>(
  kind: PayoutKind<Order, Row>,
  sent: SentPayout<Order>,
  onBooked: OnBooked<Row>,
  isAwaited = true,
) {
  const tell = async (found: BookedPayout<Row> | false, isLate: boolean): Promise<Ending> => {
    // Stops if another search for this order has already told the player the result.
    if (openOf(kind)?.sentAt !== sent.sentAt) return 'dropped'
    const text = `${kind.titleOf(sent.order)}: ${tr(found ? kind.success : 'order_unbooked')}`
    if (!found) {
      keepLast(kind, { ...sent, hasFailed: true })
      KxToastWidget.showWarning(text)
      return 'failed'
    }
    keepLast(kind, null)
    noteBooked(kind.name, sent)
    if (isLate) KxToastWidget.showSuccess(text)
    await onBooked({ isTold: isLate, row: found.row })
    return 'done'
  }
  return search({ look: () => findRecord(kind, sent), until: sent.checkedUntil, isAwaited, tell })
}

/** Tells the player the result of an order that was still being checked when the app was closed. */
export function followPayout<Order>(kind: PayoutKind<Order>, onBooked: () => unknown) {
  const sent = openOf(kind)
  if (sent) void findResult(kind, sent, onBooked, false)
}
