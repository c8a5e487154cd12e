/*
 * Mounts the app's layers in a browser and opens the deposit page twice on a controlled clock, to
 * check its countdown and its expiry warning. The first page runs down to its last minute and then
 * loses an hour at once. The second is opened on a clock that turns out to be slow. `Pages`
 * replaces the wallet's controller, so the page's calls to `removeEnded` end in a mock.
 */
import { expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { render } from 'vitest-browser-vue'
import { WalletRechargeBean } from '@/api/wallet/deposit_bean'
import { Controller } from '@/kernel/controller'
import Layers from '@/kernel/layers.vue'
import { locator } from '@/kernel/locator'
import { navigator } from '@/kernel/navigator'
import { syncClock } from '@/kernel/server_time'
import DepositSubSunpayPage from './deposit_sub_sunpay_page.vue'

const removeEnded = vi.fn(async () => {})
class Pages extends Controller {
  deposit = { payments: { removeEnded } }
}

test('the time limit is right after the phone has slept, and with a wrong clock', async () => {
  locator.put('WalletPages', () => new Pages() as never)
  await render(Layers)
  // Faked before the page opens, so that the timers it starts are the controlled ones.
  vi.useFakeTimers({ toFake: ['Date', 'setTimeout', 'clearTimeout', 'setInterval', 'clearInterval'] })
  const account = new WalletRechargeBean({ amount: '250', iban: 'LT48 3500 0100 0731 0544' })
  const open = (until: number) =>
    navigator.to(DepositSubSunpayPage, {
      payment: { account, order: { currency: 'GBP' }, stage: 'shown', startedAt: 0, until },
    })
  const { layer } = open(Date.now() + 600_000)
  const left = page.getByRole('timer')
  const warning = page.getByText('Expired, do not transfer')
  await expect.element(left).toHaveTextContent('10:00')
  removeEnded.mockClear()
  // Of the 600 seconds, 59 are left: close to the end, but without a warning yet.
  vi.advanceTimersByTime(541_000)
  // The page calls `removeEnded` again and again, to check whether the money has arrived.
  expect(removeEnded.mock.calls.length).toBeGreaterThan(20)
  await expect.element(left).toHaveTextContent('00:59')
  expect(warning.query()).toBeNull()
  const heightOf = (text: string) => page.getByText(text).element().getBoundingClientRect().top
  const height = heightOf('LT48')

  // The phone sleeps for an hour: the clock goes on, but no timer runs.
  vi.setSystemTime(Date.now() + 3_600_000)
  // Runs one timer, so a single late tick has to take the page from 00:59 to expired.
  vi.advanceTimersToNextTimer()
  await expect.element(left).toHaveTextContent('00:00')
  await expect.element(warning).toBeVisible()
  // The warning must not shift the account number while the player is reading or copying it.
  expect(heightOf('LT48')).toBe(height)
  layer.close()

  // The phone's clock is an hour slow. The date in the next response corrects that.
  const now = Date.now()
  open(now + 3_600_000 + 300_000)
  await expect.element(left.last()).toHaveTextContent('65:00')
  // At the device's `now` the server is an hour ahead, so 65 minutes shrink to 5. A second less is
  // accepted.
  syncClock(new Date(now + 3_600_000).toUTCString(), now)
  await expect.element(left.last()).toHaveTextContent(/^0(5:00|4:59)$/)
})
