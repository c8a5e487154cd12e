/*
 * Tries the form's rows in a real browser: a text row with its error, a form held by `vHeld`, and
 * a list of options. The screen is set to 360 by 640 pixels before each test, and the positions
 * below rely on it. The list tests open their page through `openForm()`, which shares a reactive
 * `state` with the test, so a pick is read from `state.bank` and the options can change while the
 * list is open.
 */
import { beforeEach, expect, onTestFinished, test, vi } from 'vitest'
import { cdp, page, userEvent } from 'vitest/browser'
import { render } from 'vitest-browser-vue'
import { type Component, defineComponent, h, reactive, withDirectives } from 'vue'
import { FormField } from '@/common/inputs/form_field'
import Layers from '@/kernel/layers.vue'
import { navigator } from '@/kernel/navigator'
import { vHeld } from './held'
import SelListWidget from './sel_list_widget.vue'
import TextInputWidget from './text_input_widget.vue'

beforeEach(() => page.viewport(360, 640))

test('a row shows its error until something is typed, and clearing it leaves the keyboard open', async () => {
  const field = new FormField()
  const { getByRole, getByLabelText, container } = await render(TextInputWidget, {
    props: { field, title: 'wallet_phone' },
  })
  field.error = true
  await expect.element(getByRole('alert')).toHaveTextContent('This field is required')
  await getByLabelText('Phone Number').click()
  await userEvent.keyboard('7')
  expect([field.error, getByRole('alert').query()]).toEqual([false, null])
  await userEvent.click(container.querySelector('button')!)
  expect([field.text, field.focused, field.error]).toEqual(['', true, false])
  // Text and error that are set together by code must both stay. Typing clears the error, a mere
  // change of the text doesn't.
  Object.assign(field, { text: '8', error: true })
  expect(field.error).toBe(true)
})

test('a held form moves the focus, but takes no text, even from a keyboard that composes words', async () => {
  const field = new FormField()
  const fields = () => [
    h(TextInputWidget, { field: new FormField(), title: 'auth_email' }),
    h(TextInputWidget, { field, title: 'wallet_phone' }),
  ]
  const Form = defineComponent(() => () => withDirectives(h('form', fields()), [[vHeld, true]]))
  const { getByLabelText } = await render(Form)
  const input = getByLabelText('Phone Number').element() as HTMLInputElement
  ;(getByLabelText('Email').element() as HTMLInputElement).focus()
  // The focus starts in the other field. `vHeld` lets `mousedown` on an input through, so this
  // click moves it, while the key that follows is blocked.
  await userEvent.click(input)
  await userEvent.keyboard('7')
  const word = { text: 'an', selectionStart: 2, selectionEnd: 2 }
  // Composed text can't be prevented by `beforeinput`. `vHeld` has to put the old value back on
  // `input`, and stops the event before the field hears of it.
  await (cdp() as unknown as { send(method: string, params: object): Promise<void> }).send(
    'Input.imeSetComposition',
    word,
  )
  expect([input.value, field.text, field.focused]).toEqual(['', '', true])
})

/** Opens a page with a list of banks to choose from. */
function openForm(state: { bank: string; banks: string[] }, top = 0) {
  const Form = defineComponent(
    () => () =>
      h('div', { style: `padding: ${top}px 12px 0` }, [
        h(SelListWidget as Component, {
          title: 'Bank',
          options: state.banks.map((name) => ({ value: name, label: name })),
          modelValue: state.bank,
          'onUpdate:modelValue': (bank: string) => (state.bank = bank),
        }),
      ]),
  )
  const { layer } = navigator.to(Form)
  // Runs even if the test fails, so that its page doesn't stay in `navigator` for the next test.
  onTestFinished(() => navigator.remove(layer))
  return { row: page.getByRole('button', { name: 'Bank' }), list: page.getByRole('listbox') }
}

// At 20 there is room below the row. At 560, little of the 640 pixels is left, so the list has to
// open above.
test.each([20, 560])(
  'a list at %s from the top lies beside its row, whole and on the screen',
  async (top) => {
    // Forty banks are more than the screen can hold, so the list must limit its height.
    const state = reactive({ bank: 'Bank 5', banks: Array.from({ length: 40 }, (_, i) => `Bank ${i}`) })
    await render(Layers)
    const { row, list } = openForm(state, top)
    await row.click()
    await expect.element(list.getByText('Bank 5')).toBeVisible()

    const [box, anchor] = [list, row].map((each) => each.element().getBoundingClientRect())
    expect(box!.top >= anchor!.bottom || box!.bottom <= anchor!.top).toBe(true)
    expect([box!.top > 0, box!.bottom < 640, box!.width]).toEqual([true, true, anchor!.width])

    // Going back closes the list and leaves the choice as it was.
    navigator.systemBack()
    await vi.waitFor(() => expect(row.element().getAttribute('aria-expanded')).toBe('false'))
    expect(state.bank).toBe('Bank 5')
    await row.click()
    await list.getByText('Bank 7').click()
    await vi.waitFor(() => expect(state.bank).toBe('Bank 7'))
  },
)

test('an open list follows its options, and returns the tapped one', async () => {
  const state = reactive({ bank: 'BDO', banks: ['BDO', 'Landbank', 'Security Bank'] })
  await render(Layers)
  const { row, list } = openForm(state)
  await row.click()
  const landbank = list.getByRole('option', { name: 'Landbank' })
  await expect.element(landbank).toBeVisible()
  const place = () => landbank.element().getBoundingClientRect().top
  const before = place()

  // `rowsOf()` keeps BDO as a disabled first row and appends Maybank after Security Bank. Landbank
  // therefore stays under the finger.
  state.banks = ['Maybank', 'Landbank', 'Security Bank']
  await expect.element(list.getByRole('option', { name: 'BDO' })).toBeDisabled()
  await expect.element(list.getByRole('option', { name: 'Maybank' })).toBeVisible()
  // No row is marked as selected, although `state.bank` is still "BDO": a removed option loses its
  // mark.
  expect([place(), list.element().querySelector('[aria-selected=true]')]).toEqual([before, null])
  expect(row.element().textContent).not.toContain('BDO')
  await landbank.click()
  await vi.waitFor(() => expect(state.bank).toBe('Landbank'))
})
