import { addRoutes } from '@/kernel/navigator'

declare module '@/kernel/navigator' {
  interface Routes {
    /** The name of a provider, or an empty text for the one that was chosen last. */
    '/sports': { gameName: string }
  }
}

addRoutes({ '/sports': { view: () => import('./sport_page.vue') } })
