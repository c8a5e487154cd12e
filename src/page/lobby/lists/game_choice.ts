import { HomeRepository } from '@/api/home/home_repository'
import { GameListBean, type HomeGameBean, type HomeMerchantsBean } from '@/api/lobby/home_game_bean'
import { wordsIn } from '@/common/inputs/form_filters'
import { PagedList } from '@/common/lists/paged_list'
import { ViewState } from '@/common/status/view_state'
import { Controller } from '@/kernel/controller'
import { reportError } from '@/kernel/logger'
import { latest } from '@/kernel/requests'
import { TextField } from '@/kernel/text_field'
import { withRetries } from '@/network/with_retries'
import { GameFilter } from '../providers/game_filter'
import { isSearch, searchFilter } from '../providers/search_words'

type Games = PagedList<HomeGameBean, GameListBean>
const gamesOf = (ask: (page: number) => Promise<GameListBean>): Games =>
  new PagedList(ask, ({ baseId }) => baseId)

/** Where the games of one tab, tag or provider come from. */
export interface GameSource {
  slug: string
  /** Names the games for the next visit, where each has lists of its own. */
  question?: string
  games(page: number, merchantIds: string[], videoGameCode: string): Promise<GameListBean>
  search(page: number, merchantIds: string[], words: string): Promise<GameListBean>
  providers(): Promise<HomeMerchantsBean[]>
}

/** The games of a source, and what ticked providers, a kind of live table or words leave of them. */
export abstract class GameChoice extends Controller {
  readonly homeRepository = new HomeRepository()
  /** What shows now; `null` when no source is chosen. */
  grid: Games | null = null
  /** Everything that was shown but for searches, as far as it was scrolled. */
  readonly gameListCache = new Map<string, Games>()

  readonly filter = new GameFilter()
  readonly searchController = new TextField('', searchFilter)

  private _stopSearch = () => {}
  /** What the last search has found. */
  private _found: Games | null = null
  private readonly _newestProviders = latest()
  private _lacksProviders = false

  abstract readonly source: GameSource
  /** Tables open and close: their lists are looked at anew whenever they show. */
  abstract readonly isLiveCasino: boolean

  override onInit() {
    this.watch(
      () => this.words,
      () => this.goSearchData(),
    )
    // They failed with the games, and come with them.
    this.watch(
      () => this.grid?.viewState === ViewState.idle,
      (hasGames) => hasGames && this._lacksProviders && this.getMerchantCountList().catch(reportError),
    )
  }

  override onReturn() {
    if (this.isLiveCasino) this.refresh({ keepRest: true }).catch(reportError)
    else if (this._lacksProviders) this.getMerchantCountList().catch(reportError)
  }

  // The games

  get gameList() {
    return this.grid?.rows ?? []
  }
  /** The newest page of what shows, as it came. */
  get gameListBean() {
    return this.grid?.answer ?? new GameListBean()
  }
  /** All games of the source, whatever a filter shows of them. */
  get whole() {
    return this.gameListCache.get(this.source.slug)
  }

  protected show(grid: Games | null) {
    this._stopSearch()
    this.grid = grid
  }

  /** Shows the games of the ticked providers, or all of them; at once when they were seen before. */
  async getGameList() {
    const { source } = this
    const { selectedMerchantIds, videoGameCode } = this.filter
    const key = [source.slug, videoGameCode, ...selectedMerchantIds].filter(Boolean).join()
    let grid = this.gameListCache.get(key)
    if (!grid) {
      grid = gamesOf((page) => source.games(page, selectedMerchantIds, videoGameCode))
      if (source.question) grid.keptAs(`${source.question} ${key}`)
      this.gameListCache.set(key, grid)
    }
    this.show(grid)
    if (!grid.isLoading && (!grid.pages || this.isLiveCasino)) await grid.load({ keepRest: true })
  }

  /** Loads what shows anew, with what its filter offers. */
  async refresh({ keepRest }: { keepRest: boolean }) {
    this.getMerchantCountList().catch(reportError)
    await this.grid?.load({ keepRest })
  }

  // The filter and the search

  /** Which providers the source offers. */
  async getMerchantCountList() {
    const { source } = this
    this._lacksProviders = false
    try {
      // Without them there is no filter.
      const providers = withRetries(() => source.providers())
      await this._newestProviders(providers, (providers) => this.filter.offer(providers))
    } catch (error) {
      this._lacksProviders = true
      throw error
    }
  }

  get searchHasText() {
    return this.searchController.text !== ''
  }
  get words() {
    return wordsIn(this.searchController.text)
  }
  get isSearching() {
    return isSearch(this.words)
  }

  /** Follows the search field. Words search once the player has paused for a second. */
  goSearchData() {
    this._stopSearch()
    if (!this.isSearching) return this.showChosenGames()
    if (this.grid && this.grid === this._found) this._hideFound()
    this._stopSearch = this.after(1000, () => this.showChosenGames())
  }

  /** Nothing that was found for other words stands under the new ones: the list waits with the player. */
  private _hideFound() {
    this._found = gamesOf(() => new Promise(() => {}))
    void this._found.load()
    this.show(this._found)
  }

  /** Shows what the search and the ticked providers leave of the games. */
  showChosenGames() {
    const { isSearching } = this
    this.filter.apply({ isSearching })
    const games = isSearching ? this._searchGames() : this.getGameList()
    games.catch(reportError)
  }

  private async _searchGames() {
    const { source, words } = this
    const { selectedMerchantIds } = this.filter
    const grid = gamesOf((page) => source.search(page, selectedMerchantIds, words))
    this._found = grid
    this.show(grid)
    await grid.load()
  }

  clearTextField() {
    this._stopSearch()
    this.searchController.clear()
    this.searchController.blur()
  }
}
