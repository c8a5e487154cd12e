/*
 * Mounts the view with a faked clock and an end time two seconds ahead, then counts how often it
 * calls `load` once that time has passed.
 */
import { expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { render } from 'vitest-browser-vue'
import { Controller, State } from '@/kernel/controller'
import { locator } from '@/kernel/locator'
import SubAdjustView from './sub_adjust_view.vue'

class Shown extends State {
  cashConfigList: object[] = []
}
const shown = new Shown()
/**
 * Each load leaves the list empty, so the wait goes on.
 */
const load = vi.fn(async () => void (shown.cashConfigList = []))
class Pages extends Controller {
  withdrawal = { shown, load }
}

test('a maintenance that takes longer than announced is asked about again and again', async () => {
  locator.put('WalletPages', () => new Pages() as never)
  vi.useFakeTimers({ toFake: ['Date', 'setTimeout', 'clearTimeout'] })
  await render(SubAdjustView, { props: { endTime: Date.now() + 2000 } })
  await expect.element(page.getByText('000:00:02')).toBeVisible()
  for (const [after, times] of [
    [2100, 1],
    [61_000, 2],
    [61_000, 3],
  ] as const) {
    // Counts add up over the loop: 2.1 s passes the announced end, then each further 61 s must
    // bring exactly one more call.
    await vi.advanceTimersByTimeAsync(after)
    expect(load).toHaveBeenCalledTimes(times)
  }
})
