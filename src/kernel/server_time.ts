/** How far the server's clock is ahead of the phone's, which can be wrong by days. */
let ahead = 0

/** The present moment, for whatever the server has timed. In milliseconds, like `Date.now()`. */
export const serverNow = () => Date.now() + ahead

/** `date` is what an answer says, in whole seconds; `sent` is when it was asked for, by the phone's clock. */
export function heedServerTime(date: string, sent: number) {
  const told = Date.parse(date)
  // It was written some time between the question and now: a clock that fits is left alone.
  if (!Number.isNaN(told)) ahead = Math.min(Math.max(ahead, told - Date.now()), told + 1000 - sent)
}
