import { navigator } from '@/kernel/navigator'
import type { GameChoice } from '../lists/game_choice'

export class KxBottomSheetWidget {
  /**
   * Opens the sheet on which the player ticks providers. During a search, the ticks count for that search only.
   * `confirmed` is called once the filter has the new ticks.
   */
  static showProvidersSheet = (games: GameChoice, confirmed: () => void) =>
    navigator.sheet(() => import('./providers_sheet.vue'), { games, confirmed })
}
