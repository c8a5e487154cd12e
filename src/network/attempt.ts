import { reactive } from 'vue'
import { KxMonitorNetwor } from '@/platform/kx_monitor_networ'
import { KxToastWidget } from '@/common/toasts/kx_toast_widget'
import { reportError } from '@/kernel/logger'
import { sleep } from '@/kernel/requests'
import { serverNow } from '@/kernel/server_time'
import { session, watchPlayer } from '@/session/session'
import type { TextKey } from '@/translation/message'
import { isRefusal, kxErrorMessage } from './response'

/**
 * How a request that changes something has ended. Callers needn't show a message: the player has already seen one, except
 * after 'dropped'.
 * - 'failed': the server has refused the request, or has not carried it out.
 * - 'unsent': nothing was sent, because the phone is offline or the player has changed his mind.
 * - 'unknown': a message will show the result later, or has asked the player to check it himself.
 * - 'dropped': the same request is still running, or the player has logged out.
 */
export type Ending = 'done' | 'failed' | 'unsent' | 'unknown' | 'dropped'

/** A slow server may still carry out a request this long after it was sent. */
export const ACTING_TIME = 90_000
/** After a lost response: how long the player sees a spinner, before a message says that the result will follow. */
const WAIT_LIMIT = 6000
/**
 * After a lost response, how long to wait for the request's effect to appear on the server. If it hasn't appeared by
 * then, the player may try again.
 */
const RECORD_DELAY = 5000
/** How long the player waits for data that a deposit or a message can do without. */
export const CHECK_LIMIT = 5000
/**
 * How long content on the screen waits for a part that would push it away if it came later. On many players' lines, an
 * answer takes up to 2 s.
 */
export const CONTENT_LIMIT = 3000
/** A second tap within this time is ignored without a message. */
const DOUBLE_TAP = 1000

export const isOnline = () => KxMonitorNetwor.isNetwork().catch(() => true)

/**
 * Waits a short time (`limit`) for data that the app can do without. Returns `null` if it is late or gets lost; throws if
 * the server refuses. Never use this for a check before money leaves a wallet: see `askFirst()` in `payout.ts`.
 */
export const askBriefly = <T>(question: Promise<T>, limit = CHECK_LIMIT): Promise<T | null> =>
  Promise.race([
    question.catch((error) => {
      if (isRefusal(error)) throw error
      return null
    }),
    sleep(limit, null),
  ])

interface Search<T> {
  /** Asks the server for the request's result. Returns `false` if it has no record of the request yet; throws if it doesn't answer. */
  look: () => Promise<T | false>
  /**
   * Deadline, by the server's clock. If the server still has no record of the request by then, the request has
   * failed.
   */
  until: number
  /** When to stop asking for the result if the server doesn't answer. If not set, the app keeps asking. */
  giveUpAt?: number
  /** Whether the player has just sent the request and is waiting for its result. */
  isAwaited?: boolean
  /** Tells the player the result. `isLate`: he doesn't wait for it any more. */
  tell: (found: T | false, isLate: boolean) => Promise<Ending>
}

/** Looks for the result of a request whose answer got lost. If that takes long, it continues in the background. */
export async function search<T>(about: Search<T>): Promise<Ending> {
  const { look, until, giveUpAt = Infinity, isAwaited = true, tell } = about
  const isSamePlayer = watchPlayer()
  let isLate = !isAwaited
  const run = async (): Promise<Ending> => {
    for (let rest = 2000; ; rest = Math.min(rest * 1.5, 10_000)) {
      const found = await look().catch(() => undefined)
      if (!isSamePlayer()) return 'dropped'
      if (found !== false && found !== undefined) return tell(found, isLate)
      if (serverNow() >= (found === false ? until : giveUpAt)) return tell(false, isLate)
      await sleep(Math.min(rest, Math.max(until - serverNow(), 1000)))
    }
  }
  const ending = run()
  if (isLate) return ending
  const early = await Promise.race([ending, sleep(WAIT_LIMIT, null)])
  if (early) return early
  isLate = true
  ending.catch(reportError)
  if (!isSamePlayer()) return 'dropped'
  KxToastWidget.showWarning((await isOnline()) ? 'order_checking' : 'order_unknown')
  return 'unknown'
}

