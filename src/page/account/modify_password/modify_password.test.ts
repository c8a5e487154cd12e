/*
 * Checks the rules for a new password, what a submit sends, which toast follows, and how an
 * address is masked. One submit test lets the request reach the test operator and reads its body
 * from `sent`. The other replaces the repository's call, because it needs a fixed series of
 * failures and answers.
 */
import { afterAll, expect, test, vi } from 'vitest'
import { UserRepository } from '@/api/account/user_repository'
import { KxMonitorNetwor } from '@/platform/kx_monitor_networ'
import { KxToastWidget } from '@/common/toasts/kx_toast_widget'
import { locator } from '@/kernel/locator'
import { NetworkErrorType, ResponseModel } from '@/network/response'
import { useOperator } from '@/network/test_operator'
import { hideBeforeAt } from '../form/hide_before_at'
import { ModifyPasswordController, validateNewPasswordText } from './kx_modify_password_controller'

// Code that asks for the focused element finds none.
vi.stubGlobal('document', { activeElement: null })
vi.stubGlobal('HTMLElement', class {})
const sent = useOperator()
const page = {}
afterAll(() => locator.release(page))

// The two long passwords have 2 + 45 = 47 and 2 + 46 = 48 characters, one on either side of the
// limit.
test.each([
  ['abc123', ''],
  ['abcdef', 'auth_password_number'],
  ['123456', 'auth_password_character'],
  ['ab1', 'auth_password_min'],
  [`a1${'x'.repeat(45)}`, ''],
  [`a1${'x'.repeat(46)}`, 'auth_multiple_password_less_char'],
])('the new password "%s" breaks the rule "%s"', (password, rule) =>
  expect(validateNewPasswordText(password)).toBe(rule),
)

test('a new password is only sent when it is repeated and differs from the old one', async () => {
  const logic = locator.put('ModifyPasswordController', () => new ModifyPasswordController(), undefined, page)
  // Fills the boxes in their order, then submits. Setting a text runs its check at once, which
  // clears the errors of the call before, so the result shows this submit alone.
  const submit = (...texts: string[]) => {
    logic.boxes.forEach(({ field }, i) => (field.text = texts[i]!))
    logic.submitModifyPassword()
    return logic.boxes.map(({ error }) => error)
  }
  expect(submit('', '', '')).toEqual(['auth_multiple_old_password_not_empty', '', ''])
  expect(submit('Old123', 'New123', 'New12')).toEqual(['', '', 'auth_multiple_password_tow_different'])
  // The new password keeps the rules but equals the old one. That leads to a toast, not to an
  // error at a box.
  expect(submit('Old123', 'Old123', 'Old123')).toEqual(['', '', ''])
  expect(sent).toEqual([])
  submit('Old123', 'New123', 'New123')
  // The first request is still under way, so this one is dropped and a single body is recorded.
  submit('Old123', 'New123', 'New123')
  await vi.waitUntil(() => !logic.isLoading)
  expect(sent.map(({ body }) => body)).toEqual(['{"oldPassword":"Old123","password":"New123"}'])
})

test('each tap sends what was typed, and the player reads what the server says', async () => {
  vi.spyOn(KxMonitorNetwor, 'isNetwork').mockResolvedValue(true)
  const told: unknown[] = []
  for (const kind of ['showSuccess', 'showWarning', 'showError'] as const)
    vi.spyOn(KxToastWidget, kind).mockImplementation((text) => told.push(text) as never)
  // One result per tap: a network failure that leaves the outcome open, a refusal with a message,
  // the same code without one, then success.
  const call = vi
    .spyOn(UserRepository, 'modifyPasswordFromOld')
    .mockRejectedValueOnce(NetworkErrorType.networkError.toException())
    .mockResolvedValueOnce(
      new ResponseModel(200, { code: 10010505, message: 'Account locked for 10 minutes' }),
    )
    .mockResolvedValueOnce(new ResponseModel(200, { code: 10010505 }))
    .mockResolvedValue(new ResponseModel(200, { code: 0 }))
  const logic = new ModifyPasswordController()
  // Filled once for four taps, so the later ones only work if a failure leaves the entries in
  // place.
  logic.boxes.forEach(({ field }, i) => (field.text = ['Old123', 'New123', 'New123'][i]!))
  for (let taps = 1; taps <= 4; taps++) {
    logic.submitModifyPassword()
    await vi.waitUntil(() => !logic.isLoading)
    expect(call.mock.calls[taps - 1]).toEqual(['Old123', 'New123'])
  }
  expect(told).toEqual([
    'auth_password_untold',
    'Account locked for 10 minutes',
    'auth_old_password_wrong',
    'auth_password_updated',
  ])
  // The spies sit on shared objects and would otherwise answer later calls as well.
  vi.restoreAllMocks()
})

// "juan" keeps its first two letters, while "ab" is hidden completely. A text with two "@" or none
// stays as it is.
test('an address is shown without giving it away', () =>
  expect(['juan@mail.com', 'ab@c.de', 'a@bcd@e.f', 'juan'].map(hideBeforeAt)).toEqual([
    'ju***@mail.com',
    '***@c.de',
    'a@bcd@e.f',
    'juan',
  ]))
