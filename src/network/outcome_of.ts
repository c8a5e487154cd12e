import { session } from '@/session/session'
import { NotSuccessException } from './response'

const PAUSE = 2000
/** A call that got lost may still be at work over there. */
const LOOKS = 3
/** As long as a player may be kept from doing anything else. */
const PATIENCE = 20_000

const pause = () => new Promise((done) => setTimeout(done, PAUSE))
const isLost = (error: unknown) => error instanceof NotSuccessException && error.isLost

/**
 * For calls that move money or open an account: `await outcomeOf(() => withdraw(form), () => findWithdrawal(form))`.
 *
 * An answer can get lost after the server has acted. A browser may also send such a call again by itself, and hand
 * over the refusal of the second one. So a failure counts only once the server has told how things stand: `find` gives
 * what the call should have brought, or nothing. While it has no answer either, it is asked again; after a fair while
 * nobody knows yet, and the failure is a lost answer.
 */
export async function outcomeOf<T>(call: () => Promise<T>, find: () => Promise<T | null | false>) {
  const { token } = session.user
  try {
    return await call()
  } catch (failure) {
    const end = performance.now() + PATIENCE
    for (let looks = isLost(failure) ? LOOKS : 1; looks && session.user.token === token;)
      try {
        const found = await find()
        if (found) return found
        if (--looks) await pause()
      } catch (error) {
        if (!isLost(error)) throw failure
        if (performance.now() > end) throw error
        await pause()
      }
    throw failure
  }
}
