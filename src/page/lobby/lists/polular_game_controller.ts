import { FavouriteRepository } from '@/api/lobby/favourite_repository'
import { Controller } from '@/kernel/controller'
import { reportError } from '@/kernel/logger'
import { listOfGames } from './list_of_games'

declare module '@/kernel/locator' {
  interface Controllers {
    PolularGameController: PolularGameController
  }
}

/** What most players play now. */
export class PolularGameController extends Controller {
  /** The tile that stands open. */
  filterBaseId = ''
  readonly repository = new FavouriteRepository()
  // Of the 20 games of a page, the repository leaves out four.
  readonly list = listOfGames(
    (current) => this.repository.getPolularGameList({ current, size: 20, tagType: '1' }),
    16,
  ).keptAs('popular games')

  override onInit() {
    this.list.load().catch(reportError)
  }
}
