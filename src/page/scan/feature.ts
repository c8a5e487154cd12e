/*
 * Adds the scanner's route; its page is imported when `view` is called.
 */
import { addRoutes } from '@/kernel/navigator'

declare module '@/kernel/navigator' {
  interface Routes {
    '/withdraw_scan': NoArguments
  }
}

addRoutes({ '/withdraw_scan': { view: () => import('./qr_view_scan_page.vue') } })
