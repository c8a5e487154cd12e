import type { HomeGameBean } from '@/api/lobby/home_game_bean'
import { PagedList } from '@/common/lists/paged_list'

/**
 * A paged list for API calls that return only an array of games, without the number of pages. A page with fewer than
 * `fullPage` games is the last one.
 */
export const listOfGames = (ask: (page: number) => Promise<HomeGameBean[]>, fullPage?: number) =>
  new PagedList(
    async (page) => ({ records: await ask(page) }),
    ({ baseId }: HomeGameBean) => baseId,
    fullPage,
  )
