/*
 * Adds the pages of the lobby to the navigator: first the arguments that each path takes, then the
 * view that it shows.
 */
import type { Id } from '@/kernel/record'
import { addRoutes } from '@/kernel/navigator'

/**
 * This part exists only for the type checker, while addRoutes() below works at run time. A new
 * page needs an entry in both, under the same path.
 */
declare module '@/kernel/navigator' {
  interface Routes {
    /** A page with the games of a tag, a provider or a type. */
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
    '/live_casino': {
      /**
       * Required here, unlike in "/recommend", where a page can also be chosen by provider or
       * type.
       */
      slug: string
      title?: string
      gameMerchantId?: Id | string | null
      sectionName?: string
      isLiveCasino?: boolean
    }
    '/search_game': NoArguments
    /** `?index=0` shows the favourites, `?index=1` the recent games. */
    '/favourite_game': NoArguments
    '/polular_list_game': NoArguments
    '/merchant_list': NoArguments
  }
}

// Each view is a function, so the code of a page is loaded only when that function is called.
addRoutes({
  '/recommend': { view: () => import('./lists/recommend_page.vue') },
  '/live_casino': { view: () => import('./lists/live_casino_page.vue') },
  '/search_game': { view: () => import('./search/search_game_page.vue') },
  '/favourite_game': { view: () => import('./lists/favourite_wrap_page.vue') },
  '/polular_list_game': { view: () => import('./lists/polular_list_game_page.vue') },
  '/merchant_list': { view: () => import('./lists/merchant_provider_list.vue') },
})
