import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { KxShowSnackbar } from '@/common/toasts/kx_show_snackbar'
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

test.each([
  ['BTC', '0.0012', '0.0012'],
  ['PHP', '1234.567', '₱1234.56'],
])('a claimed prize in %s tells the whole amount', async (rewardCurrency, rewardAmount, told) => {
  const card = vi.spyOn(KxShowSnackbar, 'showSnackbarMoreText').mockReturnValue()
  EventBusUtils.fire('showWinningDialog', { id: 1, rewardAmount, rewardCurrency })
  await vi.advanceTimersByTimeAsync(0)
  const { onClaim } = dialog.mock.lastCall![1] as { onClaim: () => void }
  onClaim()
  await vi.advanceTimersByTimeAsync(3000)
  expect(card).toHaveBeenLastCalledWith('Bonus Received', `Bonus Received \u2068${told}\u2069`)
})
