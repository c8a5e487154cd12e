/*
 * Moves the app between foreground and background and compares the events heard with the expected
 * order. The mocked platform module hands over the callback that `addListener` registers, and `go`
 * calls it once for each step. A wallet without a selected currency is registered first, to show
 * that the stored currency survives until one is selected.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { Controller } from '@/kernel/controller'
import { EventBusUtils, EventMessage } from '@/kernel/event_bus'
import { locator } from '@/kernel/locator'
import { KxSharedPrefsUtil } from '@/kernel/preferences'
import { WalletState } from '@/page/wallet/wallet_state'
import type { onLifecycle, PlatformState } from '@/platform/lifecycle'
import { preferencesStore } from '@/platform/stores'
import { AppLifecycleEvent } from '@/session/application'
import { AppLifecycle } from './lifecycle'

let moved: Parameters<typeof onLifecycle>[0]
vi.mock('@/platform/lifecycle', () => ({ onLifecycle: (tell: typeof moved) => (moved = tell) }))

class Wallet extends Controller {
  readonly state = new WalletState()
}
afterEach(() => locator.clear())

test('leaving and returning fire events in order, and the currency is stored', async () => {
  vi.spyOn(console, 'debug').mockReturnValue()
  preferencesStore.set = async () => {}
  const heard: string[] = []
  // Named events and lifecycle states go into one list, so their order relative to each other is
  // checked as well.
  EventBusUtils.getInstance().on(null, (event) => {
    if (event instanceof EventMessage) heard.push(event.type)
    if (event instanceof AppLifecycleEvent) heard.push(event.state)
  })
  const go = async (...states: PlatformState[]) => {
    // The first state is only the starting point: four states make three moves.
    states.forEach((now, i) => i && moved(now, states[i - 1]!))
    await Promise.resolve()
    // Empties the list, so each call returns only its own events.
    return heard.splice(0)
  }
  AppLifecycle.addListener()
  await KxSharedPrefsUtil.setString('Currency', 'PHP')
  const { state } = locator.put('WalletController', () => new Wallet() as never)

  const away = ['resumed', 'inactive', 'hidden', 'paused'] as const
  expect(await go(...away)).toEqual(['app-onInactive', 'paused'])
  expect(await go(...[...away].reverse())).toEqual(['app-onRestart', 'app-onShow', 'resumed', 'app-onResume'])
  expect(KxSharedPrefsUtil.getString('Currency')).toBe('PHP')

  // From now on, the step from resumed to inactive overwrites the stored PHP.
  state.selectedCurrency = 'USDT'
  expect(await go('resumed', 'inactive', 'resumed')).toEqual([
    'inactive',
    'app-onInactive',
    'resumed',
    'app-onResume',
  ])
  expect(KxSharedPrefsUtil.getString('Currency')).toBe('USDT')
})
