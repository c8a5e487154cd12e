import { EventBusUtils } from '@/kernel/event_bus'
import { type Overlay, overlays } from '@/kernel/overlays'
import { wantsLessMotion } from '@/platform/reduced_motion'

/** Coins that fly from the middle of the screen to the balance. */
export class CoinAwardOverlay {
  private static _shown: Overlay | null = null

  /** Starts the animation of flying coins. Replaces one that is still running. */
  static show({ isGame = false } = {}) {
    CoinAwardOverlay.remove()
    if (wantsLessMotion()) return EventBusUtils.fire('coinMoneyRefresh')
    CoinAwardOverlay._shown = overlays.show(() => import('./coin_award.vue'), { isGame }, { modal: true })
  }

  static remove() {
    CoinAwardOverlay._shown?.close()
    CoinAwardOverlay._shown = null
  }
}
