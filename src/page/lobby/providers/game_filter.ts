import type { HomeMerchantsBean } from '@/api/lobby/home_game_bean'
import { State } from '@/kernel/controller'

const tickedIds = (providers: HomeMerchantsBean[]) =>
  providers.flatMap(({ isSelect, gameMerchantId }) => (isSelect ? [gameMerchantId ?? ''] : []))

function withTicksOf(before: HomeMerchantsBean[], providers: HomeMerchantsBean[]) {
  const ids = new Set(tickedIds(before))
  const copies = providers.map((provider) => provider.clone())
  for (const copy of copies) copy.isSelect = ids.has(copy.gameMerchantId ?? '')
  return copies
}

/** The filter for the games of a tab: by provider, and by kind of live table. */
export class GameFilter extends State {
  merchantCountList: HomeMerchantsBean[] = []
  /** Copies of the providers in `merchantCountList`, with separate ticks that count during a search. */
  searchMerchantCountList: HomeMerchantsBean[] = []
  selectedProviderCount = 0
  selectedMerchantIds: string[] = []
  /** The chosen kind of live table; empty for all kinds. */
  videoGameCode = ''

  selectedMerchandIdsList() {
    return tickedIds(this.merchantCountList)
  }
  searchStatusMerchandIds() {
    return tickedIds(this.searchMerchantCountList)
  }

  /** Replaces the list of providers. Those that were ticked stay ticked. */
  offer(providers: HomeMerchantsBean[]) {
    this.merchantCountList = withTicksOf(this.merchantCountList, providers)
    this.searchMerchantCountList = withTicksOf(this.searchMerchantCountList, providers)
  }

  /**
   * Filters by the providers that the player has ticked. Ticks made before a search also count in the search. Ticks
   * made during a search count for that search only.
   */
  apply({ isSearching }: { isSearching: boolean }) {
    if (!isSearching)
      this.searchMerchantCountList = this.merchantCountList.map((provider) => provider.clone())
    this.selectedMerchantIds = this.searchStatusMerchandIds()
    this.selectedProviderCount = this.selectedMerchantIds.length
  }

  resetSelectedProvider() {
    for (const provider of [...this.merchantCountList, ...this.searchMerchantCountList])
      provider.isSelect = false
    this.selectedProviderCount = 0
    this.selectedMerchantIds = []
  }
}
