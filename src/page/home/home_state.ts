import { State } from '@/kernel/controller'

/** The scroll positions on the home page, which scrolls as a whole in every tab. */
export class HomeState extends State {
  /** The scroll position from which on the tab menu is pinned at its smallest size. */
  tabTop = 380
  /** The scroll position at which the player left each tab, by the tab's index. */
  readonly tabScrollOffsets = new Map<number, number>()
}
