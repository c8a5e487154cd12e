/*
 * Mounts an input bound to a `TextField` through `v-field` and checks that the field's text and
 * the element's value stay in step. The field is created outside the component, so a test can read
 * and set it directly, even after the element is gone. Its second argument filters each edit: it
 * returns the text to keep, or null to refuse.
 */
import { expect, test } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { render } from 'vitest-browser-vue'
import { defineComponent, nextTick } from 'vue'
import { TextField } from './text_field'

test('a field outlives its element, refuses edits in place and leaves a composing keyboard alone', async () => {
  const field = new TextField('12', (next) => (/^\d*$/.test(next) ? next : null))
  const Form = defineComponent({ setup: () => ({ field }), template: '<input v-field="field" />' })
  const screen = await render(Form)
  const input = page.getByRole('textbox').element() as HTMLInputElement
  expect(input.value).toBe('12')

  await userEvent.click(input)
  input.setSelectionRange(1, 1)
  // The caret starts after the 1. '3' gives 132, 'x' is refused and moves nothing, '4' gives 1342
  // with the caret at 3.
  await userEvent.keyboard('3x4')
  expect([field.text, input.value, input.selectionStart, field.focused]).toEqual(['1342', '1342', 3, true])

  input.dispatchEvent(new CompositionEvent('compositionstart'))
  input.value = '1342é'
  // While composing, the element may hold text that the filter refuses; `compositionend` brings
  // back the field's text.
  input.dispatchEvent(new InputEvent('input', { isComposing: true }))
  expect([field.text, input.value]).toEqual(['1342', '1342é'])
  input.dispatchEvent(new CompositionEvent('compositionend'))
  expect(input.value).toBe('1342')

  field.text = '7'
  await nextTick()
  expect(input.value).toBe('7')
  await screen.unmount()
  expect([field.element, field.focused, field.text]).toEqual([null, false, '7'])
})

test('a blank at the end does not count, unless another word follows', async () => {
  const field = new TextField('', (next) => next.trim())
  const Form = defineComponent({ setup: () => ({ field }), template: '<input v-field="field" />' })
  await render(Form)
  const input = page.getByRole('textbox')
  const typed = async (text: string) => {
    await input.click()
    await userEvent.keyboard(text)
    return field.text
  }
  // The input must keep the blank that the filter trims, or the second word would give
  // 'MariaCruz'.
  expect([await typed('Maria '), await typed('Cruz ')]).toEqual(['Maria', 'Maria Cruz'])
  ;(input.element() as HTMLElement).blur()
  await expect.element(input).toHaveValue('Maria Cruz')
})
