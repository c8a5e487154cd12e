import { addRoutes } from '@/kernel/navigator'

declare module '@/kernel/navigator' {
  interface Routes {
    /** `gameName` names the provider of sports bets to open. If it is empty, the one opens that was open before. */
    '/sports': { gameName: string }
  }
}

addRoutes({ '/sports': { view: () => import('./sport_page.vue') } })
