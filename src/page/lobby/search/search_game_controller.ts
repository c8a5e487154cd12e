import { getFavoutitesGameIds } from '@/api/lobby/favourite_game_ids'
import { FavouriteRepository } from '@/api/lobby/favourite_repository'
import type { HomeGameBean, HomeMerchantsBean } from '@/api/lobby/home_game_bean'
import type { GameSearchDataBean, GameSearchTagBean } from '@/api/lobby/search_bean'
import { wordsIn } from '@/common/inputs/form_filters'
import { ViewState } from '@/common/status/view_state'
import { Controller } from '@/kernel/controller'
import { EventBusUtils } from '@/kernel/event_bus'
import { logger, LogLevel, reportError } from '@/kernel/logger'
import { latest } from '@/kernel/requests'
import { TextField } from '@/kernel/text_field'
import { askBriefly, CONTENT_LIMIT } from '@/network/attempt'
import { withRetries } from '@/network/with_retries'
import { isSearch, searchFilter } from '../providers/search_words'
import { foundGames } from './found_games'
import { SearchHistory } from './search_history'

declare module '@/kernel/locator' {
  interface Controllers {
    SearchGameController: SearchGameController
  }
}

const PAUSE = 1000

/** Searches for games, providers and tags. Before a search, it suggests words and popular games. */
export class SearchGameController extends Controller {
  readonly repository = new FavouriteRepository()
  readonly textController = new TextField('', searchFilter)
  viewState = ViewState.idle
  /** The key of the game tile that shows its buttons, such as "Play"; empty if none does. */
  filterBaseId = ''

  /** The words of the newest search. */
  keyWord = ''
  isSearched = false
  games = foundGames()
  /** How many games match; `games` has only those that have loaded. */
  gameCount = 0
  resultProviders: HomeMerchantsBean[] = []
  resultTags: GameSearchTagBean[] = []

  /** Earlier searches, the newest first. */
  historyList: string[] = []
  hotWords: string[] = []
  /**
   * Whether the suggested words have loaded, failed or taken too long. The popular games wait for this.
   * Otherwise they would move when the words appear above them.
   */
  areWordsSettled = false
  popularGames: HomeGameBean[] = []

  private readonly _newest = latest()
  private _stopSearch = () => {}

  override onInit() {
    this.watch(
      () => this.textController.text,
      (text) => this.onSearchChanged(text),
    )
    EventBusUtils.listen({ login: () => void getFavoutitesGameIds() })
    void getFavoutitesGameIds()
    this._loadOffers()
    return this.loadHistory()
  }

  override onReturn() {
    this._loadOffers()
  }

  get resultGames() {
    return this.games.rows
  }

  get hasResult() {
    return this.resultGames.length + this.resultProviders.length + this.resultTags.length > 0
  }

  /** Runs when the search text changes. The search starts after a second without typing. */
  onSearchChanged(text: string) {
    this._stopSearch()
    const word = wordsIn(text)
    if (this.isSearched && word === wordsIn(this.keyWord)) return
    if (!isSearch(word)) return this.clearSearchDatas()
    if (this.isSearched) {
      // Removes the results for the previous words.
      this.clearSearchDatas()
      this.viewState = ViewState.busy
    }
    this._stopSearch = this.after(PAUSE, () => void this.getGameSearchDataByKeyWord(word))
  }

  /** Searches at once, without waiting until the player stops typing. */
  submit() {
    const word = wordsIn(this.textController.text)
    if (isSearch(word)) void this.getGameSearchDataByKeyWord(word)
  }

  async getGameSearchDataByKeyWord(word: string) {
    this.clearSearchDatas()
    this.keyWord = word
    this.isSearched = true
    this.viewState = ViewState.busy
    // Shows the searched words in the search field. If only blanks differ, the typed text stays, because the player
    // may be about to type another word.
    if (wordsIn(this.textController.text) !== word) this.textController.text = word
    try {
      await this._newest(this.repository.getGameSearchData(word), (answer) => this._found(answer))
    } catch (error) {
      logger.log(LogLevel.w, `The search failed: ${String(error)}`)
      this.viewState = ViewState.error
    }
  }

  retry = () => this.getGameSearchDataByKeyWord(this.keyWord)

  private _found({ game, merchant, tag }: GameSearchDataBean) {
    const [section] = game ?? []
    const games = (section?.gameRecommendationsAlgorithmVO ?? []).filter((game) => game !== null)
    this.gameCount = Math.max(section?.gameCount ?? 0, games.length)
    this.games = foundGames(this.keyWord, games, this.gameCount)
    this.resultProviders = merchant?.[0]?.merchantList ?? []
    this.resultTags = tag?.[0]?.gameSearchTagDataVOS ?? []
    this.viewState = ViewState.idle
    if (this.hasResult) this.addToHistory(this.keyWord).catch(reportError)
  }

  /** Removes all results, and cancels a search that is still running. */
  clearSearchDatas() {
    this._stopSearch()
    this._newest.drop()
    this.filterBaseId = ''
    this.isSearched = false
    this.viewState = ViewState.idle
    this.games = foundGames()
    this.resultProviders = []
    this.resultTags = []
  }

  async loadHistory() {
    this.historyList = (await SearchHistory.getHistory()).reverse()
  }
  async addToHistory(word: string) {
    await SearchHistory.addToHistory(word)
    await this.loadHistory()
  }
  async deleteHistoryItem(word: string) {
    await SearchHistory.deleteSomeoneWord(word)
    await this.loadHistory()
  }
  async clearHistory() {
    await SearchHistory.clearHistory()
    await this.loadHistory()
  }

  /** Loads the suggested words and the popular games, unless they have loaded before. */
  private _loadOffers() {
    if (!this.hotWords.length) {
      const words = withRetries(() => this.getConfigSearchHotWords()).catch(reportError)
      void askBriefly(words, CONTENT_LIMIT).then(() => (this.areWordsSettled = true))
    }
    if (!this.popularGames.length) withRetries(() => this.searchPolularGameList()).catch(reportError)
  }

  async getConfigSearchHotWords() {
    const words = await this.repository.getConfigSearchHotWords()
    this.hotWords = Object.values(words).filter((word) => typeof word === 'string')
  }

  async searchPolularGameList() {
    this.popularGames = await this.repository.searchPolularGameList({ size: 13, tagType: 1 })
  }
}
