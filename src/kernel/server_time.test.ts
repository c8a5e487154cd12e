/*
 * Checks that `serverNow` follows the `Date` header, whatever the phone's clock says. The known
 * difference lives in the module, so it carries over from test to test.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { syncClock, serverNow } from './server_time'

afterEach(() => void vi.useRealTimers())

const NOW = Date.UTC(2026, 4, 1, 12, 0, 0, 700)
const DATE = 'Fri, 01 May 2026 12:00:00 GMT'

test.each([
  ['a phone that is a day ahead', 86_400_000],
  ['one that is an hour behind', -3_600_000],
  ['one that is right', 0],
])('%s counts by the time of the server', (_, ahead) => {
  vi.useFakeTimers({ now: NOW + ahead })
  syncClock('nonsense', Date.now())
  // For the phone a day ahead, the difference becomes -86,399,500 ms, so `serverNow()` is 500 ms
  // past `NOW`.
  syncClock(DATE, Date.now() - 200)
  expect(Math.abs(serverNow() - NOW)).toBeLessThan(1000)
})

test('a clock that fits what the answers say does not jump between them', () => {
  vi.useFakeTimers({ now: NOW })
  syncClock(DATE, NOW)
  const before = serverNow()
  vi.setSystemTime(NOW + 200)
  // This answer allows -900 to 5300 ms, so the 300 ms known from the first one stay.
  syncClock(DATE, NOW - 5000)
  expect(serverNow() - before).toBe(200)
})
