import { favouriteGameIdsList, renewFavourites } from '@/api/lobby/favourite_game_ids'
import { FavouriteRepository } from '@/api/lobby/favourite_repository'
import { ReportEvent } from '@/api/report/report_event'
import { Controller } from '@/kernel/controller'
import { EventBusUtils } from '@/kernel/event_bus'
import { reportError } from '@/kernel/logger'
import type { Id } from '@/kernel/record'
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
  listOfGames(async (page) => (session.isLoggedIn ? repository.getFavouriteGameList(page) : [])).keptAs(
    'favourites',
  ),
  // The recent games: first those played on this phone, then those on the server. A guest has none on the server.
  listOfGames(async (page) => {
    const games = session.isLoggedIn ? await repository.getRecentGameList(page) : []
    return page > 1 ? games : [...(await GamesCacheModel.getGameBeanHistoryData()), ...games]
  }).keptAs('recent games'),
]

/** The page with the player's favourite games and his recently played games. */
export class FavouriteGameController extends Controller {
  /** The key of the game tile that shows its buttons, in either list; empty if none does. */
  filterBaseId = ''
  /** One list for each tab: favourites and recent games. */
  lists = makeLists()

  constructor(public tab: number) {
    super()
  }

  override onInit() {
    const reload = () => {
      for (const index of this.lists.keys()) this._load(index)
    }
    reload()
    void renewFavourites()
    void ReportEvent.submit(EVENTS[this.tab]!)
    onPlayerReset(() => (this.lists = makeLists()))
    EventBusUtils.listen({ login: reload, logout: reload })
    this.watch(
      () => [...favouriteGameIdsList],
      (ids, before) => this._follow(ids, before!),
    )
    this.watch(
      () => this.tab,
      (tab) => {
        this.filterBaseId = ''
        void ReportEvent.submit(EVENTS[tab]!)
        this._load(tab)
      },
    )
  }

  /** Reloads the lists: the player may have played a game, or used another phone. */
  override onReturn() {
    this._load(this.tab)
    void renewFavourites()
  }

  /** Updates the list after a change of the player's favourites. `ids` are the new ones, `before` the old ones. */
  private _follow(ids: Id[], before: Id[]) {
    if (!session.isLoggedIn) return
    const [now, known] = [new Set(ids), new Set(before)]
    for (const id of before) if (!now.has(id)) this._drop(Number(id))
    if (ids.some((id) => !known.has(id))) this._load(0)
  }

  private _load(index: number) {
    this.lists[index]!.load({ keepRest: true }).catch(reportError)
  }

  private _drop(id: number) {
    const [favourites] = this.lists
    const row = favourites!.rows.find(({ baseId }) => baseId === id)
    if (row) favourites!.drop(row).catch(reportError)
  }
}
