import { soon } from '@/kernel/lazy_view'
import { addRoutes, controllerFirst } from '@/kernel/navigator'
import { AuthMiddleware } from '@/session/guards'

declare module '@/kernel/navigator' {
  interface Routes {
    /** `addAmount` was won on another page. The wheel adds it to the player's amount. */
    '/turntable': { addAmount?: number }
    '/turntable_record': NoArguments
  }
}

addRoutes({
  '/turntable': {
    view: soon(() => import('./turntable_page.vue')),
    begin: controllerFirst(
      'TurntableController',
      async () => (await import('./turntable_controller')).TurntableController,
    ),
  },
  '/turntable_record': {
    view: () => import('./cash_outs/turn_table_record_page.vue'),
    guards: [AuthMiddleware],
  },
})
