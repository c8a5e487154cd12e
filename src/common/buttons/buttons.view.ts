/*
 * Browser tests of the button, the switch, the tab bar and the floating button. They tap and drag
 * like a player, then compare the reported events and the resulting state or position.
 */
import { expect, test, vi } from 'vitest'
import { render } from 'vitest-browser-vue'
import { defineComponent, h } from 'vue'
import TabBar from '@/common/tabs/tab_bar.vue'
import KxSwitch from '../inputs/kx_switch.vue'
import KxButtonWidget from './kx_button_widget.vue'
import KxFloatingDraggableButton from './kx_floating_draggable_button.vue'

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
  // `force` skips the wait for an enabled button, which would otherwise never end here.
  await getByRole('button').click({ force: true })
  expect(onClick).toHaveBeenCalledTimes(2)
})

test('a switch reports each new position and keeps it, whatever its parent says later', async () => {
  const onChanged = vi.fn()
  const { getByRole, rerender } = await render(KxSwitch, { props: { value: true, onChanged } })
  await expect.element(getByRole('switch')).toBeChecked()
  await getByRole('switch').click()
  // The parent still says `true` after the tap has turned the switch off. The switch must stay
  // off.
  await rerender({ value: true })
  await expect.element(getByRole('switch')).not.toBeChecked()
  await getByRole('switch').click()
  expect(onChanged.mock.calls).toEqual([[false], [true]])
})

test('a tab bar selects by itself, reports every tap and scrolls to the tab', async () => {
  const onTapIndex = vi.fn()
  const titles = Array.from({ length: 12 }, (_, i) => `Title ${i}`)
  const { getByRole, rerender } = await render(TabBar, {
    props: { titles, modelValue: 0, scrollable: true, onTapIndex },
  })
  await getByRole('tab').nth(1).click()
  await getByRole('tab').nth(1).click()
  // The second tap hits the tab that is already selected, and is reported all the same.
  await vi.waitFor(() => expect(onTapIndex.mock.calls).toEqual([[1], [1]]))
  await rerender({ modelValue: 9 })
  await expect.element(getByRole('tab').nth(9)).toBeInViewport()
})

test('a floating button glides to the nearer side, stays in its area, and is found there again', async () => {
  const onClick = vi.fn()
  const Area = defineComponent(() => () => {
    const inner = () => h('button', { onClick, style: 'width: 45px; height: 45px' })
    const button = h(KxFloatingDraggableButton, { tag: 'test', hasBar: true, rightBoundaryOffset: 45 }, inner)
    return h('div', { style: 'position: relative; width: 300px; height: 500px' }, [button])
  })
  const { container, unmount } = await render(Area)
  // Returns the button's left and top distance from its area, rounded because layout can yield
  // fractions of pixels.
  const placeIn = (area: Element) => {
    const [outer, inner] = [area, area.querySelector('button')!].map((each) => each.getBoundingClientRect())
    return [Math.round(inner!.left - outer!.left), Math.round(inner!.top - outer!.top)]
  }
  // Grabs the button 5 pixels inside its corner, moves it by `x` and `y` and lets go. The click at
  // the end is sent by hand, because browsers add none to synthetic pointer events.
  const drag = (x: number, y: number) => {
    const button = container.querySelector('button')!
    const { left, top } = button.getBoundingClientRect()
    const send = (type: string, x: number, y: number) =>
      button.dispatchEvent(
        new PointerEvent(type, { bubbles: true, pointerId: 1, clientX: left + x, clientY: top + y }),
      )
    send('pointerdown', 5, 5)
    send('pointermove', 5 + x, 5 + y)
    send('pointerup', 5 + x, 5 + y)
    button.click()
  }
  // The real method throws for a pointer that doesn't exist, such as the synthetic one with id 1.
  vi.spyOn(Element.prototype, 'setPointerCapture').mockReturnValue()
  const area = container.firstElementChild!
  // Far beyond the top, so the button must stop at 0.
  drag(-200, -2000)
  await vi.waitFor(() => expect(placeIn(area)).toEqual([0, 0]))
  drag(160, 2000)
  // The right side is at 300 - 45 = 255. The lowest place is 500 - 45 = 455, less the 56 pixels of
  // the bottom bar: 399.
  await vi.waitFor(() => expect(placeIn(area)).toEqual([255, 399]))
  expect(onClick).not.toBeCalled()
  // Two pixels are too little for a drag, so this counts as a tap, unlike the two drags before.
  drag(2, 2)
  expect(onClick).toBeCalledTimes(1)
  unmount()
  const again = await render(Area)
  // The new button has the same `tag` and appears where the old one was left.
  await vi.waitFor(() => expect(placeIn(again.container.firstElementChild!)).toEqual([255, 399]))
})
