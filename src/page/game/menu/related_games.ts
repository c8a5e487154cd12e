import { HomeRepository } from '@/api/home/home_repository'
import { getFavoutitesGameIds } from '@/api/lobby/favourite_game_ids'
import { FavouriteRepository } from '@/api/lobby/favourite_repository'
import type { HomeGameBean } from '@/api/lobby/home_game_bean'
import { wordsIn } from '@/common/inputs/form_filters'
import { Controller } from '@/kernel/controller'
import { logger, LogLevel, reportError } from '@/kernel/logger'
import { latest } from '@/kernel/requests'
import { TextField } from '@/kernel/text_field'
import { kxErrorMessage } from '@/network/response'
import { foundGames } from '@/page/lobby/search/found_games'
import { SearchHistory } from '@/page/lobby/search/search_history'
import { narrow } from '@/page/lobby/providers/search_words'
import type { tapType } from '@/page/lobby/tiles/game_taps'
import type { GameController } from '../game_controller'
import { GameInstructionsDialog } from '../game_instructions_dialog'
import { mayOpen, toGame } from '../to_game'

const PAUSE = 1000
const SHOWN = 6

const REFUSALS: [RegExp, string][] = [
  [/^.{1,2}$/su, 'casino_search_placeholder'],
  [/[!@#$%^&*()+=._-]/, 'Search terms should not contain special characters'],
  [
    /[\u{1F300}-\u{1F64F}\u{1F680}-\u{1FAFF}\u{2600}-\u{27BF}\u{2B50}-\u{2B55}]/u,
    'Search terms should not contain emoji characters',
  ],
  [/^\s+$/, 'Search terms cannot be empty or consist of only spaces'],
]

/** Games of the same provider and kind as the open game, or the results of a search. */
export class RelatedGames extends Controller {
  /** The games in the list. Results of a search load page by page. */
  found = foundGames()
  relatedTotal = 0
  isRelatedLoading = true
  isRelatedError = false
  /** Why no games are shown: a text key or a translated text. */
  relatedErrorMessage = ''
  /** The search words, if no game matches them; otherwise empty. */
  unmatched = ''
  isSearchResult = false
  readonly searchController = new TextField('', narrow)
  /** The id of the game whose tile shows its buttons, because the player has tapped it. */
  filterBaseId = ''

  private readonly _newest = latest()
  private _stopSearch = () => {}
  private _hasFailed = false

  constructor(private readonly _game: GameController) {
    super()
  }

  get relatedGames() {
    return this.found.rows
  }

  override onInit() {
    this.watch(
      () => this.searchController.text,
      (text) => this.onSearchChanged(text),
    )
  }

  override onReturn() {
    this.retry()
  }

  /** Loads the list again if that has failed. */
  retry() {
    if (this._hasFailed) void this.searchGameByKeyWord(this.searchController.text)
  }

  /** Clears the search, and shows the games of the provider again. */
  reset() {
    this.filterBaseId = ''
    if (this.searchController.text) this.searchController.clear()
    else void this.getRecommendData()
  }

  onSearchChanged(text: string) {
    this._stopSearch()
    if (!text) return void this.getRecommendData()
    // Drops pending results and hides old ones, because they belong to another search text.
    this._newest.drop()
    if (this.isSearchResult) this.isRelatedLoading = true
    this._stopSearch = this.after(PAUSE, () => void this.searchGameByKeyWord(text))
  }

  async getRecommendData() {
    const { gameMerchantId, tags, baseId } = this._game.state.gameDetail
    const slugs = (tags ?? []).map(({ slug }) => slug ?? '')
    void getFavoutitesGameIds()
    await this._load(
      // Requests one game more than is shown, because the open game may be among them.
      new HomeRepository().getGameInfoPage([gameMerchantId ?? ''], slugs, { size: SHOWN + 1 }),
      ({ records, total }) => {
        const others = (records ?? []).filter((game) => game.baseId !== baseId)
        this._show(foundGames('', others.slice(0, SHOWN)), total ?? others.length)
        this.isSearchResult = false
        if (!others.length) this._refuse('No Result')
      },
      () => 'Failed to get a recommended game',
    )
  }

  async searchGameByKeyWord(text: string) {
    if (!text) return this.getRecommendData()
    const words = wordsIn(text)
    const [, refusal] = REFUSALS.find(([refused]) => refused.test(words || text)) ?? []
    if (refusal) {
      // Drops a pending answer, which would replace the error message.
      this._newest.drop()
      return this._refuse(refusal)
    }
    await this._load(
      new FavouriteRepository().getGameSearchData(words),
      ({ game }) => {
        const [section] = game ?? []
        const games = section?.gameRecommendationsAlgorithmVO?.filter((one) => one !== null)
        if (!games) return void (this.unmatched = words)
        const total = Math.max(section?.gameCount ?? 0, games.length)
        this._show(foundGames(words, games, total), total)
        this.isSearchResult = true
        SearchHistory.addToHistory(words).catch(reportError)
      },
      kxErrorMessage,
    )
  }

  private async _load<T>(request: Promise<T>, use: (answer: T) => void, explain: (error: unknown) => string) {
    this.isRelatedLoading = true
    this.isRelatedError = this._hasFailed = false
    try {
      await this._newest(request, (answer) => {
        this.unmatched = ''
        this.isRelatedLoading = false
        use(answer)
      })
    } catch (error) {
      logger.log(LogLevel.w, `The related games could not be loaded: ${String(error)}`)
      this._hasFailed = true
      this._refuse(explain(error))
    }
  }

  private _show(found: RelatedGames['found'], total: number) {
    this.filterBaseId = ''
    this.found = found
    this.relatedTotal = total
  }

  private _refuse(message: string) {
    this.unmatched = ''
    this.relatedErrorMessage = message
    this.isRelatedError = true
    this.isRelatedLoading = false
  }

  async tapGame(game: HomeGameBean, kind: tapType) {
    const id = String(game.baseId ?? 0)
    const now = this._game.state
    if (kind === 'none') this.filterBaseId = this.filterBaseId === id ? '' : id
    else if (kind === 'remark') GameInstructionsDialog.showDialog(game, { now })
    else if (kind !== 'collect') {
      this.filterBaseId = ''
      if (await mayOpen(game, kind === 'demo', now)) void toGame(game.slug, kind === 'demo')
    }
  }
}
