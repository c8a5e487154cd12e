import { addRoutes, type NoArguments } from '@/kernel/navigator'

declare module '@/kernel/navigator' {
  interface Routes {
    /** What was won elsewhere: coins fly to the player's amount, which grows by `addAmount`. */
    '/turntable': { showCoinAnimate?: boolean; addAmount?: number }
    '/turntable_record': NoArguments
  }
}

addRoutes({
  '/turntable': { view: () => import('./turntable_page.vue') },
  '/turntable_record': { view: () => import('./cash_outs/turn_table_record_page.vue') },
})
