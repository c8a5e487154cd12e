/*
 * Runs `GifSearch` against a mocked repository through three states: popular GIFs, a failed
 * search, and a successful retry. The tests use real timers, so `waitFor` must outlast the 400 ms
 * that a search waits after typing.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { GifBean, GifRepository } from '@/api/chat/gif_repository'
import { ViewState } from '@/common/status/view_state'
import { locator } from '@/kernel/locator'
import { GifSearch } from './gif_search'

afterEach(() => locator.clear())

test('a failed search shows no older results, and can be retried', async () => {
  vi.spyOn(console, 'error').mockReturnValue()
  const find = vi.spyOn(GifRepository, 'search').mockResolvedValue([new GifBean({ id: 'popular' })])
  const search = locator.put('GifSearch', () => new GifSearch())
  const shown = () => [search.gifs.viewState, ...search.gifs.rows.map(({ id }) => id)]
  await vi.waitFor(() => expect(shown()).toEqual([ViewState.idle, 'popular']))
  find.mockRejectedValueOnce(new Error('No line'))
  search.words.text = 'cat '
  await vi.waitFor(() => expect(shown()).toEqual([ViewState.error]))
  find.mockResolvedValue([new GifBean({ id: 'cat' })])
  search.load()
  await vi.waitFor(() => expect(shown()).toEqual([ViewState.idle, 'cat']))
  // The space after "cat" was trimmed, and the retry asked for the first page again: (1 - 1) * 24
  // = 0.
  expect(find).toHaveBeenLastCalledWith('cat', 0)
})
