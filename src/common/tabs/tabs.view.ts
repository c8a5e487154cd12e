/*
 * Draws the tab bars and scrolling strips in a box 300 pixels wide and checks real scroll
 * positions, so the expected numbers follow from that width. A reactive state plays the parent: a
 * test changes it, or a component changes it through its update event, and the view has to follow.
 * Scrolling and drawing take several frames, so results are awaited, except where something has to
 * happen at once.
 */
import { expect, test, vi } from 'vitest'
import { render } from 'vitest-browser-vue'
import { type Component, h, reactive } from 'vue'
import { layerKey } from '@/kernel/navigator'
import ButtonsTabBar from './buttons_tab_bar.vue'
import ChoiceRow from './choice_row.vue'
import FadingEdgeScrollView from './fading_edge_scroll_view.vue'
import TabStrip from './tab_strip.vue'
import TabView from './tab_view.vue'

test('an edge fades for as long as there is more beyond it', async () => {
  const state = reactive({ width: 900, late: 0 })
  const { container } = await render(() =>
    h('div', { style: 'width: 300px' }, [
      h(FadingEdgeScrollView, { fadingEdgeEndFraction: 0.2 }, () => [
        h('p', { style: `width: ${state.width}px; height: 20px` }),
        state.late ? h('p', { style: `width: ${state.late}px; height: 20px` }) : null,
      ]),
    ]),
  )
  const view = container.querySelector('.fading-edge')!
  const mask = () => getComputedStyle(view).maskImage
  await vi.waitFor(() => expect(mask()).toContain('90%'))
  // The content is 900 wide and the box 300, so 600 is the end of the strip and nothing is left to
  // fade.
  view.scrollLeft = 600
  await vi.waitFor(() => expect(mask()).toBe('none'))
  view.scrollLeft = 0
  await vi.waitFor(() => expect(mask()).not.toBe('none'))
  // 200 pixels fit into the box. No scroll event tells of this, so the view has to notice the
  // change of size itself.
  state.width = 200
  await vi.waitFor(() => expect(mask()).toBe('none'))
  // This time a new child makes the content longer, while the existing child keeps its size.
  state.late = 900
  await vi.waitFor(() => expect(mask()).not.toBe('none'))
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
  // Gives the distance from the bar's left edge to the middle of the button as it is drawn, so it
  // changes while the bar scrolls. A centred button gives 150, half the bar's width.
  const middleOf = (index: number) => {
    const { left, width } = bar.children[index]!.getBoundingClientRect()
    return left + width / 2 - bar.getBoundingClientRect().left
  }
  state.index = 6
  await vi.waitFor(() => expect(Math.round(middleOf(6))).toBe(150))
  ;(bar.children[4] as HTMLElement).click()
  await vi.waitFor(() => expect(Math.round(middleOf(4))).toBe(150))
  expect(state.index).toBe(4)
  // The last button can't reach the middle, so the bar stops at the end of its scroll range.
  state.index = 11
  await vi.waitFor(() => expect(bar.scrollLeft).toBe(bar.scrollWidth - 300))
})

test('a mouse wheel scrolls a row of choices to its end, and then the page', async () => {
  const { container } = await render(() =>
    h('div', { style: 'width: 300px' }, [
      h(ChoiceRow, { selected: -1 }, () =>
        Array.from({ length: 6 }, () => h('button', { style: 'flex: none; width: 98px; height: 40px' })),
      ),
    ]),
  )
  const row = container.querySelector('.choice-row')!
  // Six buttons of 98 take at least 588 pixels, which leaves 288 or more to scroll. The first turn
  // moves the row by 250, the second by the rest, and the third can't move it. The event must be
  // cancelable, or preventDefault() would not change the result of dispatchEvent().
  const turn = () =>
    row.dispatchEvent(new WheelEvent('wheel', { deltaY: 250, bubbles: true, cancelable: true }))
  // `turn()` returns `false` if the row has scrolled, and `true` if the wheel is left to the page.
  expect([turn(), turn(), turn()]).toEqual([false, false, true])
  expect(row.scrollLeft).toBe(row.scrollWidth - 300)
})

test('a tapped tab is marked at once, and no longer if the parent refuses it', async () => {
  // The mock records the choice but leaves modelValue at 0, which is how a parent refuses a tab.
  const choose = vi.fn()
  const { container } = await render(TabStrip as Component, {
    props: { tabs: ['Deposit', 'Withdraw'], modelValue: 0, 'onUpdate:modelValue': choose },
  })
  const marked = () => [...container.querySelectorAll('[role=tab]')].map((tab) => tab.ariaSelected)
  container.querySelectorAll<HTMLElement>('[role=tab]')[1]!.click()
  // Nothing is awaited after the click, so the mark has to be there before Vue's next batched
  // update.
  expect(marked()).toEqual(['false', 'true'])
  await vi.waitFor(() => expect(choose).toHaveBeenCalledWith(1))
  await vi.waitFor(() => expect(marked()).toEqual(['true', 'false']))
})

test('a tap leads to a page far away', async () => {
  const state = reactive({ index: 0 })
  const { container } = await render(() =>
    h('div', { style: 'width: 300px; height: 50px' }, [
      h(
        TabView as Component,
        {
          count: 6,
          modelValue: state.index,
          'onUpdate:modelValue': (index: number) => (state.index = index),
        },
        { default: ({ index }: { index: number }) => `Page ${index}` },
      ),
    ]),
  )
  const view = container.querySelector('.tab-view')!
  // Each page is 300 wide, so the position divided by 300 is the index. Halfway between pages it
  // is a fraction, which finds no child, and the check is repeated.
  const shown = () => view.children[view.scrollLeft / 300]?.textContent
  // Both jumps pass over other pages. The index is compared too, since a page passed on the way
  // must not end up selected.
  for (const index of [5, 1]) {
    state.index = index
    await vi.waitFor(() => expect([shown(), state.index]).toEqual([`Page ${index}`, index]))
  }
})

test('only the selected page is drawn while the view slides in; the others follow', async () => {
  // Stands in for the layer that the navigator provides; settled stays false for as long as the
  // view slides in.
  const layer = reactive({ settled: false })
  const { container } = await render(
    () =>
      h(
        TabView as Component,
        { count: 3, modelValue: 1 },
        { default: ({ index }: { index: number }) => index },
      ),
    { global: { provide: { [layerKey as symbol]: layer } } },
  )
  const drawn = () => [...container.querySelector('.tab-view')!.children].map((page) => page.textContent)
  // The elements of all three pages exist from the start, and only their content is missing, so
  // the selected page already has its place.
  expect(drawn()).toEqual(['', '1', ''])
  layer.settled = true
  await vi.waitFor(() => expect(drawn()).toEqual(['0', '1', '2']))
})
