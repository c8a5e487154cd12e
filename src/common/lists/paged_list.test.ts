import { expect, test } from 'vitest'
import { PagedList } from './paged_list'

const rows = (from: number, count = 20) => Array.from({ length: count }, (_, i) => ({ id: from + i }))

test('what has moved to the next page meanwhile shows once, and does not end the list', async () => {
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

  pages[0] = rows(0)
  await list.load({ keepRest: true })
  expect(list.rows).toEqual(rows(0, 43))
})
