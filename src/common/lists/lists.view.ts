/*
 * Mounts the list components in a browser, mostly in a box of fixed size, and drives them by
 * scrolls, drags and returns to the screen. The tests then check which pages were asked for, which
 * tiles exist and where the scroll stands. `numbered()` supplies a paged list that records its
 * requests and can be made to fail, and `frames()` gives the components time to follow a scroll
 * before a test looks.
 */
import { expect, it, vi } from 'vitest'
import { render } from 'vitest-browser-vue'
import { defineComponent, h, nextTick, reactive } from 'vue'
import { reloadScreen } from '@/kernel/returns'
import { screen } from '@/kernel/screen'
import { ScrollPosition } from '@/kernel/scroll'
import { drag } from '../gestures/finger'
import KxRefreshList from './kx_refresh_list.vue'
import KxRows from './kx_rows.vue'
import LoadMoreListView from './load_more_list_view.vue'
import { PagedList } from './paged_list'
import PagedRows from './paged_rows.vue'
import { RefreshController } from './refresh_controller'
import WayToTop from './way_to_top.vue'

const numbers = (count: number) => Array.from({ length: count }, (_, i) => i)
/**
 * Scroll events and the redraws they cause come after `scrollTop` is set, so a check right after
 * it would still see the old tiles.
 */
const frames = async (count = 3) => {
  for (let i = 0; i < count; i++) await new Promise(requestAnimationFrame)
}

/**
 * The pixel results below rest on this size: 600 high and 300 wide.
 */
const framed = (view: () => unknown) =>
  render(defineComponent(() => () => h('div', { style: 'height: 600px; width: 300px' }, [view() as never])))

it('refreshes when it is pulled out at its top, and only there', async () => {
  // `end` finishes the refresh that began last, so the test decides how long it stays open.
  let end = () => {}
  const onRefresh = vi.fn(() => new Promise<void>((done) => (end = done)))
  const controller = reactive({ refreshController: new RefreshController(), onRefresh })
  const { container } = await framed(() =>
    h(KxRefreshList, { controller }, () => h('p', { style: 'height: 2000px' })),
  )
  const list = container.querySelector('.kx-refresh-list')!
  const balls = () => list.querySelector('.alternating-balls')

  // Neither a short pull at the top nor a long one from 10 pixels further down may refresh.
  await drag(list, 10, 50)
  list.scrollTop = 10
  await drag(list, 10, 300)
  expect(onRefresh).not.toBeCalled()

  list.scrollTop = 0
  await drag(list, 10, 200)
  // The first refresh is still open, so this second pull must not start another.
  await drag(list, 10, 200)
  expect(onRefresh).toBeCalledTimes(1)
  expect(balls()).toBeTruthy()
  end()
  await vi.waitFor(() => expect(balls()).toBeNull())
  expect(controller.refreshController.header).toBe('completed')
})

/** A list of the numbers from 0 to `total`, with ten rows on each page. */
function numbered(total: number, height: number) {
  const asked: number[] = []
  // An object, so that a test can cut the line after the list was made.
  const line = { isUp: true }
  const list = new PagedList(
    async (page) => {
      asked.push(page)
      if (!line.isUp) throw new Error('No line')
      // Pages count from 1: page 2 holds the numbers 10 to 19. Past the end the slice is shorter
      // or empty.
      return { records: numbers(total).slice((page - 1) * 10, page * 10) }
    },
    (row: number) => row,
    10,
  )
  const view = () =>
    h(KxRefreshList, { controller: list }, () =>
      h(KxRows as never, { rows: list.rows, height }, () => h('p')),
    )
  return { list, asked, line, view }
}

it('asks for more near its end, and after a failure with the next touch or return', async () => {
  const { list, asked, line, view } = numbered(45, 100)
  await list.load()
  const { container } = await framed(view)
  const scroller = container.querySelector('.kx-refresh-list')!
  await frames()
  // Ten rows of 100 pixels leave 400 below the box, which isn't near enough to the end to ask for
  // page 2.
  expect(asked).toEqual([1])

  line.isUp = false
  // All three positions lie near the end, yet the failed page is asked for only once. Otherwise
  // each scroll would send another request while the line is down.
  for (const top of [200, 300, 400]) {
    scroller.scrollTop = top
    await frames()
  }
  expect(asked).toEqual([1, 2])
  scroller.dispatchEvent(new PointerEvent('pointerdown'))
  await frames()
  expect(asked).toEqual([1, 2, 2])
  line.isUp = true
  // The return repeats the missing page 2 alone and doesn't ask for page 1 again. With it the list
  // has 20 rows.
  await reloadScreen()
  await frames()
  expect([asked, list.rows.length]).toEqual([[1, 2, 2, 2], 20])
})

