import { EventBusUtils, type NoData } from '@/kernel/event_bus'

declare module '@/kernel/event_bus' {
  interface Events {
    /** A prize has been dealt with: the next one may show. */
    showOtherWinningDialog: NoData
  }
}

export class JackpotShareManager {
  /** Follows a prize that was claimed in a game: the game may show the next one that waits. */
  static gameShare() {
    setTimeout(() => EventBusUtils.fire('showOtherWinningDialog'), 3000)
  }
}
