import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { EventBusUtils } from '@/kernel/event_bus'
import { navigator } from '@/kernel/navigator'
import { GameState } from './game_state'
import { showWinnings } from './show_winnings'

const dialog = vi.spyOn(navigator, 'dialog').mockReturnValue(undefined as never)
const shown = () => dialog.mock.calls.map(([, props]) => props!.id)

let stop: () => void
beforeEach(() => {
  vi.useFakeTimers()
  stop = showWinnings(new GameState())
})
afterEach(() => {
  stop()
  dialog.mockClear()
  vi.useRealTimers()
})

test.each([
  [3000, ['1'], ['1', '2']],
  [6000, ['1', '2'], ['1', '2']],
])('of two prizes %i ms apart, the second waits only in a burst', async (pause, atOnce, later) => {
  for (const id of [1, 2]) {
    EventBusUtils.fire('showWinningDialog', { id, rewardAmount: 2.5, rewardCurrency: 'USD' })
    await vi.advanceTimersByTimeAsync(pause)
  }
  expect(shown()).toEqual(atOnce)
  EventBusUtils.fire('showOtherWinningDialog')
  await vi.advanceTimersByTimeAsync(0)
  expect(shown()).toEqual(later)
})
