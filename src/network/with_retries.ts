import { sleep } from '@/kernel/requests'
import { KxMonitorNetwor } from '@/platform/kx_monitor_networ'
import { NetworkErrorType, NotSuccessException } from './response'

const TRIES = 3
const PAUSE = 1000
/** No retry once this much time has passed since the first try: such a slow server is probably overloaded. */
const RETRY_LIMIT = 10_000

/** Whether a repeated request may get an answer. An unreadable response would be the same next time. */
const isWorthRetrying = (error: unknown) =>
  error instanceof NotSuccessException &&
  error.isOutcomeUnknown &&
  error.code !== NetworkErrorType.answerError.code

/**
 * Repeats a request up to twice if its response got lost: `withRetries(() => fetchBanks())`. Doesn't retry while offline,
 * because pages reload by themselves when the phone is online again.
 */
export async function withRetries<T>(ask: () => Promise<T>, mayRetry = isWorthRetrying): Promise<T> {
  const end = performance.now() + RETRY_LIMIT
  for (let tries = TRIES; ;)
    try {
      return await ask()
    } catch (error) {
      if (!mayRetry(error) || !--tries || performance.now() > end || !(await KxMonitorNetwor.isNetwork()))
        throw error
      await sleep(PAUSE)
    }
}
