import { addRoutes, type NoArguments } from '@/kernel/navigator'
import { AuthMiddleware } from '@/session/guards'

declare module '@/kernel/navigator' {
  interface Routes {
    /** `addAmount` was won elsewhere. */
    '/turntable': { addAmount?: number }
    '/turntable_record': NoArguments
  }
}

addRoutes({
  '/turntable': { view: () => import('./turntable_page.vue') },
  '/turntable_record': {
    view: () => import('./cash_outs/turn_table_record_page.vue'),
    guards: [AuthMiddleware],
  },
})
