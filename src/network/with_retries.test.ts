/*
 * Runs `withRetries()` against a mock that fails a set number of times, and compares both the
 * outcome and the number of calls.
 */
import { expect, test, vi } from 'vitest'
import { KxMonitorNetwor } from '@/platform/kx_monitor_networ'
import { withRetries } from './with_retries'
import { NetworkErrorType, NotSuccessException } from './response'

const lost = NetworkErrorType.networkError.toException()
const refused = new NotSuccessException(500, 'refused')

test.each<[string, Error[], boolean, outcome: unknown, calls: number]>([
  ['lost answers are asked for again', [lost, lost], true, 'banks', 3],
  ['but not for ever', [lost, lost, lost], true, lost, 3],
  ['a refusal is an answer', [refused], true, refused, 1],
  ['without a line it is no use', [lost], false, lost, 1],
])('%s', async (_, failures, hasLine, outcome, calls) => {
  vi.useFakeTimers()
  vi.spyOn(KxMonitorNetwor, 'isNetwork').mockResolvedValue(hasLine)
  const ask = vi.fn<() => Promise<string>>().mockResolvedValue('banks')
  // These failures are used up in order before the default 'banks'. Two give an answer on the
  // third call; three use up all tries.
  for (const failure of failures) ask.mockRejectedValueOnce(failure)
  // Catching here turns the error into a value to compare, and handles a rejection that comes
  // while the timers run.
  const answer = withRetries(ask).catch((error) => error)
  await vi.runAllTimersAsync()
  expect([await answer, ask.mock.calls.length]).toEqual([outcome, calls])
  vi.useRealTimers()
})
