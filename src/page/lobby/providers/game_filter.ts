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

/** What narrows the games of a tab down, apart from words. */
export class GameFilter extends State {
  merchantCountList: HomeMerchantsBean[] = []
  /** The same providers with ticks of their own, while the player searches. */
  searchMerchantCountList: HomeMerchantsBean[] = []
  selectedProviderCount = 0
  selectedMerchantIds: string[] = []
  /** The kind of live tables; empty for all of them. */
  videoGameCode = ''

  selectedMerchandIdsList() {
    return tickedIds(this.merchantCountList)
  }
  searchStatusMerchandIds() {
    return tickedIds(this.searchMerchantCountList)
  }

  /** Offers other providers. Those that were ticked stay so. */
  offer(providers: HomeMerchantsBean[]) {
    this.merchantCountList = withTicksOf(this.merchantCountList, providers)
    this.searchMerchantCountList = withTicksOf(this.searchMerchantCountList, providers)
  }

  /** Follows the ticks. A search begins with those of the tab, and changes its own. */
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
