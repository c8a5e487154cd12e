import { reactive } from 'vue'
import { KxMonitorNetwor } from '@/platform/kx_monitor_networ'
import { KxToastWidget } from '@/common/toasts/kx_toast_widget'
import { reportError } from '@/kernel/logger'
import { sleep } from '@/kernel/requests'
import { serverNow } from '@/kernel/server_time'
import { session, watchPlayer } from '@/session/session'
import { isRefusal, kxErrorMessage } from './response'

/**
 * How a request that changes something has ended. The player has read it, except after 'dropped'.
 * - 'failed': the server has refused it, or has no record of it.
 * - 'unsent': nothing was sent, since the phone is offline or the player has changed his mind.
 * - 'unknown': he will read the result later, or has to look for it himself.
 * - 'dropped': the same request is still running, or he has logged out.
 */
export type Ending = 'done' | 'failed' | 'unsent' | 'unknown' | 'dropped'

/** How long after sending a slow server may still act on a request. */
export const ACTING_TIME = 90_000
/** How long the player waits for a lost result before he reads that he'll be told later. */
const WAIT_LIMIT = 6000
/** How long a record may take to show after a lost answer, while the player waits. */
export const RECORD_DELAY = 5000
/** How long the checks before an order may take. They run at the same time. */
export const CHECK_LIMIT = 5000
/** A second tap within this time is ignored without a message. */
const DOUBLE_TAP = 1000

export const isOnline = () => KxMonitorNetwor.isNetwork().catch(() => true)

/**
 * Asks something before an order is sent. If the answer is late or lost, `otherwise` is returned, and the server decides
 * about the order itself. Only a refusal throws.
 */
export const askBriefly = <T, E>(question: Promise<T>, otherwise: E): Promise<T | E> =>
  Promise.race([
    question.catch((error) => {
      if (isRefusal(error)) throw error
      return otherwise
    }),
    sleep(CHECK_LIMIT, otherwise),
  ])

interface Search<T> {
  /** Returns `false` while the server has no record, and throws without an answer. */
  look: () => Promise<T | false>
  /** From this server time on, "no record" means that the request failed. */
  until: number
  /** When to stop asking a server that doesn't answer; without it, the search goes on. */
  giveUpAt?: number
  /** The player has sent it just now, and expects the result. */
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
  /** Names what the player wants. A second tap for the same is ignored while the first one runs. */
  key: string
  send: () => Promise<unknown>
  /** Whether it is done, or was done since that server time; `null` if the server can't say. */
  isDone: (since: number) => Promise<boolean | null>
  /** The server's yes doesn't say what was paid: `isDone` runs then, too, and finds out. */
  looksAfterYes?: boolean
  /** Shows the player the result. `isLate`: he was told before that it is still being checked. */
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

/** When the player first tried what has not succeeded yet: the first try may have worked. */
const firstTries = new Map<string, number>()

/**
 * Sends what does no harm when the server gets it twice: claims, codes, reports, settings. Orders that take money from a
 * wallet are sent by `payOut()`.
 *
 * The server's yes counts. After a refusal or a lost answer, `isDone` is asked: a browser may have sent the request twice
 * and report the refusal of the second one. If it isn't done, the player reads the refusal, or that he may try again.
 */
export async function attempt(request: Attempt): Promise<Ending> {
  const { key, send, isDone, looksAfterYes, onDone, onRefused } = request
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
  const since = firstTries.get(name) ?? sentAt
  firstTries.set(name, since)

  const tell = async (done: boolean | null, isLate = false, refusal?: unknown): Promise<Ending> => {
    markEnded()
    if (!isSamePlayer()) return 'dropped'
    if (done || refusal) firstTries.delete(name)
    if (done) await onDone(isLate)
    else if (!refusal) KxToastWidget.showWarning(done === null ? 'order_untold' : 'order_try_again')
    else if (onRefused) await onRefused(refusal)
    else KxToastWidget.showError(kxErrorMessage(refusal))
    return done ? 'done' : done === null ? 'unknown' : 'failed'
  }
  const look = () => isDone(since)
  const lookOnce = () => askBriefly(look(), false).catch(() => false)
  try {
    await send()
  } catch (error) {
    if (isRefusal(error)) return tell(isSamePlayer() && !!(await lookOnce()), false, error)
    return search({ look, until: serverNow() + RECORD_DELAY, giveUpAt: sentAt + ACTING_TIME, tell })
  }
  if (looksAfterYes && isSamePlayer()) await lookOnce()
  return tell(true)
}
