import { sleep } from '@/kernel/requests'
import { KxMonitorNetwor } from '@/platform/kx_monitor_networ'
import { NetworkErrorType, NotSuccessException } from './response'

const TRIES = 3
const PAUSE = 1000
/** No retry after this time: the server is overloaded. */
const RETRY_LIMIT = 10_000

/**
 * Repeats a request up to twice if its response got lost: `withRetries(() => fetchBanks())`. Doesn't retry while offline,
 * because pages reload by themselves when the phone is online again.
 */
export async function withRetries<T>(ask: () => Promise<T>): Promise<T> {
  const end = performance.now() + RETRY_LIMIT
  for (let tries = TRIES; ;)
    try {
      return await ask()
    } catch (error) {
      // An unreadable response would be the same next time.
      const isLost =
        error instanceof NotSuccessException &&
        error.isOutcomeUnknown &&
        error.code !== NetworkErrorType.answerError.code
      if (!isLost || !--tries || performance.now() > end || !(await KxMonitorNetwor.isNetwork())) throw error
      await sleep(PAUSE)
    }
}
