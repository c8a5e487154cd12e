import { shallowRef } from 'vue'

/** How far the server's clock is ahead of the phone's, which can be wrong by days. */
const ahead = shallowRef(0)

/**
 * What a moment of the phone's clock is by the server's. A clock that has just been set is known to be wrong only
 * after the next answer: what was sent before it is timed by the phone, and looked at afterwards.
 */
export const serverTimeOf = (moment: number) => moment + ahead.value

/** Records are as old as their last full second, and the server's clock is known to one. */
const TOLERANCE = 5000
/** Whether the server has timed something after a moment of the phone's. */
export const isSince = (time: number, moment: number) => time >= serverTimeOf(moment) - TOLERANCE
/** Whether a record is from after a moment of the server's clock. Both are known to a second. */
export const isAfter = (time: number, moment: number) => time >= moment - 2000

/** The present moment, for whatever the server has timed. In milliseconds, like `Date.now()`. */
export const serverNow = () => serverTimeOf(Date.now())

/** `date` is what an answer says, in whole seconds; `sent` is when it was asked for, by the phone's clock. */
export function heedServerTime(date: string, sent: number) {
  const told = Date.parse(date)
  // It was written some time between the question and now: a clock that fits is left alone.
  if (!Number.isNaN(told))
    ahead.value = Math.min(Math.max(ahead.value, told - Date.now()), told + 1000 - sent)
}
