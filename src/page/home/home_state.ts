import { State } from '@/kernel/controller'

/** Where things stand on the home page, which scrolls as one, whatever tab it shows. */
export class HomeState extends State {
  /** How far the page is scrolled when the tab menu stands pinned at its smallest. */
  tabTop = 380
  /** Where the player has left each tab, by its index. */
  readonly tabScrollOffsets = new Map<number, number>()
}
