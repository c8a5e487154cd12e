/*
 * Drives an amount field in the browser with keystrokes, clipboard and composed text, and compares
 * what it shows during the edit, the amount it gives at that moment and what stays after the blur.
 * Most tests go through `edited()`, which mounts a fresh field for each run and takes the edit as
 * a function, such as those that `type()` and `paste()` build. The language is shared state, so
 * tests that depend on it set it before the edit.
 */
import { afterEach, expect, test } from 'vitest'
import { cdp, page, userEvent } from 'vitest/browser'
import { render } from 'vitest-browser-vue'
import { defineComponent } from 'vue'
import { setLocale } from '@/translation/message'
import { AmountField } from './amount_field'

// The language outlives a test. The tests that set none would otherwise run in the one that the
// test before them chose.
afterEach(() => setLocale('en', ''))

const keyboard = () => cdp() as { send: (command: string, about: object) => Promise<void> }

/** Edits a field that holds 9450. Returns its text during the edit and after it, and the amount that is sent. */
async function edited(currency: string, decimals: number, edit: (input: HTMLInputElement) => unknown) {
  const field = new AmountField(
    () => currency,
    () => decimals,
  )
  // Every edit begins on existing text. That is why the inserted "00" further down gives 945000.
  field.text = '9450'
  const Form = defineComponent({
    setup: () => ({ field }),
    template: '<input v-field="field" aria-label="Amount" /><input aria-label="Copied" />',
  })
  const { unmount } = await render(Form)
  const input = page.getByLabelText('Amount').element() as HTMLInputElement
  await edit(input)
  // Text and amount are read before the blur, because leaving the field rewrites the text: "12.50"
  // becomes "12.5".
  const { value: shown } = input
  const sent = field.amount
  input.blur()
  const result = { shown, left: input.value, sent, error: field.error }
  // Without this, a second `edited()` in the same test would find two inputs labelled "Amount".
  await unmount()
  return result
}

/**
 * Empties the field first, so that the signs arrive one by one in an empty field. `text` may also
 * name keys in braces, such as {Backspace}.
 */
const type = (text: string) => async (input: HTMLInputElement) => {
  input.select()
  await userEvent.keyboard(`{Backspace}${text}`)
}
/**
 * Takes the text through the second input and the clipboard. The results expected below hold the
 * pasted amount alone, although 9450 stood in the field.
 */
const paste = (text: string) => async (input: HTMLInputElement) => {
  const copied = page.getByLabelText('Copied')
  await copied.fill(text)
  ;(copied.element() as HTMLInputElement).select()
  await userEvent.copy()
  input.focus()
  await userEvent.paste()
}

// The columns are language, currency, text and amount. A sign is read by what surrounds it: for
// USDT in Portuguese "2.500" is 2.5, but "1.250.000" is 1250000, as a repeated sign groups
// thousands.
test.each([
  ['pt', 'BRL', '20.000', '20000'],
  ['pt', 'BRL', '1.500,50', '1500.5'],
  ['pt', 'BRL', '12,50', '12.5'],
  ['pt', 'BRL', '12.50', '12.5'],
  ['id', 'IDR', '250.000', '250000'],
  ['id', 'IDR', '1.250.000', '1250000'],
  ['id', 'IDR', '250.00', '250'],
  ['en', 'PHP', '1,250,000.50', '1250000.5'],
  ['pt', 'USDT', '2,500', '2.5'],
  ['pt', 'USDT', '2.500', '2.5'],
  ['pt', 'USDT', '1.250.000', '1250000'],
  ['en', 'USDT', '12,345', '12345'],
  ['en', 'USDT', '0,125', '0.125'],
  ['es', 'MXN', '20,000', '20000'],
  ['es', 'COP', '20.000', '20000'],
  ['hi', 'INR', '१२,३४,५६७', '1234567'],
  ['th', 'THB', '๑๒,๓๔๕.๕', '12345.5'],
  ['km', 'KHR', '១២,៣៤៥', '12345'],
  ['ar', 'SAR', '١٢٬٣٤٥٫٥', '12345.5'],
  ['ar', 'SAR', '۱۰,۵', '10.5'],
  ['en', 'PHP', '1\u202f234\u00a0567,5', '1234567.5'],
  ['en', 'PHP', '１２．５', '12.5'],
])('in "%s", %s: "%s" leaves as %s, typed and pasted', async (language, currency, text, amount) => {
  await setLocale(language, '')
  const isCoin = currency === 'USDT'
  // A field for whole units cuts the fraction and doesn't round it: "12345.5" has to leave 12345.
  const whole = amount.split('.')[0]
  for (const put of [type, paste]) {
    const { shown, ...others } = await edited(currency, isCoin ? 8 : 2, put(text))
    // `shown` is compared as a number, since typed text may still end in zeros: "250.00" stands
    // for the amount "250".
    expect({ shown: Number(shown), ...others }).toEqual({
      shown: Number(amount),
      left: amount,
      sent: amount,
      error: false,
    })
    if (!isCoin) expect(await edited(currency, 0, put(text))).toMatchObject({ left: whole, sent: whole })
  }
})

