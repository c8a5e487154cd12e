import type { HomeGameBean } from '@/api/lobby/home_game_bean'
import { PagedList } from '@/common/lists/paged_list'

/** For calls that answer with nothing but the games. */
export const listOfGames = (ask: (page: number) => Promise<HomeGameBean[]>, fullPage?: number) =>
  new PagedList(
    async (page) => ({ records: await ask(page) }),
    ({ baseId }: HomeGameBean) => baseId,
    fullPage,
  )
