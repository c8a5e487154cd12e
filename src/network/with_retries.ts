import { KxMonitorNetwor } from '@/platform/kx_monitor_networ'
import { NetworkErrorType, NotSuccessException } from './response'

const TRIES = 3
const PAUSE = 1000
/** A server that keeps everybody waiting has no use for more questions. */
const RETRY_LIMIT = 10_000

/**
 * For lists that something depends on: `withRetries(() => fetchBanks())`. One that failed is not an empty one, so an answer
 * that got lost is asked for again, twice. Without a line that is no use: pages ask by themselves when there is one.
 */
export async function withRetries<T>(ask: () => Promise<T>): Promise<T> {
  const end = performance.now() + RETRY_LIMIT
  for (let tries = TRIES; ;)
    try {
      return await ask()
    } catch (error) {
      // An answer that can't be read would be the same the next time.
      const isLost =
        error instanceof NotSuccessException &&
        error.isOutcomeUnknown &&
        error.code !== NetworkErrorType.answerError.code
      if (!isLost || !--tries || performance.now() > end || !(await KxMonitorNetwor.isNetwork())) throw error
      await new Promise((done) => setTimeout(done, PAUSE))
    }
}
