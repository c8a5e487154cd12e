/*
 * Fetches game lists, favourite ids and search data, and turns the answers into records. The three
 * game lists share one private method and differ in path, query and, for popular games, a cut at
 * the start.
 */
import { readJson } from '@/kernel/json'
import { type Id, id, list, text } from '@/kernel/record'
import { callApi, rowsOf } from '@/network/call_api'
import { HomeGameBean } from './home_game_bean'
import { GameSearchDataBean, SearchHotwordBean } from './search_bean'

/** How many games are left out at the start of each page of popular games. */
const POPULAR_SHOWN_ELSEWHERE = 4

/** The server calls for favourite, recent and popular games, and for the game search. */
export class FavouriteRepository {
  async favouriteGameIdsList(): Promise<Id[]> {
    return list(id)(await callApi('/api/web/player/getGameIds', { data: {} }), 'data') ?? []
  }

  getFavouriteGameList = (page: number) => this._fetchGames('/api/web/player/findCollect', pageQuery(page))
  getRecentGameList = (page: number) => this._fetchGames('/api/web/player/findRecent', pageQuery(page))

  async getPolularGameList(body: Record<string, unknown>) {
    // The cut applies to every page, not just the first: 20 records give 16 games, and four or
    // fewer give an empty list.
    return (await this._fetchGames('/api/web/game/gameHotPage', body)).slice(POPULAR_SHOWN_ELSEWHERE)
  }
  searchPolularGameList = (body: Record<string, unknown>) => this.getPolularGameList(body)

  async getGameSearchData(searchTerms: string) {
    return GameSearchDataBean.fromJson(
      await callApi('/api/web/game/getGameSearchData', { data: { searchTerms } }),
    )
  }

  async getConfigSearchHotWords() {
    const { content } = await callApi('/api/web/searchHotWords/getConfigSearchHotWords', { data: {} })
    // `content` is a list of texts, of which only the first is used. That text is itself JSON: an
    // array whose first element holds the hot words. An empty list gives an empty bean.
    const [words] = list(text)(content, 'content')!
    return words === undefined
      ? new SearchHotwordBean()
      : SearchHotwordBean.fromJson((readJson(words) as unknown[])[0])
  }

  private async _fetchGames(path: string, data: Record<string, unknown>) {
    return rowsOf(HomeGameBean, (await callApi(path, { data })).records)
  }
}

/**
 * The methods above can use this constant although it is declared after the class, because they
 * read it only when called.
 */
const pageQuery = (page: number) => ({ current: page, size: 21, tagType: '1' })
