/*
 * Edits one text field from code and from simulated typing in a real textarea, and checks that the
 * element, the controller's text and the cursor agree afterwards.
 */
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { render } from 'vitest-browser-vue'
import { defineComponent } from 'vue'
import { atMost } from '@/common/inputs/characters'
import { TextFieldController } from './text_field_controller'

test('code can replace a text while the keyboard composes a word, and insert emoji at the cursor', async () => {
  const field = new TextFieldController('', atMost(5))
  await render(defineComponent({ setup: () => ({ field }), template: '<textarea v-field="field" />' }))
  const input = page.getByRole('textbox').element() as HTMLTextAreaElement
  const compose = (text: string) => {
    input.dispatchEvent(new CompositionEvent('compositionstart'))
    input.value = text
    input.dispatchEvent(new InputEvent('input', { isComposing: true }))
  }
  input.focus()
  compose('hi')
  field.write('')
  expect(input.value).toBe('')

  compose('abc')
  input.setSelectionRange(1, 1)
  // The family emoji is a single character made of several code points. It fills the field to four
  // of five characters, the first 😀 to five, so the second 😀 is refused.
  field.insert('👨‍👩‍👧')
  field.insert('😀')
  field.insert('😀')
  expect([field.text, input.value]).toEqual(['a👨‍👩‍👧😀bc', 'a👨‍👩‍👧😀bc'])
  // Each call removes a whole emoji, not one code unit, which leaves the cursor behind the "a".
  field.erase()
  field.erase()
  expect([input.value, input.selectionStart]).toEqual(['abc', 1])
  input.setSelectionRange(1, 3)
  field.erase()
  expect(input.value).toBe('a')
})