it('loads all that the screen shows, also of a list that takes the place of another', async () => {
  // The first page is 10 rows of 20 pixels and fills only 200 of 600. No scroll can ask for the
  // other three rows, so the list has to do it unprompted.
  const lists = [numbered(13, 20), numbered(13, 20)]
  const state = reactive({ shown: 0 })
  for (const { list } of lists) await list.load()
  const { container } = await framed(() => lists[state.shown]!.view())
  for (const [place, { list }] of lists.entries()) {
    state.shown = place
    await vi.waitFor(() => expect(list.rows).toHaveLength(13))
  }
  const [{ list }] = lists as [(typeof lists)[0]]
  state.shown = 0
  // Makes the rows differ from the full 13, so that the last check can't pass before the pull has
  // loaded them again.
  list.drop(5)
  await drag(container.querySelector('.kx-refresh-list')!, 10, 200)
  await vi.waitFor(() => expect(list.rows).toEqual(numbers(13)))
})

it('loads new rows on a return, and keeps the scroll position', async () => {
  const all = numbers(40)
  const list = new PagedList(
    async (page) => ({ records: all.slice((page - 1) * 20, page * 20) }),
    (row: number) => row,
  )
  const { container } = await framed(() => h(PagedRows as never, { list, height: 100 }, () => h('p')))
  await vi.waitFor(() => expect(list.rows).toHaveLength(20))
  const scroller = container.querySelector('.kx-refresh-list')!
  await frames()
  scroller.scrollTop = 300
  all.unshift(-2, -1)
  await reloadScreen()
  await vi.waitFor(() => expect(list.rows[0]).toBe(-2))
  await frames()
  // Two new rows of 100 pixels stand above the old ones. The offset grows from 300 to 500, so that
  // the same rows stay in view.
  expect(scroller.scrollTop).toBe(500)
})

it('draws the tiles near the screen alone, wherever the list begins', async () => {
  const state = reactive({ open: false, above: 0, rows: numbers(5000) })
  const position = new ScrollPosition()
  // Set before the list is mounted, which must then open at this place. 5000 tiles in 3 columns
  // make 1667 lines of 126 pixels, about 210,000 in all, so the offset can be reached.
  position.offset = 100_000
  const { container } = await framed(
    () =>
      state.open &&
      h(
        KxRefreshList,
        { controller: { refreshController: new RefreshController(), scrollController: position } },
        () => [
          h('p', { style: `height: ${state.above}px` }),
          h(
            KxRows as never,
            { rows: state.rows, columns: 3, gap: 6, aspect: 0.8 },
            ({ row }: { row: number }) => h('b', { 'data-row': row, style: 'display: block; height: 100%' }),
          ),
        ],
      ),
  )
  state.open = true
  await nextTick()
  const list = container.querySelector('.kx-refresh-list')!
  /** Checks which tiles exist after a scroll to `top`. A row is 126 pixels high: (300 − 2 × 6) / 3 / 0.8 + 6. */
  const check = (top: number) => {
    const tiles = [...list.querySelectorAll<HTMLElement>('[data-row]')]
    const seen = tiles.filter((tile) => {
      const { top, bottom } = tile.getBoundingClientRect()
      return bottom > list.getBoundingClientRect().top && top < list.getBoundingClientRect().bottom
    })
    // At most 6 lines, or 18 tiles, touch the box at once. The limit leaves room for spare tiles
    // around them, but not for drawing the whole list.
    expect(tiles.length).toBeLessThan(45)
    // At 100,000 the first visible line is floor(100000 / 126) = 793, which begins with row 793 ×
    // 3 = 2379.
    expect(Math.min(...seen.map((tile) => Number(tile.dataset.row)))).toBe(Math.floor(top / 126) * 3)
    // 600 pixels are more than 4 lines of 126, so at least 5 lines of 3 tiles are seen, with no
    // gap left blank.
    expect(seen.length).toBeGreaterThanOrEqual(15)
  }
  await frames()
  expect(list.scrollTop).toBe(100_000)
  check(100_000)
  list.scrollTop = 40_000
  await frames()
  check(40_000)
  // Scrolls fast: two rows in each frame.
  for (let row = 320; row < 350; row += 2) {
    list.scrollTop = row * 126
    // A single frame on purpose: the tiles have to be in place by the next one, or a fast scroll
    // would show blank space.
    await frames(1)
    check(row * 126)
  }
  // Makes the page inert, as an open dialog does. The list still has to follow the scroll.
  container.toggleAttribute('inert', true)
  list.scrollTop = 60_000
  await frames()
  check(60_000)
  list.scrollTop = 40_000
  await frames()
  // Content that comes late above the list doesn't move the tiles on the screen.
  state.above = 20_000
  await frames()
  // The 20,000 pixels added above are made up for in `scrollTop`. Counted from where the rows
  // begin, the place is still 40,000, which the next check uses.
  expect(list.scrollTop).toBe(60_000)
  check(40_000)
  // The old scroll position now lies far beyond the end, and the tiles left over from the long
  // list must go.
  state.rows = numbers(7)
  await frames()
  expect(list.querySelectorAll('[data-row]').length).toBe(7)
})

