import { expect, test, vi } from 'vitest'
import { render } from 'vitest-browser-vue'
import { h, reactive } from 'vue'
import ButtonsTabBar from './buttons_tab_bar.vue'
import FadingEdgeScrollView from './fading_edge_scroll_view.vue'
import TabView from './tab_view.vue'

test('an edge fades for as long as there is more beyond it', async () => {
  const state = reactive({ width: 900 })
  const { container } = await render(() =>
    h('div', { style: 'width: 300px' }, [
      h(FadingEdgeScrollView, { fadingEdgeEndFraction: 0.2 }, () =>
        h('p', { style: `width: ${state.width}px; height: 20px` }),
      ),
    ]),
  )
  const view = container.querySelector('.fading-edge')!
  const mask = () => getComputedStyle(view).maskImage
  await vi.waitFor(() => expect(mask()).toContain('90%'))
  view.scrollLeft = 600
  await vi.waitFor(() => expect(mask()).toBe('none'))
  view.scrollLeft = 0
  await vi.waitFor(() => expect(mask()).not.toBe('none'))
  state.width = 200
  await vi.waitFor(() => expect(mask()).toBe('none'))
})

test('a selected button comes to the middle of its bar, whoever has selected it', async () => {
  const state = reactive({ index: 0 })
  const { container } = await render(() =>
    h('div', { style: 'width: 300px' }, [
      h(ButtonsTabBar, {
        tabs: Array.from({ length: 12 }, (_, i) => `Table ${i}`),
        backgroundColor: 'red',
        modelValue: state.index,
        'onUpdate:modelValue': (index) => (state.index = index),
      }),
    ]),
  )
  const bar = container.querySelector('.buttons-tab-bar')!
  const middleOf = (index: number) => {
    const { left, width } = bar.children[index]!.getBoundingClientRect()
    return left + width / 2 - bar.getBoundingClientRect().left
  }
  state.index = 6
  await vi.waitFor(() => expect(Math.round(middleOf(6))).toBe(150))
  ;(bar.children[4] as HTMLElement).click()
  await vi.waitFor(() => expect(Math.round(middleOf(4))).toBe(150))
  expect(state.index).toBe(4)
  state.index = 11
  await vi.waitFor(() => expect(bar.scrollLeft).toBe(bar.scrollWidth - 300))
})

test('pages far away are reached at once, at the start and by a tap', async () => {
  const state = reactive({ index: 3 })
  const { container } = await render(() =>
    h('div', { style: 'width: 300px; height: 50px' }, [
      h(
        TabView,
        {
          count: 6,
          modelValue: state.index,
          'onUpdate:modelValue': (index: number) => (state.index = index),
        },
        ({ index }: { index: number }) => `Page ${index}`,
      ),
    ]),
  )
  const { left } = container.querySelector('.tab-view')!.getBoundingClientRect()
  const shown = () => document.elementFromPoint(left + 150, 20)?.textContent
  await vi.waitFor(() => expect(shown()).toBe('Page 3'))
  state.index = 0
  await vi.waitFor(() => expect([shown(), state.index]).toEqual(['Page 0', 0]))
  state.index = 5
  await vi.waitFor(() => expect([shown(), state.index]).toEqual(['Page 5', 5]))
})
