/*
 * Checks which views `fetchSoon()` loads and in what order. The list of marked views is shared by
 * the three calls, and the first two load nothing.
 */
import { expect, test, vi } from 'vitest'
import { fetchSoon, type LazyView, soon } from './lazy_view'

test('views that most players open are loaded in advance, one by one, but not on a slow connection', async () => {
  vi.stubGlobal('requestIdleCallback', (work: () => void) => work())
  const connection = { saveData: true, effectiveType: '4g' }
  vi.stubGlobal('navigator', { connection })
  const came: string[] = []
  const view = (name: string, brings = () => {}): LazyView =>
    soon(async () => {
      came.push(name)
      brings()
      throw new Error('No line')
    })
  // Marks `deposit` only while `wallet` loads, so it joins the end of the list, after `chat`.
  view('wallet', () => view('deposit'))
  view('chat')
  await fetchSoon()
  Object.assign(connection, { saveData: false, effectiveType: '2g' })
  await fetchSoon()
  expect(came).toEqual([])
  connection.effectiveType = '3g'
  await fetchSoon()
  expect(came).toEqual(['wallet', 'chat', 'deposit'])
})
