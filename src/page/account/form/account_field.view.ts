import { expect, test, vi } from 'vitest'
import { render } from 'vitest-browser-vue'
import { userEvent } from 'vitest/browser'
import { TextField } from '@/kernel/text_field'
import { setLocale } from '@/translation/message'
import AccountField from './account_field.vue'
import { noWhiteSpace } from './login_regex_formatter'
import RegisterCountdownWidget from './register_countdown_widget.vue'
import { sixDigits } from './six_digits'

test('the icons at the end of a field leave the keyboard open', async () => {
  const field = new TextField('', noWhiteSpace)
  const { getByLabelText, container } = await render(AccountField, {
    props: { field, label: 'Password', isPassword: true },
  })
  const input = getByLabelText('Password')
  const icon = (at: number) => userEvent.click(container.querySelectorAll('button')[at]!)
  await input.click()
  await userEvent.keyboard('Secret 1')
  expect(field.text).toBe('Secret1')

  await icon(1)
  await expect.element(input).toHaveAttribute('type', 'text')
  await icon(0)
  expect([field.text, field.focused]).toEqual(['', true])
})

test('a code can be typed in any digits, and its message follows the current language', async () => {
  const field = new TextField('', sixDigits)
  const { getByRole } = await render(AccountField, {
    props: { field, label: 'OTP', error: 'auth_opt_error', isPlain: true },
    slots: { suffix: '59S' },
  })
  const input = getByRole('textbox', { name: 'OTP', exact: true })
  await input.fill('१२ ៣៤ ５６')
  await expect.element(input).toHaveValue('123456')
  await setLocale('pt', 'BR')
  await expect.element(getByRole('alert')).toHaveTextContent('Insira um OTP válido')
  await setLocale('en', '')
})

test('a code can be sent again after 59 seconds, or at once if none was sent', async () => {
  vi.useFakeTimers()
  const send = vi.fn(async () => true)
  const { getByRole } = await render(RegisterCountdownWidget, { props: { autoStart: true, send } })
  const button = getByRole('button').element() as HTMLElement
  expect([button.textContent?.trim(), send.mock.calls.length]).toEqual(['59S', 1])
  button.click()
  await vi.advanceTimersByTimeAsync(58_500)
  expect([button.textContent?.trim(), send.mock.calls.length]).toEqual(['1S', 1])
  await vi.advanceTimersByTimeAsync(1000)
  expect(button.textContent?.trim()).toBe('Resend')
  send.mockResolvedValueOnce(false)
  button.click()
  await vi.advanceTimersByTimeAsync(0)
  expect([button.textContent?.trim(), send.mock.calls.length]).toEqual(['Resend', 2])
  button.click()
  await vi.advanceTimersByTimeAsync(0)
  expect([button.textContent?.trim(), send.mock.calls.length]).toEqual(['59S', 3])
  vi.useRealTimers()
})
