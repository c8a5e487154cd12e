import { navigator } from '@/kernel/navigator'
import type { TextField } from '@/kernel/text_field'

export class KxBottomSheetWidget {
  /**
   * Lets the player tick providers, of the whole list or, while `search` holds words, of the search's own. `confirmed`
   * runs once the home controller has the new ticks.
   */
  static showProvidersSheet = (search: TextField, confirmed: () => void) =>
    navigator.sheet(() => import('./providers_sheet.vue'), { search, confirmed })
}
