import { beforeEach, expect, test, vi } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { render } from 'vitest-browser-vue'
import { defineComponent, h, reactive } from 'vue'
import { FormField } from '@/common/inputs/form_field'
import Layers from '@/kernel/layers.vue'
import { navigator } from '@/kernel/navigator'
import SelListWidget from './sel_list_widget.vue'
import TextInputWidget from './text_input_widget.vue'

beforeEach(() => page.viewport(360, 640))

test('a row tells what is wrong until something is typed, and clearing it leaves the keyboard open', async () => {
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
  Object.assign(field, { text: '8', error: true })
  expect(field.error).toBe(true)
})

test.each([20, 560])(
  'a list at %s from the top lies beside its row, whole and on the screen',
  async (top) => {
    const state = reactive({ bank: 5 })
    const items = Array.from({ length: 40 }, (_, i) => `Bank ${i}`)
    const Form = defineComponent(
      () => () =>
        h('div', { style: `padding: ${top}px 12px 0` }, [
          h(SelListWidget, {
            title: 'Bank',
            items,
            modelValue: state.bank,
            'onUpdate:modelValue': (bank: number) => (state.bank = bank),
          }),
        ]),
    )
    await render(Layers)
    const { layer } = navigator.to(Form)
    const row = page.getByRole('button', { name: 'Bank' })
    const list = page.getByRole('listbox')
    await row.click()
    await expect.element(list.getByText('Bank 5')).toBeVisible()

    const [box, anchor] = [list, row].map((each) => each.element().getBoundingClientRect())
    expect(box!.top >= anchor!.bottom || box!.bottom <= anchor!.top).toBe(true)
    expect([box!.top > 0, box!.bottom < 640, box!.width]).toEqual([true, true, anchor!.width])

    navigator.systemBack()
    await vi.waitFor(() => expect(row.element().getAttribute('aria-expanded')).toBe('false'))
    expect(state.bank).toBe(5)
    await row.click()
    await list.getByText('Bank 7').click()
    await vi.waitFor(() => expect(state.bank).toBe(7))
    layer.close()
    navigator.remove(layer)
  },
)
