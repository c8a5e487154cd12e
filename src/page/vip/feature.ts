import { addRoutes, type NoArguments } from '@/kernel/navigator'

declare module '@/kernel/navigator' {
  interface Routes {
    '/vip_page': NoArguments
  }
}

addRoutes({ '/vip_page': { view: () => import('./vip_page.vue') } })
