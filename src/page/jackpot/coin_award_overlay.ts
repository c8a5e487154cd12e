import { type Overlay, overlays } from '@/kernel/overlays'

/** Coins that fly from the middle of the screen to the balance. */
export class CoinAwardOverlay {
  private static _shown: Overlay | null = null

  static show({ isGame = false } = {}) {
    CoinAwardOverlay.remove()
    CoinAwardOverlay._shown = overlays.show(() => import('./coin_award.vue'), { isGame }, { modal: true })
  }

  static remove() {
    CoinAwardOverlay._shown?.close()
    CoinAwardOverlay._shown = null
  }
}
