/*
 * Checks under a faked clock that the countdown follows the server's time once an answer has
 * corrected that of the device.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { render } from 'vitest-browser-vue'
import { syncClock } from '@/kernel/server_time'
import KxCountdownTimer from './kx_countdown_timer.vue'

const NOW = Date.UTC(2026, 4, 1, 12)
const DAY = 86_400_000

beforeEach(() => void vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'Date'], now: NOW }))
afterEach(() => void vi.useRealTimers())

it('continues once an answer shows that the clock was set forward', async () => {
  const { container } = await render(KxCountdownTimer, {
    props: { endTime: NOW + 60_000 },
    slots: { default: ({ remaining }: { remaining: number }) => String(remaining) },
  })
  expect(container.textContent).toBe('60000')
  // Moves the date without running timers. The next tick finds the end long past.
  vi.setSystemTime(NOW + 30 * DAY)
  await vi.advanceTimersByTimeAsync(2000)
  expect(container.textContent).toBe('0')

  // By the server's clock only 2 seconds have passed, so about 58,000 ms remain; the check allows
  // one second less.
  syncClock(new Date(NOW + 2000).toUTCString(), Date.now())
  await vi.advanceTimersByTimeAsync(0)
  expect(Number(container.textContent)).toBeGreaterThanOrEqual(57_000)
})
