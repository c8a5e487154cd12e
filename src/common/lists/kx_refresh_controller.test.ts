/*
 * Steps a paged list through loads whose answers the test holds back, then compares view state,
 * header, footer and rows. `List` records its requests in `asked`, and `settle()` answers or fails
 * the newest one and waits until the list has dealt with it. So a test can leave requests open and
 * answer them out of order.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { ViewState } from '../status/view_state'
import { KxRefreshController } from './kx_refresh_controller'

const rowsOf = (page: number, count = 20) => Array.from({ length: count }, (_, i) => `${page}.${i}`)

/** Each request waits until the test answers it. */
class List extends KxRefreshController<string> {
  asked: { page: number; answer: (rows: string[]) => void; fail: () => void }[] = []
  loadData = () =>
    new Promise<string[]>((answer, fail) => {
      // The page is copied now, because the list sets `page` back after a failure.
      this.asked.push({ page: this.page, answer, fail: () => fail(new Error('no answer')) })
    })
  onLoadMore = () => this.loadNextPage(this.loadData)

  get seen() {
    const { header, footer } = this.refreshController
    return [ViewState[this.viewState], header, footer, this.dataList.length]
  }
}

async function settle(work: Promise<unknown>, list: List, reply: string[] | null) {
  // The request is already there: refreshing and loading more both call `loadData` before they
  // first wait.
  const request = list.asked.at(-1)!
  if (reply) request.answer(reply)
  else request.fail()
  await work
}

beforeEach(() => void vi.spyOn(console, 'warn').mockReturnValue())

// A failed first load leaves the header at rest, since `init` skips `refreshFailed()`. 19 rows end
// the list, as a full page has 20.
it.each<[string, string[] | null, unknown[]]>([
  ['a full page', rowsOf(1), ['idle', 'completed', 'more', 20]],
  ['a page that is not full', rowsOf(1, 19), ['idle', 'completed', 'end', 19]],
  ['no rows', [], ['empty', 'completed', 'more', 0]],
  ['a failure', null, ['error', 'rest', 'more', 0]],
])('first load: %s', async (_, reply, seen) => {
  const list = new List()
  void list.onInit()
  await settle(list.onReady(), list, reply)
  expect(list.seen).toEqual(seen)
})

it('keeps its rows and its place when a pull brings nothing or fails', async () => {
  const list = new List()
  await settle(list.onRefresh({ init: true }), list, rowsOf(1))
  await settle(list.onLoadMore(), list, rowsOf(2))
  await settle(list.onRefresh(), list, null)
  expect(list.seen).toEqual(['idle', 'failed', 'more', 40])
  await settle(list.onLoadMore(), list, rowsOf(3, 5))
  // The failed pull asked for page 1, but two pages are still held, so page 3 comes next.
  expect(list.asked.map(({ page }) => page)).toEqual([1, 2, 1, 3])
  expect(list.seen).toEqual(['idle', 'failed', 'end', 45])
  await settle(list.onRefresh(), list, [])
  expect(list.seen).toEqual(['idle', 'completed', 'more', 45])
})

it('asks for the same page again after it failed', async () => {
  const list = new List()
  await settle(list.onRefresh({ init: true }), list, rowsOf(1))
  await settle(list.onLoadMore(), list, null)
  expect(list.seen).toEqual(['idle', 'completed', 'failed', 20])
  await settle(list.onLoadMore(), list, rowsOf(2))
  expect(list.asked.map(({ page }) => page)).toEqual([1, 2, 2])
})

it('never mixes the answers of two lists', async () => {
  const list = new List()
  const old = list.onRefresh()
  const newer = list.onRefresh()
  await settle(newer, list, ['new'])
  list.asked[0]!.answer(['old'])
  await old
  expect(list.dataList).toEqual(['new'])

  const more = list.onLoadMore()
  await settle(list.onRefresh(), list, ['newest'])
  // The refresh asked last, so the request before it is the one for more rows. They belong to the
  // replaced list and must be dropped.
  list.asked.at(-2)!.answer(['late'])
  await more
  expect(list.dataList).toEqual(['newest'])
})

it('leaves the error view when a retry succeeds, and comes back to it when it fails', async () => {
  const list = new List()
  await settle(list.onRefresh({ init: true }), list, null)
  const retry = list.onRefresh()
  // Were the state still `error`, `_refreshed()` would return early and the error view would stay.
  expect(list.viewState).toBe(ViewState.busy)
  await settle(retry, list, null)
  expect(list.viewState).toBe(ViewState.error)
  await settle(list.onRefresh(), list, rowsOf(1))
  expect(list.viewState).toBe(ViewState.idle)
})
