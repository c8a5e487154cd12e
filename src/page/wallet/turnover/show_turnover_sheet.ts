import { reactive } from 'vue'
import type { CoinsMosaicBean } from '@/api/wallet/deposit_bean'
import { navigator } from '@/kernel/navigator'

/**
 * What the sheet shows. `null`: the list of all amounts that the player must bet. Otherwise: the details of one of
 * these amounts.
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
      // While the details of an amount are shown, the back key returns to the list instead of closing the sheet.
      mayGoBack() {
        const isList = !choice.selectedBean
        choice.selectedBean = null
        return isList
      },
    },
  )
}
