import { locator } from '@/kernel/locator'
import { reportError } from '@/kernel/logger'
import type { Routes } from '@/kernel/navigator'
import { GameChoice, type GameSource } from './game_choice'

declare module '@/kernel/locator' {
  interface Controllers {
    RecommendController: RecommendController
  }
}

/** The page with the games of a tag, a provider, a type or a bonus. */
export class RecommendController extends GameChoice {
  /** The key of the game tile that shows its buttons, such as "Play"; empty if none does. */
  filterBaseId = ''
  readonly source: GameSource

  constructor(
    { slug = '', type = 2, gameMerchantId, isBonusGame, gameTypeIds: ids = [] }: Routes['/recommend'],
    readonly isLiveCasino = false,
  ) {
    super()
    const { homeRepository: server } = this
    const only = gameMerchantId ? [String(gameMerchantId)] : null
    const gameTypeIds = isBonusGame ? ids : []
    this.source = {
      slug,
      question: ['games', type, only, ...gameTypeIds].join(' '),
      games: (current, merchants, videoGameCode) =>
        server.getGameInfoPage(only ?? merchants, slug ? [slug] : [], {
          current,
          type,
          videoGameCode,
          gameTypeIds,
        }),
      search: (page, merchants, words) =>
        server.getGameSearchData(only ?? merchants, slug, page, words, { gameTypeIds }),
      providers: async () => (only ? [] : server.getMerchantCountList(slug, gameTypeIds)),
    }
  }

  override onInit() {
    super.onInit()
    this.watch(
      () => this.grid,
      () => (this.filterBaseId = ''),
    )
    this.getMerchantCountList().catch(reportError)
    this.showChosenGames()
  }

  /** An emptied search field also unticks all providers, so that the page shows all games again. */
  override goSearchData() {
    if (!this.searchHasText) this.filter.resetSelectedProvider()
    super.goSearchData()
  }

  override onClose() {
    locator.find('HomeController').filterBaseId = ''
  }
}
