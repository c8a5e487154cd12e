import { reactive } from 'vue'
import type { CoinsMosaicBean } from '@/api/wallet/deposit_bean'
import { navigator } from '@/kernel/navigator'

/** What the sheet tells more about. */
export interface TurnoverChoice {
  selectedBean: CoinsMosaicBean | null
}

/** Lists what must be played through before a currency can be withdrawn. */
export function showTurnoverSheet(currency: string) {
  const choice = reactive<TurnoverChoice>({ selectedBean: null })
  return navigator.sheet(
    () => import('./turnover_overview.vue'),
    { currency, choice },
    {
      // From the details the back key leads to the list.
      mayGoBack() {
        const isList = !choice.selectedBean
        choice.selectedBean = null
        return isList
      },
    },
  )
}
