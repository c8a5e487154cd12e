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
 * A payout takes money from a wallet: a withdrawal, a tip or a rain. The server gives an order no number until it is
 * booked, so if its answer gets lost, only the player's records can tell whether it was. Four rules cover that:
 *
 * 1. The server's yes is the result. So is its refusal, unless the records show the order: a browser may have sent it
 *    twice and report the refusal of the second one.
 * 2. Without a usable answer, a record of the same amount is this order if it was booked within 90 s after sending. Until
 *    then the player reads that the order is being checked. He is told the result once, also after a restart.
 * 3. Meanwhile no other order of the same kind is sent. So no record can belong to two orders.
 * 4. An order that was reported as failed is looked for once more before the next one of its kind. If it was booked after
 *    all, the player sees its record and is asked whether he wants another one.
 */
export interface PayoutKind<Order, Row = unknown> {
  name: PayoutName
  /** "Tips · ₱21.00 · Benjo" */
  titleOf: (order: Order) => string
  /** The newest records of the same amount. The server may write the rest of an order in another way. */
  recordsLike: (order: Order) => Promise<BookedPayout<Row>[]>
  /** The player reads this once an order is booked. */
  success: TextKey
}
export interface BookedPayout<Row = unknown> {
  /** By the server's clock. */
  time: number
  title: string
  /** The record itself, where the result shows more of it. */
  row?: Row
}

/** The last order of a kind, as the device keeps it. */
interface SentPayout<Order> {
  order: Order
  /** By the server's clock. */
  sentAt: number
  /** The player has read that it failed. */
  hasFailed?: boolean
}

/** How far the clocks of the operator's servers may differ. */
const CLOCK_TOLERANCE = 5000
/** Within this time the server takes an equal order for the same one: it says yes, and moves no money. */
const REPEAT_TIME = 15_000
/** How long an order is looked for after the server has reported an error of its own. */
const ERROR_SEARCH_TIME = 15_000

const lastOf = <Order>({ name }: PayoutKind<Order>) =>
  KxSharedPrefsUtil.getJson<SentPayout<Order>>(payoutKey(name))
// `null` counts at once; `remove()` only when the device has answered, and the next order would still find this one.
export const keepLast = <Order>({ name }: PayoutKind<Order>, sent: SentPayout<Order> | null) =>
  void KxSharedPrefsUtil.setJson(payoutKey(name), sent)

/** The last order of a kind, as long as its result is unknown. */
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

/** Looks for the record once; `false` also if the server doesn't answer. */
const lookOnce = <Order>(kind: PayoutKind<Order>, sent: SentPayout<Order>) =>
  askBriefly<BookedPayout | false, false>(findRecord(kind, sent), false).catch(() => false as const)

/** Rule 3. Whether another order of the kind is still being checked, or the phone is offline. The player reads so. */
export async function mustWait<Order>(kind: PayoutKind<Order>): Promise<boolean> {
  const open = openOf(kind)
  const isOpen = open && serverNow() <= open.sentAt + ACTING_TIME
  if (isOpen) KxToastWidget.showWarning(trNamed('order_waits', { name: kind.titleOf(open.order) }))
  else if (await isOnline()) return false
  else KxToastWidget.showWarning('order_unsent')
  return true
}

/** Rule 4. Whether the player wants another order. He is asked only if one that was reported as failed was booked. */
export async function wantsAnother<Order>(kind: PayoutKind<Order>): Promise<boolean> {
  const last = lastOf(kind)
  const found = last && (await lookOnce(kind, last))
  if (!found) return true
  keepLast(kind, null)
  const date = new Date(found.time)
  const time = `\u2066${yearMonthDay(date)} ${hourMinute(date)}\u2069`
  return askToConfirm(trNamed('order_another', { name: found.title, time }))
}

/** When the last order of a kind, and of a title, was booked; by the phone's clock. */
const bookedAt = new Map<string, number>()
onPlayerReset(() => bookedAt.clear())
const noteBooked = <Order>({ name, titleOf }: PayoutKind<Order>, order: Order) =>
  [name, titleOf(order)].forEach((key) => bookedAt.set(key, Date.now()))

/** Waits until neither the server nor a search in the records can mistake the order for the one before it. */
async function waitForTurn<Order>({ name, titleOf }: PayoutKind<Order>, order: Order) {
  const waitFor = (key: string, time: number) => (bookedAt.get(key) ?? 0) + time - Date.now()
  const rest = Math.max(waitFor(name, CLOCK_TOLERANCE), waitFor(titleOf(order), REPEAT_TIME))
  if (rest <= 0) return
  KxToastWidget.showPrompt('order_follows')
  await sleep(rest)
}

interface Booked<Row> {
  /** The player has already read that it is booked. */
  isTold: boolean
  /** Its record, if the answer got lost. */
  row?: Row
}
type OnBooked<Row> = (booked: Booked<Row>) => unknown

/** Sends an order. `onBooked` runs once it is booked. A refusal by the server is thrown. */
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
  const sent = { order, sentAt: serverNow() }
  keepLast(kind, sent)
  try {
    await send()
  } catch (error) {
    // After the next login, the result is looked for again.
    if (!isSamePlayer()) return 'dropped'
    if (isRefusal(error) && !(await lookOnce(kind, sent))) {
      keepLast(kind, null)
      throw error
    }
    const hasServerFailed = error instanceof NotSuccessException && error.hasServerFailed
    return findResult(kind, sent, onBooked, { limit: hasServerFailed ? ERROR_SEARCH_TIME : ACTING_TIME })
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
  { limit = ACTING_TIME, isAwaited = true } = {},
) {
  const tell = async (found: BookedPayout<Row> | false, isLate: boolean): Promise<Ending> => {
    // Another search has told him already.
    if (openOf(kind)?.sentAt !== sent.sentAt) return 'dropped'
    const text = `\u2068${kind.titleOf(sent.order)}\u2069: ${tr(found ? kind.success : 'order_unbooked')}`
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
  return search({ look: () => findRecord(kind, sent), until: sent.sentAt + limit, isAwaited, tell })
}

/** Tells the player the result of an order that was open when the app was closed. */
export function followPayout<Order>(kind: PayoutKind<Order>, onBooked: () => unknown) {
  const sent = openOf(kind)
  if (sent) void findResult(kind, sent, onBooked, { isAwaited: false })
}
