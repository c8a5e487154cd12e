import { addRoutes } from '@/kernel/navigator'

declare module '@/kernel/navigator' {
  interface Routes {
    /** `gameName` is the provider to open; if it is empty, the one that was chosen last opens. */
    '/sports': { gameName: string }
  }
}

addRoutes({ '/sports': { view: () => import('./sport_page.vue') } })
