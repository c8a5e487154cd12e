import { afterEach, expect, test } from 'vitest'
import { cdp, page, userEvent } from 'vitest/browser'
import { render } from 'vitest-browser-vue'
import { defineComponent } from 'vue'
import { setLocale } from '@/translation/message'
import { AmountField } from './amount_field'

afterEach(() => setLocale('en', ''))

const keyboard = () => cdp() as { send: (command: string, about: object) => Promise<void> }

/** What stands in a field that held 9450, while it is edited and when it is left, and what is sent. */
async function edited(decimals: number, edit: (input: HTMLInputElement) => Promise<unknown>) {
  const field = new AmountField(() => decimals)
  field.text = '9450'
  const Form = defineComponent({
    setup: () => ({ field }),
    template: '<input v-field="field" aria-label="Amount" /><input aria-label="Copied" />',
  })
  const { unmount } = await render(Form)
  const input = page.getByLabelText('Amount').element() as HTMLInputElement
  await edit(input)
  const { value: shown } = input
  input.blur()
  const result = { shown, left: input.value, sent: field.amount, error: field.error }
  await unmount()
  return result
}

const type = (text: string) => async (input: HTMLInputElement) => {
  input.select()
  await userEvent.keyboard(`{Backspace}${text}`)
}
const paste = (text: string) => async (input: HTMLInputElement) => {
  const copied = page.getByLabelText('Copied')
  await copied.fill(text)
  ;(copied.element() as HTMLInputElement).select()
  await userEvent.copy()
  input.focus()
  await userEvent.paste()
}

test.each([
  // Language, typed, coins: shown and sent, whole units: shown and sent
  ['en', '10,000', '10000', '10000', '10000', '10000'],
  ['en', '100.00', '100.00', '100', '100', '100'],
  ['en', '.5', '0.5', '0.5', '0', '0'],
  ['en', '1.5.', '1.5', '1.5', '1', '1'],
  ['en', '00012', '00012', '12', '00012', '12'],
  ['en', '2000.', '2000.', '2000', '2000', '2000'],
  ['en', '-1e5', '15', '15', '15', '15'],
  ['en', '0.123456789', '0.12345678', '0.12345678', '0', '0'],
  ['en', '１２．５', '12.5', '12.5', '12', '12'],
  ['es', '10,5', '10.5', '10.5', '10', '10'],
  ['ar', '١٠٫٥', '10.5', '10.5', '10', '10'],
  ['ar', '۱۰,۵', '105', '105', '105', '105'],
])('in "%s", "%s" is typed', async (language, text, coins, coinsSent, whole, wholeSent) => {
  await setLocale(language, '')
  expect(await edited(8, type(text))).toEqual({
    shown: coins,
    left: coinsSent,
    sent: coinsSent,
    error: false,
  })
  expect(await edited(0, type(text))).toEqual({
    shown: whole,
    left: wholeSent,
    sent: wholeSent,
    error: false,
  })
})

test.each([
  ['1,000', '1000', '1000'],
  ['5', '5', '5'],
  ['₱ 1,234.50', '1234.5', '1234'],
  ['1.234,50 €', '1234.5', '1234'],
  ["1'234.50", '1234.5', '1234'],
  ['1 234,5', '1234.5', '1234'],
  ['12,34,567', '1234567', '1234567'],
  ['١٬٢٣٤٫٥٠', '1234.5', '1234'],
  ['١٥٠٫٥٠', '150.5', '150'],
  ['1.500', '1.5', '1500'],
  ['0,125', '0.125', '0'],
  ['Rs.500', '500', '500'],
  ['$.5', '0.5', '0'],
  ['0.1 USDT', '0.1', '0'],
  ['-5', '5', '5'],
])('"%s" is pasted', async (text, coins, whole) => {
  expect(await edited(8, paste(text))).toEqual({ shown: coins, left: coins, sent: coins, error: false })
  expect(await edited(0, paste(text))).toEqual({ shown: whole, left: whole, sent: whole, error: false })
})

test.each(['2e3', '½', '10²', '100-200', '1a2', '5K', '5 mil', '12.05.2024', '0917 123 4567', 'all'])(
  '"%s" is no amount, and empties the field',
  async (text) => {
    expect(await edited(8, paste(text))).toEqual({ shown: '', left: '', sent: '', error: true })
  },
)

test('decimals of a whole amount are refused until the player does something else', async () => {
  const attempt = async (input: HTMLInputElement) => {
    await type('100.50')(input)
    input.setSelectionRange(0, 0)
    await userEvent.keyboard('2')
  }
  expect(await edited(0, attempt)).toMatchObject({ sent: '2100' })
  expect(await edited(0, type('.{Backspace}500'))).toMatchObject({ sent: '500' })
})

test('keyboards that compose, fill in or add several zeros', async () => {
  const compose = async (input: HTMLInputElement) => {
    input.select()
    for (const text of ['１', '１２', '１２．', '１２．５'])
      await keyboard().send('Input.imeSetComposition', {
        text,
        selectionStart: text.length,
        selectionEnd: text.length,
      })
    await keyboard().send('Input.insertText', { text: '12.5' })
  }
  expect(await edited(8, compose)).toMatchObject({ shown: '12.5', sent: '12.5' })

  const insert = (text: string) => async (input: HTMLInputElement) => {
    input.focus()
    await keyboard().send('Input.insertText', { text })
  }
  expect(await edited(0, insert('00'))).toMatchObject({ shown: '945000', sent: '945000' })
  expect(await edited(0, insert('1,000'))).toMatchObject({ shown: '1000', sent: '1000' })
  const fillIn = async (input: HTMLInputElement) => {
    input.value = '$2,000.00'
    input.dispatchEvent(new Event('input'))
  }
  expect(await edited(0, fillIn)).toMatchObject({ shown: '2000', sent: '2000' })
})
