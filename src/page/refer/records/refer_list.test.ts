/*
 * Checks that each search gets its own `PagedList`, using answers that are held back and released
 * by hand.
 */
import { expect, test } from 'vitest'
import { ReferList } from './refer_list'

test('an answer fills its own list, and further pages use the same search', async () => {
  const answers: (() => void)[] = []
  const members = new ReferList(
    (page, _times, uid) =>
      new Promise<{ records: string[] }>((done) =>
        answers.push(() => done({ records: Array.from({ length: 20 }, (_, i) => `${uid}:${page}.${i}`) })),
      ),
  )
  const everybody = members.list.load()
  members.uidController.text = '5'
  members.search()
  const found = members.list.load()
  // Reversed, so that the older, unfiltered list is answered last.
  for (const answer of answers.reverse()) answer()
  await Promise.all([everybody, found])
  expect(members.list.rows[0]).toBe('5:1.0')

  // Typed without a search, so page 2 must still ask for "5".
  members.uidController.text = '56'
  const more = members.list.loadMore()
  answers.at(-1)!()
  await more
  expect(members.list.rows[20]).toBe('5:2.0')
})
