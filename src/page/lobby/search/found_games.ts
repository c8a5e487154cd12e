import { assign } from '@/kernel/assign'
import { HomeRepository } from '@/api/home/home_repository'
import type { HomeGameBean } from '@/api/lobby/home_game_bean'
import { PagedList } from '@/common/lists/paged_list'
import { ViewState } from '@/common/status/view_state'

/** How many games the server puts on a page. */
const PAGE = 20

/**
 * The games that match `words`. The first ones were in the answer to the search, the others are loaded page by page.
 */
export function foundGames(words = '', first: HomeGameBean[] = [], total = first.length) {
  const list = new PagedList(
    async (page) => {
      const { records } = await new HomeRepository().getGameSearchData([], '', page, words)
      return { records, pages: Math.ceil(total / PAGE) }
    },
    ({ baseId }: HomeGameBean) => baseId,
  )
  assign(list, {
    rows: first,
    pages: Math.floor(first.length / PAGE),
    viewState: first.length ? ViewState.idle : ViewState.empty,
  })
  if (first.length >= total) list.refreshController.loadNoData()
  return list
}
