import { locator } from '@/kernel/locator'
import { reportError } from '@/kernel/logger'
import type { Routes } from '@/kernel/navigator'
import { GameChoice, type GameSource } from './game_choice'

declare module '@/kernel/locator' {
  interface Controllers {
    RecommendController: RecommendController
  }
}

/** The games of a page that was opened for a tag, a provider, a type or the games of a bonus. */
export class RecommendController extends GameChoice {
  /** The tile that stands open. */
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

  override onClose() {
    locator.find('HomeController').filterBaseId = ''
  }
}
