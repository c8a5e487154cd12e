/*
 * Checks how long toasts and failure banners stay, on fake timers. Both keep static state, so each
 * test runs its timers out and leaves nothing shown.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { overlays } from '@/kernel/overlays'
import { KxToastWidget } from './kx_toast_widget'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

const shown = () => overlays.shown.map(({ props }) => props.text)

it('shows one toast at a time, each for its full 3 s', () => {
  KxToastWidget.showSuccess('first')
  vi.advanceTimersByTime(1000)
  KxToastWidget.showError('second')
  expect(shown()).toEqual(['second'])
  // This passes the moment when the first toast's timer would have fired, which must not close the
  // second.
  vi.advanceTimersByTime(2999)
  expect(shown()).toEqual(['second'])
  vi.advanceTimersByTime(1)
  expect(shown()).toEqual([])
})

it('shows failures side by side', () => {
  const messages = () =>
    (overlays.shown[0]?.props.failures as { message: string }[] | undefined)?.map((f) => f.message)
  KxToastWidget.customToastSocketMsg('first')
  vi.advanceTimersByTime(1000)
  KxToastWidget.customToastSocketMsg('second')
  expect(messages()).toEqual(['first', 'second'])
  vi.advanceTimersByTime(2000)
  expect(messages()).toEqual(['second'])
  vi.advanceTimersByTime(1000)
  // The last banner closes the overlay that holds them all, so there is no list left.
  expect(messages()).toBeUndefined()
})
