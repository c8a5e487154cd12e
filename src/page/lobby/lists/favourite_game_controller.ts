import { FavouriteRepository } from '@/api/lobby/favourite_repository'
import type { HomeGameBean } from '@/api/lobby/home_game_bean'
import { ReportEvent } from '@/api/report/report_event'
import { ViewState } from '@/common/status/view_state'
import { Controller } from '@/kernel/controller'
import { EventBusUtils } from '@/kernel/event_bus'
import { reportError } from '@/kernel/logger'
import { onPlayerReset, session } from '@/session/session'
import { GamesCacheModel } from '../tiles/games_cache_model'
import { listOfGames } from './list_of_games'

declare module '@/kernel/locator' {
  interface Controllers {
    FavouriteGameController: FavouriteGameController
  }
}

const EVENTS = ['favourites_into', 'history_click']
const repository = new FavouriteRepository()

const makeLists = () => [
  listOfGames(async (page) => (session.isLoggedIn ? repository.getFavouriteGameList(page) : [])),
  // Those played on this phone come first; without a player there are no others.
  listOfGames(async (page) => {
    const games = session.isLoggedIn ? await repository.getRecentGameList(page) : []
    return page > 1 ? games : [...(await GamesCacheModel.getGameBeanHistoryData()), ...games]
  }),
]

/** The player's favourite games, and those played last. */
export class FavouriteGameController extends Controller {
  /** The tile that stands open, in either list. */
  filterBaseId = ''
  /** One for each tab. */
  lists = makeLists()

  constructor(public tab: number) {
    super()
  }

  override onInit() {
    const reload = () => {
      for (const index of this.lists.keys()) this._load(index)
    }
    reload()
    void ReportEvent.submit(EVENTS[this.tab]!)
    onPlayerReset(() => (this.lists = makeLists()))
    EventBusUtils.listen({ login: reload, logout: reload, network: reload })
    this.watch(
      () => this.tab,
      (tab) => {
        this.filterBaseId = ''
        void ReportEvent.submit(EVENTS[tab]!)
        this._load(tab)
      },
    )
  }

  private _load(index: number) {
    this.lists[index]!.load({ keepRest: true }).catch(reportError)
  }

  /** Takes out a game that is no favourite any more. */
  drop(game: HomeGameBean) {
    const [favourites] = this.lists
    favourites!.rows = favourites!.rows.filter(({ baseId }) => baseId !== game.baseId)
    if (!favourites!.rows.length) favourites!.viewState = ViewState.empty
  }
}
