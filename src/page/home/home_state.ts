import type { HomeGameBean } from '@/api/lobby/home_game_bean'
import { State } from '@/kernel/controller'
import type { Id } from '@/kernel/record'
import { TextField } from '@/kernel/text_field'
import { searchFilter } from '@/page/lobby/providers/search_words'

export class HomeState extends State {
  /** How far the page is scrolled when the tab menu stands pinned at its smallest. */
  tabTop = 380
  /** Where the player has left each tab, by its index. */
  readonly tabScrollOffsets = new Map<number, number>()

  /** The search within a tab. */
  readonly searchController = new TextField('', searchFilter)

  /** The games of the first-deposit bonus, its first page, while the wallet is in the bonus's currency. */
  lockedGameList: HomeGameBean[] = []
  lockedGameIds: Id[] = []
  lockedGameTotal = 0

  get searchHasText() {
    return this.searchController.text !== ''
  }
}