// A point can stay visible although no decimals are allowed: "100.00" stops at "100.". In
// Portuguese "20.0005" becomes 200005, but "1250.000" stops at "1250.", because a point after four
// digits can't group thousands.
test.each([
  ['en', 'PHP', '100.00', '100.'],
  ['en', 'PHP', '.5', '0.'],
  ['en', 'PHP', '1.5.', '1.'],
  ['en', 'PHP', '00012', '00012'],
  ['en', 'PHP', '-1e5', '15'],
  ['en', 'PHP', '20,00', '20.00'],
  // Signs between thousands disappear from the text, but still count after corrections.
  ['pt', 'BRL', '1.250{Backspace}0.00{Backspace}00', '1250000'],
  ['pt', 'BRL', '20.0005', '200005'],
  ['pt', 'BRL', '1250.000', '1250.'],
])('in "%s", %s: whole units show "%s" as %s while it is typed', async (language, currency, text, shown) => {
  await setLocale(language, '')
  expect((await edited(currency, 0, type(text))).shown).toBe(shown)
})

// Typed, the first sign is read before the digits after it are known, so "67,500" gives 67.5.
// Pasted, the three digits after it are there at once, and it gives 67500. "0.125" can't be a
// group of thousands, so both ways cut it to 0.12.
test.each([
  ['id', 'IDR', '67,500', '67.5', '67500'],
  ['en', 'PHP', '20.000', '20', '20000'],
  ['en', 'PHP', '0.125', '0.12', '0.12'],
])(
  'in "%s", %s: "%s" is %s when typed, and %s when pasted',
  async (language, currency, text, typed, pasted) => {
    await setLocale(language, '')
    expect((await edited(currency, 2, type(text))).sent).toBe(typed)
    expect((await edited(currency, 2, paste(text))).sent).toBe(pasted)
  },
)

// Of two different signs the last one marks the decimals, whatever the language: "1,500.50" is
// 1500.5 in Portuguese too.
test.each([
  ['1,500.50', '1500.5', '1500'],
  ['R$ 1.234,50', '1234.5', '1234'],
  ["1'234.50", '1234.5', '1234'],
  ['12,34,567', '1234567', '1234567'],
  ['Rs.500', '500', '500'],
  ['$.5', '0.5', '0'],
  ['12 GBP', '12', '12'],
  ['-5', '5', '5'],
])('in Portuguese, "%s" is pasted', async (text, amount, whole) => {
  await setLocale('pt', '')
  for (const [decimals, sent] of [
    [2, amount],
    [0, whole],
  ] as const)
    expect(await edited('BRL', decimals, paste(text))).toEqual({
      shown: sent,
      left: sent,
      sent,
      error: false,
    })
})

