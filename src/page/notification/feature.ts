import { soon } from '@/kernel/lazy_view'
import { addRoutes, controllerFirst } from '@/kernel/navigator'

declare module '@/kernel/navigator' {
  interface Routes {
    /** `index` is the tab to open: 0 for notices about the player's account, 1 for messages from the operator. */
    '/notifications': { index?: number }
  }
}

addRoutes({
  '/notifications': {
    view: soon(() => import('./notifications_page.vue')),
    begin: controllerFirst(
      'NotificationsController',
      async () => (await import('./notifications_controller')).NotificationsController,
    ),
  },
})
