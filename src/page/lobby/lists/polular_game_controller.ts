import { FavouriteRepository } from '@/api/lobby/favourite_repository'
import { Controller } from '@/kernel/controller'
import { reportError } from '@/kernel/logger'
import { listOfGames } from './list_of_games'

declare module '@/kernel/locator' {
  interface Controllers {
    PolularGameController: PolularGameController
  }
}

/** The page with the games that most players play now. */
export class PolularGameController extends Controller {
  /** The key of the game tile that shows its buttons, such as "Play"; empty if none does. */
  filterBaseId = ''
  readonly repository = new FavouriteRepository()
  // A full page has 16 games: the server sends 20, of which the repository removes four.
  readonly list = listOfGames(
    (current) => this.repository.getPolularGameList({ current, size: 20, tagType: '1' }),
    16,
  ).keptAs('popular games')

  override onInit() {
    this.list.load().catch(reportError)
  }
}
