/*
 * Follows a registration whose answer is lost and whose account turns up only later.
 * `openAccount()` has to report the account without logging anybody in.
 */
import { expect, test, vi } from 'vitest'
import { KxMonitorNetwor } from '@/platform/kx_monitor_networ'
import { KxToastWidget } from '@/common/toasts/kx_toast_widget'
import { NetworkErrorType, ResponseModel } from '@/network/response'
import { openAccount } from './open_account'

test('an account that is found late is reported, but nobody is logged in by then', async () => {
  vi.useFakeTimers()
  vi.spyOn(KxMonitorNetwor, 'isNetwork').mockResolvedValue(true)
  const told: string[] = []
  vi.spyOn(KxToastWidget, 'showWarning').mockImplementation((text) => void told.push(text))
  vi.spyOn(KxToastWidget, 'showSuccess').mockImplementation((text) => void told.push(text))
  const answered = vi.fn()
  let isOpen = false
  const ending = openAccount({
    account: 'vera77',
    userName: 'Vera',
    async register() {
      // The account exists from 31 seconds on. Until then `logIn()` throws, which leaves open
      // whether there is one.
      setTimeout(() => (isOpen = true), 31_000)
      throw NetworkErrorType.networkError.toException()
    },
    async logIn() {
      if (!isOpen) throw NetworkErrorType.networkError.toException()
      return new ResponseModel(200, { code: 0 })
    },
    answered,
  })
  await vi.advanceTimersByTimeAsync(80_000)
  // The promise ends before the matter is settled; the message with the user name still follows.
  expect(await ending).toBe('unknown')
  expect(told).toEqual(['order_checking', expect.stringContaining('Vera')])
  // `answered` is what would log the player in, so a late result mustn't reach it.
  expect(answered).not.toHaveBeenCalled()
})
