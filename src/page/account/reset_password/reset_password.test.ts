/*
 * Tests the reset of an e-mail account with a mocked `UserRepository`. One test has the server
 * refuse another code, the other loses the answer to the reset and limits how often the new
 * password may be tried. Both judge the outcome by the messages that the player gets.
 */
import { expect, test, vi } from 'vitest'
import { UserRepository } from '@/api/account/user_repository'
import { KxMonitorNetwor } from '@/platform/kx_monitor_networ'
import { KxToastWidget } from '@/common/toasts/kx_toast_widget'
import { navigator } from '@/kernel/navigator'
import { AnswerCode } from '@/network/answer_code'
import { NetworkErrorType, ResponseModel } from '@/network/response'
import { ResetPasswordController } from './kx_reset_password_controller'

const area = { mobile: '', mobileArea: '', areaCode: '' }
const about = { account: 'a@b.test', display: '', isEmail: true, area }

test('a refused request for another code shows why, and returns `false`', async () => {
  const told = vi.spyOn(KxToastWidget, 'showError').mockImplementation(() => {})
  const refusal = new ResponseModel(200, { code: 500, message: 'Too many codes today' })
  vi.spyOn(UserRepository, 'resetPasswordSendEmailCode').mockResolvedValue(refusal)
  expect(await new ResetPasswordController(about).sendCode()).toBe(false)
  expect(told.mock.calls).toEqual([['Too many codes today']])
})

test('the app tries a password so rarely that the server demands no captcha', async () => {
  vi.useFakeTimers()
  vi.stubGlobal('document', {})
  vi.stubGlobal('HTMLElement', class {})
  vi.spyOn(KxMonitorNetwor, 'isNetwork').mockResolvedValue(true)
  vi.spyOn(navigator, 'backUntil').mockReturnValue()
  const told: string[] = []
  vi.spyOn(KxToastWidget, 'showWarning').mockImplementation((text) => void told.push(text))
  vi.spyOn(KxToastWidget, 'showSuccess').mockImplementation((text) => void told.push(text))
  let isSet = false
  vi.spyOn(UserRepository, 'resetPasswordFromEmailCode').mockImplementation(async () => {
    // The new password takes effect 31 seconds after the request, so that earlier logins are
    // answered with `wrongPassword`.
    setTimeout(() => (isSet = true), 31_000)
    throw NetworkErrorType.networkError.toException()
  })
  let logins = 0
  vi.spyOn(UserRepository, 'userLogin').mockImplementation(async () => {
    const { captchaWanted, wrongPassword } = AnswerCode
    // From the fourth login on, the server wants a captcha. `isDone()` would turn that code into
    // `null`.
    const code = ++logins > 3 ? captchaWanted : isSet ? 0 : wrongPassword
    return new ResponseModel(200, { code })
  })
  const logic = new ResetPasswordController(about)
  logic.code.text = '123456'
  logic.newPassword.text = 'fresh123'
  logic.confirmReset()
  // Runs well past the 31 seconds, so that late logins or messages would show up, too.
  await vi.advanceTimersByTimeAsync(80_000)
  // Warnings and successes share one list, so this also rules out a message that the password was
  // updated.
  expect(told).toEqual(['order_try_again'])
})
