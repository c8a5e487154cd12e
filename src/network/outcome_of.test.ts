/*
 * Checks how `outcomeOf` ends after its call has failed, by scripting what each later look at the
 * server gives. Fake timers let the pauses between looks pass at once, and the number of looks is
 * compared along with the end. The last two tests cover a server that stays out of reach and a
 * session that changes during a look.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { session } from '@/session/session'
import { UserModel } from '@/session/user_model'
import { outcomeOf } from './outcome_of'
import { NetworkErrorType, NotSuccessException } from './response'

const LOST = NetworkErrorType.networkError.toException()
const REFUSED = new NotSuccessException(500, 'Claimed already')

beforeEach(() => void vi.useFakeTimers())

/** Each look finds what it is told here: a bonus, nothing, or no server. */
async function outcome(failure: Error, ...finds: unknown[]) {
  const find = vi.fn(async () => {
    // Once the list is used up, `shift` gives `undefined`, which counts as nothing found.
    const found = finds.shift()
    if (found instanceof Error) throw found
    return found as string
  })
  // Caught before the timers run, so that the rejection has a handler in time and the error can be
  // compared like a result.
  const told = outcomeOf(() => Promise.reject<string>(failure), find).catch((error: Error) => error)
  await vi.runAllTimersAsync()
  return [await told, find.mock.calls.length]
}

test.each([
  ['a refusal of the second try hides a success', REFUSED, ['bonus'], 'bonus', 1],
  ['a refusal stands when there is nothing', REFUSED, [null], REFUSED, 1],
  ['a lost call may still be at work', LOST, [null, 'bonus'], 'bonus', 2],
  ['a lost call that brought nothing has failed', LOST, [null, null, null], LOST, 3],
  ['nothing is said while the server cannot be asked', LOST, [LOST, LOST, LOST, LOST, 'bonus'], 'bonus', 5],
  ['a server that does not tell leaves it at that', LOST, [REFUSED], LOST, 1],
])('%s', async (_, failure, finds, told, looks) =>
  expect(await outcome(failure, ...finds)).toEqual([told, looks]),
)

test('who asks in vain for long learns that nobody knows', async () => {
  const told = outcomeOf(
    () => Promise.reject(REFUSED),
    () => Promise.reject(LOST),
  ).catch((error: Error) => error)
  // Longer than the 20 seconds for which `outcomeOf` goes on asking. The error of the question
  // comes out then, not the refusal.
  await vi.advanceTimersByTimeAsync(25_000)
  expect(await told).toBe(LOST)
})

test('nobody asks for a player who has left', async () => {
  session.user = new UserModel({ token: 'one' })
  const find = vi.fn(async () => {
    // The token changes during the first look, so the loop ends before a second one.
    session.user = new UserModel({ token: 'other' })
    return null
  })
  const told = outcomeOf(() => Promise.reject(LOST), find).catch((error: Error) => error)
  await vi.runAllTimersAsync()
  expect([await told, find.mock.calls.length]).toEqual([LOST, 1])
})
