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

/** Loads the games of a tab, a tag or a provider. */
export interface GameSource {
  slug: string
  /** The lists of games are stored under this name for the next visit. Without a name, they aren't stored. */
  question?: string
  games(page: number, merchantIds: string[], videoGameCode: string): Promise<GameListBean>
  search(page: number, merchantIds: string[], words: string): Promise<GameListBean>
  providers(): Promise<HomeMerchantsBean[]>
}

/**
 * The games of a tab, a tag or a provider. The player can search them, or filter them by provider or kind of table.
 */
export abstract class GameChoice extends Controller {
  readonly homeRepository = new HomeRepository()
  /** The list of games that is shown; `null` if there is none. */
  grid: Games | null = null
  /** All lists of games that were shown, so that they can be shown again at once. Search results aren't kept. */
  readonly gameListCache = new Map<string, Games>()

  readonly filter = new GameFilter()
  readonly searchController = new TextField('', searchFilter)

  private _stopSearch = () => {}
  /** The results of the newest search. */
  private _found: Games | null = null
  private readonly _newestProviders = latest()
  private _lacksProviders = false

  abstract readonly source: GameSource
  /**
   * Whether the games are tables with live dealers. Tables open and close, so a list is reloaded whenever it is
   * shown.
   */
  abstract readonly isLiveCasino: boolean

  override onInit() {
    this.watch(
      () => this.words,
      () => this.goSearchData(),
    )
    // If the game providers failed to load, loads them again as soon as the games have loaded.
    this.watch(
      () => this.grid?.viewState === ViewState.idle,
      (hasGames) => hasGames && this._lacksProviders && this.getMerchantCountList().catch(reportError),
    )
  }

  override onReturn() {
    if (this.isLiveCasino) this.refresh({ keepRest: true }).catch(reportError)
    else if (this._lacksProviders) this.getMerchantCountList().catch(reportError)
  }

  get gameList() {
    return this.grid?.rows ?? []
  }
  /** The most recently loaded page of the shown list, as the server sent it. */
  get gameListBean() {
    return this.grid?.answer ?? new GameListBean()
  }
  /** The unfiltered list of games; `undefined` if it hasn't been shown yet. */
  get whole() {
    return this.gameListCache.get(this.source.slug)
  }

  protected show(grid: Games | null) {
    this._stopSearch()
    this.grid = grid
  }

  /**
   * Shows the games of the ticked providers, or of all if none is ticked. Lists that were shown before are reused.
   */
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

  /** Reloads the shown list, and the providers for the filter. */
  async refresh({ keepRest }: { keepRest: boolean }) {
    this.getMerchantCountList().catch(reportError)
    await this.grid?.load({ keepRest })
  }

  /** Loads the providers of the games, for the filter. */
  async getMerchantCountList() {
    const { source } = this
    this._lacksProviders = false
    try {
      // Retries a failed request, because without the providers, the filter is empty.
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

  /** Runs when the search text changes. The search starts after a second without typing. */
  goSearchData() {
    this._stopSearch()
    if (!this.isSearching) return this.showChosenGames()
    if (this.grid && this.grid === this._found) this._hideFound()
    this._stopSearch = this.after(1000, () => this.showChosenGames())
  }

  /** Hides the old search results: shows a list that keeps loading until the new search starts. */
  private _hideFound() {
    this._found = gamesOf(() => new Promise(() => {}))
    void this._found.load()
    this.show(this._found)
  }

  /** Shows the games that match the search text and the ticked providers. */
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
