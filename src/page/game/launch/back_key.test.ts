import { expect, test, vi } from 'vitest'
import { KxToastWidget } from '@/common/toasts/kx_toast_widget'
import { backKeyOf } from './back_key'
import { LaunchState } from './launch_state'

test('a game that runs is left with the second press, one that does not with the first', () => {
  vi.useFakeTimers()
  vi.spyOn(KxToastWidget, 'showPrompt').mockReturnValue()
  const state = new LaunchState()
  const mayLeave = backKeyOf(state)
  expect(mayLeave()).toBe(true)
  state.isLoading = false
  expect(mayLeave()).toBe(false)
  vi.advanceTimersByTime(5000)
  expect([mayLeave(), mayLeave()]).toEqual([false, true])
  state.isError = true
  expect(mayLeave()).toBe(true)
  vi.useRealTimers()
})
