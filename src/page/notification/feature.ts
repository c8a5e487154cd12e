import { addRoutes } from '@/kernel/navigator'

declare module '@/kernel/navigator' {
  interface Routes {
    /** 0 notices, 1 messages. */
    '/notifications': { index?: number }
  }
}

addRoutes({ '/notifications': { view: () => import('./notifications_page.vue') } })
