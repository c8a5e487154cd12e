/*
 * Adds the routes of the two profile pages and types their arguments. The player's own page has a
 * controller prepared by its route, while another player's page gives only a view. Views and
 * controller are imported on demand.
 */
import { soon } from '@/kernel/lazy_view'
import { addRoutes, controllerFirst } from '@/kernel/navigator'
import type { Id } from '@/kernel/record'

declare module '@/kernel/navigator' {
  interface Routes {
    '/PERSONAL_CENTER_PAGE': NoArguments
    /** Another player's profile. The two misspelt names are what every caller passes. */
    '/personal_custom_page': { palyerId: Id | string | null; chanenelId?: number; isManage?: boolean }
  }
}

addRoutes({
  '/PERSONAL_CENTER_PAGE': {
    view: soon(() => import('./personal_center_page.vue')),
    begin: controllerFirst(
      'PersonalCenterLogic',
      async () => (await import('./personal_center_controller')).PersonalCenterLogic,
    ),
  },
  '/personal_custom_page': { view: () => import('./customer/personal_customer_page.vue') },
})
