import { expect, test, vi } from 'vitest'
import { effectScope } from 'vue'
import { overlays } from '@/kernel/overlays'
import { backKeyOf } from './back_key'
import { LaunchState } from './launch_state'

vi.mock('@/common/toasts/custom_loading_widget.vue', () => ({ default: {} }))

test('leaving a running game takes two presses, leaving any other only one', () => {
  vi.useFakeTimers()
  const state = new LaunchState()
  const page = effectScope()
  const mayLeave = page.run(() => backKeyOf(state))!
  expect(mayLeave()).toBe(true)
  // The game has launched, but its page is still loading, so one press is enough to leave.
  state.isLoading = false
  expect(mayLeave()).toBe(true)
  state.isRunning = true
  expect(mayLeave()).toBe(false)
  vi.advanceTimersByTime(5000)
  expect([mayLeave(), mayLeave()]).toEqual([false, true])
  state.isRunning = false
  expect(mayLeave()).toBe(true)

  // The message "press back again" disappears with the game: in the lobby, another press would close the app.
  expect(overlays.shown).toHaveLength(1)
  page.stop()
  expect(overlays.shown).toHaveLength(0)
  vi.useRealTimers()
})
