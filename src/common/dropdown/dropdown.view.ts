/*
 * Opens the menu of a dropdown three times in one page and closes it in three ways: by a pick, by
 * the system's back action, and by removing its button. One mock collects the reported values
 * throughout, so the last line can tell that a single pick was reported.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { render } from 'vitest-browser-vue'
import { defineComponent, h, reactive } from 'vue'
import Layers from '@/kernel/layers.vue'
import { navigator } from '@/kernel/navigator'
import DropdownButton2 from './dropdown_button2.vue'

afterEach(() => {
  while (navigator.layers.length) navigator.remove(navigator.layers.at(-1)!)
})

test('only a pick is reported, and the menu closes with its button', async () => {
  // The mock doesn't write to `state.table`, so the button keeps the name "Table 6" by which the
  // test finds it again.
  const picked = vi.fn<(table: number) => void>()
  const state = reactive({ isShown: true, table: 6 })
  const options = Array.from({ length: 10 }, (_, value) => ({ value, label: `Table ${value}` }))
  const page = defineComponent(
    () => () =>
      state.isShown &&
      h(DropdownButton2<number>, { options, modelValue: state.table, 'onUpdate:modelValue': picked }),
  )
  navigator.to(page)
  const screen = await render(Layers)
  const button = screen.getByRole('button', { name: 'Table 6' })
  const option = (name: string) => screen.getByRole('option', { name }).element() as HTMLElement
  const menu = () => document.querySelector('.dropdown-menu')

  await button.click()
  await vi.waitFor(() => expect(menu()).toBeTruthy())
  const list = menu()!.querySelector('.list')!.getBoundingClientRect()
  const selected = option('Table 6').getBoundingClientRect()
  // Top plus bottom is twice the centre, so a difference below 4 means that the centres are less
  // than 2 pixels apart.
  expect(Math.abs(selected.top + selected.bottom - list.top - list.bottom)).toBeLessThan(4)
  option('Table 6').click()
  await vi.waitFor(() => expect(picked.mock.calls).toEqual([[6]]))
  await vi.waitFor(() => expect(menu()).toBeNull())

  await button.click()
  await vi.waitFor(() => expect(menu()).toBeTruthy())
  navigator.systemBack()
  await vi.waitFor(() => expect(menu()).toBeNull())

  await button.click()
  await vi.waitFor(() => expect(menu()).toBeTruthy())
  state.isShown = false
  await vi.waitFor(() => expect(menu()).toBeNull())
  expect(picked).toHaveBeenCalledTimes(1)
})