export interface Attempt {
  /**
   * Identifies the action, such as claiming a certain bonus. While it is running, another tap for the same action is
   * ignored.
   */
  key: string
  send: () => Promise<unknown>
  /**
   * Called after a lost response: asks the server whether this very request has worked. `since` is when it was sent, by
   * the server's clock; older changes don't count. Returns `null` if the server can't tell. Absent if the server keeps no
   * record of such requests.
   */
  isDone?: (since: number) => Promise<boolean | null>
  /** The message after a lost response if it can't be found out whether the request has worked. */
  untold?: TextKey
  /**
   * Calls `isDone` even after a success. Set this if `onDone` shows data that `isDone` loads, because the response
   * lacks it.
   */
  looksAfterYes?: boolean
  /**
   * Shows the player the result. `isLate`: he has already seen a message saying that the result is still being
   * checked.
   */
  onDone: (isLate: boolean) => unknown
  /** Shows the player a refusal; without it, he reads the server's words. */
  onRefused?: (error: unknown) => unknown
}

/** Since when each request has been running, by player and key. */
const running = reactive(new Map<string, number>())
const nameOf = (key: string) => `${session.user.token} ${key}`
export const isRunning = (key: string) => running.has(nameOf(key))
export const isAnyRunning = () => running.size > 0

/** Marks a request as running; returns the function that ends that. */
export function markRunning(key: string) {
  const name = nameOf(key)
  running.set(name, Date.now())
  return () => void running.delete(name)
}

/**
 * Sends a request that does no harm if the server receives it twice, such as claiming a bonus or changing a setting.
 * Orders that take money from a wallet are sent by `payOut()` instead.
 *
 * If the server accepts or refuses the request, that is the result. After a lost response, `isDone` looks for the result
 * on the server. If it finds nothing, the player may try again.
 */
export async function attempt(request: Attempt): Promise<Ending> {
  const { key, send, isDone, untold, looksAfterYes, onDone, onRefused } = request
  const name = nameOf(key)
  const startedAt = running.get(name)
  if (startedAt !== undefined) {
    if (Date.now() - startedAt > DOUBLE_TAP) KxToastWidget.showPrompt('order_under_way')
    return 'dropped'
  }
  const isSamePlayer = watchPlayer()
  const markEnded = markRunning(key)
  if (!(await isOnline()) || !isSamePlayer()) {
    markEnded()
    if (!isSamePlayer()) return 'dropped'
    KxToastWidget.showWarning('order_unsent')
    return 'unsent'
  }
  const sentAt = serverNow()

  const tell = async (done: boolean | null, isLate = false, refusal?: unknown): Promise<Ending> => {
    markEnded()
    if (!isSamePlayer()) return 'dropped'
    if (done) await onDone(isLate)
    else if (!refusal)
      KxToastWidget.showWarning(done === null ? (untold ?? 'order_untold') : 'order_try_again')
    else if (onRefused) await onRefused(refusal)
    else KxToastWidget.showError(kxErrorMessage(refusal))
    return done ? 'done' : done === null ? 'unknown' : 'failed'
  }
  try {
    await send()
  } catch (error) {
    if (isRefusal(error)) return tell(false, false, error)
    if (!isDone) return tell(untold ? null : false)
    const until = serverNow() + RECORD_DELAY
    return search({ look: () => isDone(sentAt), until, giveUpAt: sentAt + ACTING_TIME, tell })
  }
  if (looksAfterYes && isDone && isSamePlayer()) await askBriefly(isDone(sentAt)).catch(reportError)
  return tell(true)
}