// Such a paste is refused as a whole, since digits picked out of it would be a wrong amount, like
// 5 for "5K". The earlier 9450 goes too.
test.each(['2e3', '½', '10²', '100-200', '1a2', '5K', '5 mil', '12.05.2024', '0917 123 4567', 'all'])(
  '"%s" is no amount, and empties the field',
  async (text) => {
    expect(await edited('USDT', 8, paste(text))).toEqual({ shown: '', left: '', sent: '', error: true })
  },
)

test('what is changed in the middle, or after the field was left, is read as it stands there', async () => {
  await setLocale('pt', '')
  const at = (caret: number, keys: string) => async (input: HTMLInputElement) => {
    input.setSelectionRange(caret, caret)
    await userEvent.keyboard(keys)
  }
  const leave = (input: HTMLInputElement) => {
    input.blur()
    input.focus()
  }
  const seen: string[] = []
  await edited('BRL', 2, async (input) => {
    const steps = [
      type('1.250.000'),
      at(2, '{Backspace}'),
      at(2, '.'),
      type('12.50'),
      leave,
      at(4, '00'),
      at(1, '.'),
    ]
    for (const step of steps) {
      await step(input)
      seen.push(input.value)
    }
  })
  // Without its 2, 1250000 is 150000. A point after "15" leaves room for two decimals, so
  // "15.0000" is cut to "15.00". Leaving turns "12.50" into "12.5"; of the "00" then added one
  // zero fits, and a second point is refused.
  expect(seen).toEqual(['1250000', '150000', '15.00', '12.50', '12.5', '12.50', '12.50'])
})

test('another currency or language reads on from what it finds', async () => {
  await setLocale('pt', '')
  let currency = 'BRL'
  const field = new AmountField(() => currency)
  const key = (text: string) => {
    const next = field.text + text
    // The old text stays when the filter returns null or undefined.
    field.text = field.filter(next, field.text, { text, isTyped: true, at: field.text.length }) ?? field.text
    return field.text
  }
  expect(Array.from('20.00', key).at(-1)).toBe('20.00')
  // The field asks for its currency anew: "20.00" takes two more digits as USDT, and `settle()`
  // under BRL cuts "20.0005" back to "20".
  currency = 'USDT'
  expect([key('0'), key('5')]).toEqual(['20.000', '20.0005'])
  currency = 'BRL'
  field.settle()
  expect([field.text, key('1')]).toEqual(['20', '201'])
  key('.')
  // The point typed in Portuguese still marks decimals in English, so only two of the three fives
  // fit.
  await setLocale('en', '')
  expect(Array.from('555', key).at(-1)).toBe('201.55')
})

test('keyboards that compose, fill in or add several zeros', async () => {
  const compose = async (input: HTMLInputElement) => {
    input.select()
    // Each step replaces the whole provisional text, and the full-width signs must survive until
    // the final "12.5" arrives.
    for (const text of ['１', '１２', '１２．', '１２．５'])
      await keyboard().send('Input.imeSetComposition', {
        text,
        selectionStart: text.length,
        selectionEnd: text.length,
      })
    await keyboard().send('Input.insertText', { text: '12.5' })
  }
  expect(await edited('USDT', 8, compose)).toMatchObject({ shown: '12.5', sent: '12.5' })

  const insert = (text: string) => async (input: HTMLInputElement) => {
    input.focus()
    await keyboard().send('Input.insertText', { text })
  }
  // Several signs in one event aren't always a paste: "00" is added to 9450, while "1,000"
  // replaces it.
  expect(await edited('PHP', 0, insert('00'))).toMatchObject({ shown: '945000', sent: '945000' })
  expect(await edited('PHP', 0, insert('1,000'))).toMatchObject({ shown: '1000', sent: '1000' })
  const fillIn = async (input: HTMLInputElement) => {
    input.value = '$2,000.00'
    // A plain `Event` carries no `data` or `inputType`, so the field has only the new value to go
    // by.
    input.dispatchEvent(new Event('input'))
  }
  expect(await edited('PHP', 0, fillIn)).toMatchObject({ shown: '2000', sent: '2000' })
})
