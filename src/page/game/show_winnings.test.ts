/*
 * Checks the queue of jackpot prizes while a game is open. Events on the bus bring the prizes, a
 * mocked dialog records which of them are shown, and `close` plays the part of the player who ends
 * the dialog. The order of the ids tells whether a prize has waited for its turn.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { effectScope, type EffectScope } from 'vue'
import { KxShowSnackbar } from '@/common/toasts/kx_show_snackbar'
import { EventBusUtils } from '@/kernel/event_bus'
import { type Layer, navigator } from '@/kernel/navigator'
import { GameState } from './game_state'
import { showWinnings } from './show_winnings'

let close = (_isClaimed?: boolean) => {}
/**
 * The promise stays pending until a test calls `close`, just as a dialog stays open until the
 * player answers it.
 */
const dialog = vi
  .spyOn(navigator, 'dialog')
  .mockImplementation(() => new Promise((done) => (close = done as never)) as never)
const layers = navigator.layers as Layer[]
const shown = () => dialog.mock.calls.map(([, props]) => props!.id)

let page: EffectScope
beforeEach(() => {
  vi.useFakeTimers()
  // The game must be the top layer, or else every prize would wait.
  layers.push({ name: '/game' } as Layer)
  // The scope takes the place of the page's component: stopping it ends the watcher, so that it
  // can't react in the next test.
  page = effectScope()
  page.run(() => showWinnings(new GameState()))
})
afterEach(() => {
  page.stop()
  layers.length = 0
  dialog.mockClear()
  vi.useRealTimers()
})

test.each([
  ['3 s apart, after a claim', 3000, true],
  ['6 s apart, after a claim', 6000, true],
  ['6 s apart, when the first is left unclaimed', 6000, false],
])('prizes never cover each other: %s', async (_, pause, isClaimed) => {
  for (const id of [1, 2]) {
    EventBusUtils.fire('showWinningDialog', { id, rewardAmount: 2.5, rewardCurrency: 'USD' })
    await vi.advanceTimersByTimeAsync(pause)
  }
  expect(shown()).toEqual(['1'])
  close(isClaimed)
  await vi.advanceTimersByTimeAsync(0)
  // An unclaimed prize makes way for the next at once. A claimed one blocks the queue until
  // `showOtherWinningDialog` is fired.
  expect(shown()).toHaveLength(isClaimed ? 1 : 2)
  if (isClaimed) EventBusUtils.fire('showOtherWinningDialog')
  await vi.advanceTimersByTimeAsync(0)
  expect(shown()).toEqual(['1', '2'])
})

test('a prize that arrives right after another one was closed is shown at once', async () => {
  for (const id of [1, 2]) {
    EventBusUtils.fire('showWinningDialog', { id, rewardAmount: 2.5, rewardCurrency: 'USD' })
    await vi.advanceTimersByTimeAsync(500)
    close()
    await vi.advanceTimersByTimeAsync(500)
  }
  expect(shown()).toEqual(['1', '2'])
})

test('a prize waits while the wallet lies above the game', async () => {
  layers.push({ name: '/wallet' } as Layer)
  EventBusUtils.fire('showWinningDialog', { id: 1, rewardAmount: 2.5, rewardCurrency: 'USD' })
  await vi.advanceTimersByTimeAsync(0)
  expect(shown()).toEqual([])
  // Nothing is fired here: the change of the top layer alone must bring up the waiting prize.
  layers.pop()
  await vi.advanceTimersByTimeAsync(0)
  expect(shown()).toEqual(['1'])
})

// Pesos are cut to two decimals, not rounded: 1234.567 gives 1234.56. Bitcoin keeps all four of
// its decimals.
test.each([
  ['BTC', '0.0012', '0.0012'],
  ['PHP', '1234.567', '₱1234.56'],
])('a claimed prize in %s is shown with its whole amount', async (rewardCurrency, rewardAmount, told) => {
  const card = vi.spyOn(KxShowSnackbar, 'showSnackbarMoreText').mockReturnValue()
  EventBusUtils.fire('showWinningDialog', { id: 1, rewardAmount, rewardCurrency })
  await vi.advanceTimersByTimeAsync(0)
  const { onClaim } = dialog.mock.lastCall![1] as { onClaim: () => void }
  onClaim()
  // The message comes only when the coins have flown for `AWARD`, 3000 ms.
  await vi.advanceTimersByTimeAsync(3000)
  expect(card).toHaveBeenLastCalledWith('Bonus Received', `Bonus Received \u2068${told}\u2069`)
})