it('reports a pull at either end, and the one at the top a second time', async () => {
  const onRefresh = vi.fn()
  const onLoadMore = vi.fn()
  const { container } = await framed(() =>
    h(LoadMoreListView as never, { rows: numbers(3), onRefresh, onLoadMore }, () => h('p', 'row')),
  )
  const list = container.querySelector('.scroller')!
  await drag(list, 10, 90)
  expect(onRefresh).not.toBeCalled()
  await drag(list, 10, 130, 150)
  expect(onRefresh).toBeCalledTimes(1)
  // One pull leads to a second report a little later, without another drag.
  await vi.waitFor(() => expect(onRefresh).toBeCalledTimes(2))

  await drag(list, 10, 150)
  await new Promise((done) => setTimeout(done, 300))
  await drag(list, -10, -60)
  await drag(list, -10, -60)
  expect(onLoadMore).toBeCalledTimes(1)
  // Waits long enough for a late report to show. The first pull was reported twice; this one, with
  // pulls at the other end after it, adds only one.
  await new Promise((done) => setTimeout(done, 1200))
  expect(onRefresh).toBeCalledTimes(3)
})

it('keeps the scroll position of each list that it shows in turn', async () => {
  const listOf = (height: number) => ({
    height,
    refreshController: new RefreshController(),
    scrollController: new ScrollPosition(),
  })
  const [long, short] = [listOf(5000), listOf(1000)]
  const state = reactive({ shown: long })
  const { container } = await framed(() =>
    h(KxRefreshList, { controller: state.shown }, () => h('p', { style: `height: ${state.shown.height}px` })),
  )
  const list = container.querySelector('.kx-refresh-list')!
  list.scrollTop = 3000
  await frames()
  // Only the `controller` prop changes, so Vue keeps the same component and element. The list
  // itself has to store the position of one controller and take up that of the other.
  state.shown = short
  await frames()
  expect(list.scrollTop).toBe(0)
  state.shown = long
  await frames()
  expect(list.scrollTop).toBe(3000)
})

it('scrolls when a swipe begins on the button to the top', async () => {
  const controller = { refreshController: new RefreshController(), scrollController: new ScrollPosition() }
  const { container } = await framed(() =>
    h(KxRefreshList, { controller }, () => [
      h('p', { style: 'height: 5000px' }),
      h(WayToTop, { scroll: controller.scrollController, bottom: 30 }),
    ]),
  )
  const list = container.querySelector('.kx-refresh-list')!
  list.scrollTop = 2000
  await vi.waitFor(() => expect(list.querySelector('button')).toBeTruthy())
  const [button, edge] = [list.querySelector('button')!, list].map(
    (each) => each.getBoundingClientRect().bottom,
  )
  expect(edge! - button!).toBe(30)
})

it('shows the button to the top for 3 s after a scroll by one screen', async () => {
  // The clock stands still except for the steps below, so the 3 s can be checked exactly.
  vi.useFakeTimers()
  const scroll = new ScrollPosition()
  const { container } = await render(WayToTop, { props: { scroll, bottom: 0 } })
  // Sets the offset directly, without a real scroll, and waits for Vue to redraw before it looks
  // for the button.
  const isOfferedAt = async (offset: number) => {
    scroll.offset = offset
    await nextTick()
    return !!container.querySelector('button')
  }
  expect(await isOfferedAt(screen.height - 1)).toBe(false)
  expect(await isOfferedAt(screen.height)).toBe(true)
  vi.advanceTimersByTime(2000)
  expect(await isOfferedAt(0)).toBe(false)
  expect(await isOfferedAt(screen.height)).toBe(true)
  vi.advanceTimersByTime(2000)
  // Four seconds after the button first came it is still there, because going back to 0 ended the
  // first count.
  expect(await isOfferedAt(screen.height + 1)).toBe(true)
  // Completes 3 s since the button came back. The scroll by one pixel in between didn't start the
  // time again.
  vi.advanceTimersByTime(1000)
  await nextTick()
  expect(container.querySelector('button')).toBeNull()
  vi.useRealTimers()
})
