import { EventBusUtils } from '@/kernel/event_bus'

export class JackpotShareManager {
  /** Follows a prize that was claimed in a game: the game may show the next one that waits. */
  static gameShare() {
    setTimeout(() => EventBusUtils.fire('showOtherWinningDialog'), 3000)
  }
}
