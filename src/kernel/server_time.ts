import { shallowRef } from 'vue'

/** How many milliseconds the server's clock is ahead of the phone's, which can be wrong by days. */
const ahead = shallowRef(0)

/**
 * Converts a time of the phone's clock to the server's clock. Store the phone's time, and convert it only when it is
 * needed: if the phone's clock has just been changed, the difference is wrong until the server's next answer.
 */
export const serverTimeOf = (moment: number) => moment + ahead.value

/** Whether `time` is after `moment`, or up to 4 s before it: clocks differ. `order_gap.ts` keeps orders 5 s apart. */
export const isAfter = (time: number, moment: number) => time >= moment - 4000

/** The current time by the server's clock, in milliseconds. Compare it with times that the server sends. */
export const serverNow = () => serverTimeOf(Date.now())

/**
 * Corrects `ahead`, by which the server's clock is ahead of the phone's, after a response. `date` is its `Date` header,
 * `sent` the phone's time at the request.
 */
export function syncClock(date: string, sent: number) {
  const written = Date.parse(date)
  // The server wrote `date` between `sent` and now. The known difference is only changed if it contradicts that.
  if (!Number.isNaN(written))
    ahead.value = Math.min(Math.max(ahead.value, written - Date.now()), written + 1000 - sent)
}
