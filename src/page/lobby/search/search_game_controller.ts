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
/** How long the popular games wait for the words above them. */
const WORDS = 1000

/** Finds games, providers and tags by a word, and offers some words and games before there is one. */
export class SearchGameController extends Controller {
  readonly repository = new FavouriteRepository()
  readonly textController = new TextField('', searchFilter)
  viewState = ViewState.idle
  /** The tile that stands open. */
  filterBaseId = ''

  /** What was searched last. */
  keyWord = ''
  isSearched = false
  games = foundGames()
  /** Of all that match; `games` holds those that have come. */
  gameCount = 0
  resultProviders: HomeMerchantsBean[] = []
  resultTags: GameSearchTagBean[] = []

  /** The newest first. */
  historyList: string[] = []
  hotWords: string[] = []
  /** The words have come or failed, or are too late: what stands below them stays in its place. */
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

  // The search

  get resultGames() {
    return this.games.rows
  }

  get hasResult() {
    return this.resultGames.length + this.resultProviders.length + this.resultTags.length > 0
  }

  /** Follows the search field: a word searches once the player has paused for a second. */
  onSearchChanged(text: string) {
    this._stopSearch()
    const word = wordsIn(text)
    if (this.isSearched && word === wordsIn(this.keyWord)) return
    if (!isSearch(word)) return this.clearSearchDatas()
    if (this.isSearched) {
      // Nothing that was found for another word stands under this one.
      this.clearSearchDatas()
      this.viewState = ViewState.busy
    }
    this._stopSearch = this.after(PAUSE, () => void this.getGameSearchDataByKeyWord(word))
  }

  /** The player wants no pause. */
  submit() {
    const word = wordsIn(this.textController.text)
    if (isSearch(word)) void this.getGameSearchDataByKeyWord(word)
  }

  async getGameSearchDataByKeyWord(word: string) {
    this.clearSearchDatas()
    this.keyWord = word
    this.isSearched = true
    this.viewState = ViewState.busy
    // A blank at the end of what is being typed stays: the next word follows.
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

  /** Forgets what was found, and what is still looked for. */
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

  // The history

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

  // What is offered

  /** Loads what has not come yet. */
  private _loadOffers() {
    if (!this.hotWords.length)
      void withRetries(() => this.getConfigSearchHotWords())
        .catch(reportError)
        .finally(() => (this.areWordsSettled = true))
    if (!this.popularGames.length) withRetries(() => this.searchPolularGameList()).catch(reportError)
  }

  async getConfigSearchHotWords() {
    const words = await this.repository.getConfigSearchHotWords()
    this.hotWords = Object.values(words).filter((word) => typeof word === 'string')
  }

  async searchPolularGameList() {
    this.popularGames = await this.repository.searchPolularGameList({ size: 13, tagType: 1 })
    this.after(WORDS, () => (this.areWordsSettled = true))
  }
}
