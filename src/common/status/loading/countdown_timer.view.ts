/*
 * Checks the text of a countdown, and with faked timers the moment at which the component reports
 * its end.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { render } from 'vitest-browser-vue'
import { countdownText } from './countdown_text'
import CountdownTimer from './countdown_timer.vue'

beforeEach(() => void vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'Date'] }))
afterEach(() => void vi.useRealTimers())

it('writes days only when there are any', () => {
  // 1,000,000 seconds are 11 days (950,400) and 49,600 seconds, which make 13:46:40.
  const texts = { 5: '00:00:05', 86399: '23:59:59', 86400: '1d 00:00:00', 1000000: '11d 13:46:40' }
  for (const [seconds, text] of Object.entries(texts)) expect(countdownText(Number(seconds))).toBe(text)
})

it('reports the end a second after the zero', async () => {
  const onFinished = vi.fn()
  const { container } = await render(CountdownTimer, { props: { seconds: 5, onFinished } })
  expect(container.textContent).toBe('00:00:05')
  // After 5.5 seconds the zero shows but isn't reported yet. At 6.1 seconds, the extra second is
  // over.
  await vi.advanceTimersByTimeAsync(5500)
  expect(container.textContent).toBe('00:00:00')
  expect(onFinished).not.toBeCalled()
  await vi.advanceTimersByTimeAsync(600)
  expect(onFinished).toBeCalledTimes(1)
})
