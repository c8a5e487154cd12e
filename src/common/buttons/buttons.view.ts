import { expect, test, vi } from 'vitest'
import { render } from 'vitest-browser-vue'
import TabBar from '../borders/tab_bar.vue'
import KxSwitch from '../inputs/kx_switch.vue'
import KxButtonWidget from './kx_button_widget.vue'

test('a button takes every tap while it is enabled, and none while it is not', async () => {
  const onClick = vi.fn()
  const { getByRole, rerender } = await render(KxButtonWidget, {
    props: { text: 'common_confirm', enabled: true },
    attrs: { onClick },
  })
  await getByRole('button').click()
  await getByRole('button').click()
  expect(onClick).toHaveBeenCalledTimes(2)
  await rerender({ enabled: false })
  await getByRole('button').click({ force: true })
  expect(onClick).toHaveBeenCalledTimes(2)
})

test('a switch tells each new position and keeps it, whatever its parent says later', async () => {
  const onChanged = vi.fn()
  const { getByRole, rerender } = await render(KxSwitch, { props: { value: true, onChanged } })
  await expect.element(getByRole('switch')).toBeChecked()
  await getByRole('switch').click()
  await rerender({ value: true })
  await expect.element(getByRole('switch')).not.toBeChecked()
  await getByRole('switch').click()
  expect(onChanged.mock.calls).toEqual([[false], [true]])
})

test('a tab bar selects by itself, tells every tap and brings the tab into sight', async () => {
  const onTapIndex = vi.fn()
  const titles = Array.from({ length: 12 }, (_, i) => `Title ${i}`)
  const { getByRole, rerender } = await render(TabBar, {
    props: { titles, modelValue: 0, scrollable: true, onTapIndex },
  })
  await getByRole('tab').nth(1).click()
  await getByRole('tab').nth(1).click()
  expect(onTapIndex.mock.calls).toEqual([[1], [1]])
  await rerender({ modelValue: 9 })
  await expect.element(getByRole('tab').nth(9)).toBeInViewport()
})
