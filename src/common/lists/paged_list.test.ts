/*
 * Runs the paged list against fake servers, which are functions that answer a page number with
 * records. The tests load, reload and remove rows, then compare what is shown with what the server
 * holds. Some replace the server's rows between two calls, which shifts rows from one page to
 * another.
 */
import { expect, test } from 'vitest'
import { ViewState } from '../status/view_state'
import { PagedList } from './paged_list'

const rows = (from: number, count = 20) => Array.from({ length: count }, (_, i) => ({ id: from + i }))

test('a row that has moved to the next page shows once, and does not end the list', async () => {
  // Ids 18 to 20 come twice, so the second page adds only 17 rows. The footer still goes by the 20
  // records sent, and the list stays open.
  const pages = [rows(1), rows(18), rows(38, 5)]
  const list = new PagedList(
    async (page) => ({ records: pages[page - 1]! }),
    ({ id }: { id: number }) => id,
  )
  await list.load()
  await list.loadMore()
  expect(list.rows).toEqual(rows(1, 37))
  expect(list.refreshController.footer).toBe('more')
  await list.loadMore()
  expect(list.rows).toEqual(rows(1, 42))
  expect(list.refreshController.footer).toBe('end')
})

test('a reload keeps all rows that were shown, except deleted ones', async () => {
  let all = rows(1, 100)
  const list = new PagedList(
    async (page) => ({ records: all.slice((page - 1) * 20, page * 20), pages: Math.ceil(all.length / 20) }),
    ({ id }: { id: number }) => id,
  )
  await list.load()
  await list.loadMore()
  // One row is added at the top and two are gone. The two reloaded pages now end with 41, which
  // wasn't shown before, so no old rows are appended.
  all = [{ id: 0 }, ...all.filter(({ id }) => id !== 30 && id !== 31)]
  await list.load({ keepRest: true })
  expect(list.rows).toEqual(all.slice(0, 40))
  // Now the two pages end with 40. Row 41 was shown after it and is kept as a 41st row.
  all = [{ id: -1 }, ...all]
  await list.load({ keepRest: true })
  expect(list.rows).toEqual(all.slice(0, 41))
  await list.loadMore()
  expect(list.rows).toEqual(all.slice(0, 60))
})

test.each([
  ['that the server names', 20, 2, ['end']],
  ['that is full', 20, 3, ['more', 'end']],
  ['that is short', 12, undefined, ['end']],
  ['that comes again and again', 20, undefined, ['more', 'end']],
])('ends with the last page, one %s', async (_, count, pages, ends) => {
  const list = new PagedList(
    async (page) => ({ records: rows(page > 1 ? 21 : 1, page > 1 ? count : 20), pages }),
    ({ id }: { id: number }) => id,
  )
  await list.load()
  for (const end of ends) {
    await list.loadMore()
    expect(list.refreshController.footer).toBe(end)
  }
})

// With pages of 21, one removal leaves 20 rows. Dividing by 21 gives 0 full pages, so page 1 is
// asked for again; dividing by the default of 20 would go on to page 2 and skip row 22.
test.each([20, 21])('removed rows leave no gap, with pages of %i', async (size) => {
  let all = rows(1, 45)
  const list = new PagedList(
    async (page) => ({ records: all.slice((page - 1) * size, page * size) }),
    ({ id }: { id: number }) => id,
  )
  const take = async (id: number) => {
    all = all.filter((row) => row.id !== id)
    await list.drop({ id })
  }
  await list.load()
  await take(3)
  await list.loadMore()
  await list.loadMore()
  await list.loadMore()
  expect(list.rows).toEqual(all)

  for (const { id } of [...all]) await take(id)
  expect(ViewState[list.viewState]).toBe('empty')
})

test('an answer to an older request does not bring a removed row back', async () => {
  let all = rows(1, 45)
  const list = new PagedList(
    async (page) => {
      // Cut before the wait, so the answer still holds a row that is removed meanwhile.
      const records = all.slice((page - 1) * 20, page * 20)
      await new Promise((done) => setTimeout(done))
      return { records }
    },
    ({ id }: { id: number }) => id,
  )
  await list.load()
  // Row 3 is on screen while its page reloads; row 25 is only in the pending answer.
  for (const [id, ask] of [
    [3, () => list.load({ keepRest: true })] as const,
    [25, list.onLoadMore] as const,
  ]) {
    const asked = ask()
    all = all.filter((row) => row.id !== id)
    await list.drop({ id })
    await asked
    expect(list.rows).toEqual(all.slice(0, list.rows.length))
  }
  // The check above accepts any length, so this one proves that the second page was added.
  expect(list.rows).toHaveLength(40)
})

test('rows without an id are not taken for each other', async () => {
  const records = [{ id: null }, { id: null }, { id: 1 }]
  const list = new PagedList(
    async () => ({ records }),
    ({ id }: { id: number | null }) => id,
  )
  await list.load()
  expect(list.rows).toEqual(records)
  // Without an id, the row object itself is the key, so the other row with null stays.
  await list.drop(list.rows[0]!)
  expect(list.rows).toEqual(records.slice(1))
})

test('a list that is opened again begins with its first page, without removed rows', async () => {
  const all = rows(1, 30)
  const open = () =>
    new PagedList(
      async (page) => ({ records: all.slice((page - 1) * 20, page * 20), pages: 2 }),
      ({ id }: { id: number }) => id,
    ).keptAs('games')
  const list = open()
  await list.load()
  await list.loadMore()
  await list.drop(list.rows[4]!)
  const again = open()
  expect([again.viewState, again.rows]).toEqual([
    ViewState.idle,
    all.slice(0, 21).filter(({ id }) => id !== 5),
  ])
  // This server still has row 5, so the reload brings it back, and 21 stays behind 20.
  await again.load({ keepRest: true })
  await again.loadMore()
  expect(again.rows).toEqual(all)
})
