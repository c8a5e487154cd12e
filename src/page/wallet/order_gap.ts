import { KxToastWidget, ToastType } from '@/common/toasts/kx_toast_widget'
import { writeJson } from '@/kernel/json'
import { KxSharedPrefsUtil } from '@/kernel/preferences'
import { sleep } from '@/kernel/requests'
import { serverNow } from '@/kernel/server_time'
import { bookedKey, type PayoutName } from './stored_orders'

// Keeps some time between orders that take money from a wallet, also after a restart. All times are the server's.

/**
 * How long an order waits after another one of the same kind was booked, so that the record of the first order can't count
 * as that of the second, even if the clocks of the operator's servers differ a little.
 */
const SIMILAR_WAIT = 5000
/** If an equal order follows within this time, the server reports success, but moves no money. */
const REPEAT_TIME = 15_000

/** An order with its one-time code: two orders with different codes aren't equal for the server. */
interface Request {
  order: unknown
  code: string
}
const textOf = ({ order, code }: Request) => writeJson([order, code])

interface Booked {
  name: PayoutName
  request: string
  time: number
}
const bookedLately = () =>
  (KxSharedPrefsUtil.getJson<Booked[]>(bookedKey()) ?? []).filter(
    ({ time }) => Math.abs(serverNow() - time) < REPEAT_TIME,
  )

/** Call this once an order is booked. */
export function noteBooked(name: PayoutName, request: Request) {
  const booked: Booked = { name, request: textOf(request), time: serverNow() }
  void KxSharedPrefsUtil.setJson(bookedKey(), [...bookedLately(), booked])
}

/** Waits until this order can't be mistaken for an earlier one. The player reads that it follows soon. */
export async function waitForTurn(name: PayoutName, request: Request) {
  const earlier = bookedLately().filter((booked) => booked.name === name)
  const rests = earlier.map((booked) => {
    const wait = booked.request === textOf(request) ? REPEAT_TIME : SIMILAR_WAIT
    return Math.min(booked.time + wait - serverNow(), wait)
  })
  const rest = Math.max(0, ...rests)
  if (!rest) return
  KxToastWidget.showCustomToast('order_follows', ToastType.prompt, rest)
  await sleep(rest)
}
