import { expect, test, vi } from 'vitest'
import { effectScope } from 'vue'
import { overlays } from '@/kernel/overlays'
import { backKeyOf } from './back_key'
import { LaunchState } from './launch_state'

vi.mock('@/common/toasts/custom_loading_widget.vue', () => ({ default: {} }))

test('a game that runs is left with the second press, one that does not with the first', () => {
  vi.useFakeTimers()
  const state = new LaunchState()
  const page = effectScope()
  const mayLeave = page.run(() => backKeyOf(state))!
  expect(mayLeave()).toBe(true)
  // Launched, but its page is still on its way.
  state.isLoading = false
  expect(mayLeave()).toBe(true)
  state.isRunning = true
  expect(mayLeave()).toBe(false)
  vi.advanceTimersByTime(5000)
  expect([mayLeave(), mayLeave()]).toEqual([false, true])
  state.isRunning = false
  expect(mayLeave()).toBe(true)

  // In the lobby, who still reads "press back again" would leave the app.
  expect(overlays.shown).toHaveLength(1)
  page.stop()
  expect(overlays.shown).toHaveLength(0)
  vi.useRealTimers()
})
