import { reactive } from 'vue'
import type { CoinsMosaicBean } from '@/api/wallet/deposit_bean'
import { navigator } from '@/kernel/navigator'

/**
 * What the sheet shows: the details of one amount that the player must bet (`selectedBean`), or with `null`, the list
 * of all these amounts.
 */
export interface TurnoverChoice {
  selectedBean: CoinsMosaicBean | null
}

/** Opens a sheet with the amounts that the player must bet before he can withdraw this currency. */
export function showTurnoverSheet(currency: string) {
  const choice = reactive<TurnoverChoice>({ selectedBean: null })
  return navigator.sheet(
    () => import('./turnover_overview.vue'),
    { currency, choice },
    {
      // On the details, the back key returns to the list instead of closing the sheet.
      mayGoBack() {
        const isList = !choice.selectedBean
        choice.selectedBean = null
        return isList
      },
    },
  )
}
