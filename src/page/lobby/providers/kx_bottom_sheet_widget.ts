import { navigator } from '@/kernel/navigator'
import type { GameChoice } from '../lists/game_choice'

export class KxBottomSheetWidget {
  /**
   * Lets the player tick providers, of all games or, while words search them, of the search alone. `confirmed` runs once
   * the filter has the new ticks.
   */
  static showProvidersSheet = (games: GameChoice, confirmed: () => void) =>
    navigator.sheet(() => import('./providers_sheet.vue'), { games, confirmed })
}
