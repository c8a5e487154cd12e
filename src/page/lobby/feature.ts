import type { Id } from '@/kernel/record'
import { coming } from '@/common/page/coming'
import { addRoutes, type NoArguments } from '@/kernel/navigator'

declare module '@/kernel/navigator' {
  interface Routes {
    /** The games of a tag, a provider or a type. */
    '/recommend': {
      slug?: string
      title?: string
      type?: number
      gameMerchantId?: Id | string | null
      gameMerchantName?: string
      gameTypeIds?: Id[]
      isShowBanner?: boolean
      isBonusGame?: boolean
      nowGameBaseId?: Id
      all?: boolean
    }
    '/live_casino': { slug: string; title?: string; sectionName?: string; isLiveCasino?: boolean }
    '/search_game': NoArguments
    /** `?index=0` shows the favourites, `?index=1` the recent games. */
    '/favourite_game': NoArguments
    '/polular_list_game': NoArguments
    '/merchant_list': NoArguments
  }
}

addRoutes({
  '/recommend': coming,
  '/live_casino': coming,
  '/search_game': coming,
  '/favourite_game': coming,
  '/polular_list_game': coming,
  '/merchant_list': coming,
})
