import { hourMinute, yearMonthDay } from '@/common/dates/date_texts'
import { askToConfirm } from '@/common/dialogs/is_sure'
import { KxToastWidget } from '@/common/toasts/kx_toast_widget'
import { KxSharedPrefsUtil } from '@/kernel/preferences'
import { sleep } from '@/kernel/requests'
import { serverNow } from '@/kernel/server_time'
import { ACTING_TIME, askBriefly, type Ending, isOnline, markRunning, search } from '@/network/attempt'
import { isRefusal, NotSuccessException } from '@/network/response'
import { onPlayerReset, watchPlayer } from '@/session/session'
import { type TextKey, tr, trNamed } from '@/translation/message'
import { payoutKey, type PayoutName } from './stored_orders'

/**
 * A payout is an order that takes money from a wallet: a withdrawal, a tip, or a "money rain" that many players of a
 * chat room share. If the server's response gets lost, only the player's records show whether the order was booked,
 * and the app has no id to find the record by. So four rules apply:
 *
 * 1. If the server accepts an order, it is booked. (Equal orders within 15 s are an exception, see `waitForTurn()`.)
 *    If the server refuses an order, the app still looks for a record: a browser may have sent the order twice, and
 *    report the refusal of the second request.
 * 2. After a lost response, a record of the same amount counts as this order if it was booked within 90 s after
 *    sending. While the app looks for it, the player reads that his order is being checked. Then he is told the
 *    result, even after a restart.
 * 3. During the search, no other order of the same kind is sent, so that each record can belong to only one order.
 * 4. An order that was reported as failed may have been booked after all. Before the next order of the same kind, the
 *    app looks for its record once more. If there is one, the player is asked whether he wants another order.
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
  /** When the order was sent, by the server's clock. */
  sentAt: number
  /** Until this time, the app looks for the order's record, and sends no other order of the same kind. */
  checkedUntil: number
  /** Whether the player has read that the order failed. */
  hasFailed?: boolean
}

/** By how many milliseconds the clocks of the operator's servers may differ. */
const CLOCK_TOLERANCE = 5000
/** If an equal order follows within this time, the server reports success, but moves no money. */
const REPEAT_TIME = 15_000
/** How long the app looks for the record of an order after the server has reported an internal error. */
const ERROR_SEARCH_TIME = 15_000

export const openPayout = <Order>(order: Order, sentAt: number): SentPayout<Order> => ({
  order,
  sentAt,
  checkedUntil: sentAt + ACTING_TIME,
})

const lastOf = <Order>({ name }: PayoutKind<Order>) =>
  KxSharedPrefsUtil.getJson<SentPayout<Order>>(payoutKey(name))
// Saves the most recent order of a kind; `null` deletes it. `KxSharedPrefsUtil.remove()` isn't used, since it doesn't
// delete at once.
export const keepLast = <Order>({ name }: PayoutKind<Order>, sent: SentPayout<Order> | null) =>
  void KxSharedPrefsUtil.setJson(payoutKey(name), sent)

/** Returns the most recent order of a kind if its result is still unknown. */
function openOf<Order>(kind: PayoutKind<Order>) {
  const last = lastOf(kind)
  return last?.hasFailed ? null : last
}

async function findRecord<Order, Row>(kind: PayoutKind<Order, Row>, { order, sentAt }: SentPayout<Order>) {
  const records = await kind.recordsLike(order)
  const isInTime = ({ time }: BookedPayout) =>
    time >= sentAt - CLOCK_TOLERANCE && time <= sentAt + ACTING_TIME
  return records.findLast(isInTime) ?? false
}

/** Looks once for the record of an order. `false`: there is none. `undefined`: the server doesn't answer. */
const lookOnce = <Order>(kind: PayoutKind<Order>, sent: SentPayout<Order>) =>
  askBriefly(findRecord(kind, sent), undefined).catch(() => undefined)

/**
 * Returns `true` if no order can be sent now, and tells the player why: the previous order of this kind is still
 * being checked, or the phone is offline.
 */
export async function mustWait<Order>(kind: PayoutKind<Order>): Promise<boolean> {
  const open = openOf(kind)
  const isOpen = open && serverNow() <= open.checkedUntil
  if (isOpen) KxToastWidget.showWarning(trNamed('order_waits', { name: kind.titleOf(open.order) }))
  else if (await isOnline()) return false
  else KxToastWidget.showWarning('order_unsent')
  return true
}

/**
 * Checks whether the previous order was booked, although it was reported as failed. If so, or if its result is still
 * unknown, the player is asked whether he wants to send the new order, too. Returns `false` if he says no.
 */
export async function wantsAnother<Order>(kind: PayoutKind<Order>): Promise<boolean> {
  const last = lastOf(kind)
  if (!last) return true
  const found = await lookOnce(kind, last)
  if (found === undefined && !last.hasFailed)
    return askToConfirm(trNamed('order_unclear', { name: kind.titleOf(last.order) }))
  if (!found) return true
  keepLast(kind, null)
  const date = new Date(found.time)
  const time = `\u2066${yearMonthDay(date)} ${hourMinute(date)}\u2069`
  return askToConfirm(trNamed('order_another', { name: found.title, time }))
}

/**
 * When the last order was booked, by the phone's clock. Has one entry for each kind of order (such as "tip"), and one
 * for each title that `titleOf()` returns.
 */
const bookedAt = new Map<string, number>()
onPlayerReset(() => bookedAt.clear())
const noteBooked = <Order>({ name, titleOf }: PayoutKind<Order>, order: Order) =>
  [name, titleOf(order)].forEach((key) => bookedAt.set(key, Date.now()))

/** Waits until this order can't be mistaken for the previous one, neither by the server nor in the records. */
async function waitForTurn<Order>({ name, titleOf }: PayoutKind<Order>, order: Order) {
  const waitFor = (key: string, time: number) => (bookedAt.get(key) ?? 0) + time - Date.now()
  const rest = Math.max(waitFor(name, CLOCK_TOLERANCE), waitFor(titleOf(order), REPEAT_TIME))
  if (rest <= 0) return
  KxToastWidget.showPrompt('order_follows')
  await sleep(rest)
}

interface Booked<Row> {
  /** Whether the player has already read that the order is booked. */
  isTold: boolean
  /** The server's record of the order. Only set if the response to the order got lost. */
  row?: Row
}
type OnBooked<Row> = (booked: Booked<Row>) => unknown

/** Sends an order. `onBooked` runs once the order is booked. Throws if the server refuses the order. */
export async function payOut<Order, Row>(
  kind: PayoutKind<Order, Row>,
  order: Order,
  send: () => Promise<unknown>,
  onBooked: OnBooked<Row>,
): Promise<Ending> {
  const isSamePlayer = watchPlayer()
  await waitForTurn(kind, order)
  if (!isSamePlayer()) return 'dropped'
  if (await mustWait(kind)) return 'unsent'
  const markEnded = markRunning(kind.name)
  const sent = openPayout(order, serverNow())
  keepLast(kind, sent)
  try {
    await send()
  } catch (error) {
    // The player has logged out. At his next login, `followPayout()` looks for the result.
    if (!isSamePlayer()) return 'dropped'
    if (isRefusal(error) && !(await lookOnce(kind, sent))) {
      keepLast(kind, null)
      throw error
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
  noteBooked(kind, order)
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
    noteBooked(kind, sent.order)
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
