import { expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { render } from 'vitest-browser-vue'
import { WalletRechargeBean } from '@/api/wallet/deposit_bean'
import { Controller } from '@/kernel/controller'
import Layers from '@/kernel/layers.vue'
import { locator } from '@/kernel/locator'
import { navigator } from '@/kernel/navigator'
import { heedServerTime } from '@/kernel/server_time'
import DepositSubSunpayPage from './deposit_sub_sunpay_page.vue'

const checkInProgress = vi.fn(async () => {})
class Pages extends Controller {
  deposit = { checkInProgress }
}

test('a phone that slept through the time limit warns as soon as it wakes up', async () => {
  locator.put('WalletPages', () => new Pages() as never)
  await render(Layers)
  vi.useFakeTimers({ toFake: ['Date', 'setTimeout', 'clearTimeout'] })
  const transfer = new WalletRechargeBean({ amount: '250', iban: 'LT48 3500 0100 0731 0544' })
  navigator.to(DepositSubSunpayPage, { transfer, currency: 'GBP', until: Date.now() + 600_000 })
  const left = page.getByRole('timer')
  const warning = page.getByText('Expired, do not transfer')
  await expect.element(left).toHaveTextContent('10:00')
  vi.advanceTimersByTime(541_000)
  await expect.element(left).toHaveTextContent('00:59')
  expect(warning.query()).toBeNull()

  // No timer has run meanwhile.
  vi.setSystemTime(Date.now() + 3_600_000)
  vi.advanceTimersToNextTimer()
  await expect.element(left).toHaveTextContent('00:00')
  await expect.element(warning).toBeVisible()

  // The clock was only set: the server's answer tells.
  const now = Date.now()
  checkInProgress.mockImplementationOnce(async () =>
    heedServerTime(new Date(now - 3_600_000).toUTCString(), now),
  )
  navigator.to(DepositSubSunpayPage, { transfer, currency: 'GBP', until: now - 3_600_000 + 300_000 })
  await expect.element(left.last()).toHaveTextContent(/^0(5:00|4:59)$/)
})
