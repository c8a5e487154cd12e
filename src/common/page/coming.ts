import type { Route } from '@/kernel/navigator'

/** Stands in for a page that is still to come. */
export const coming: Route = { view: () => import('./coming_page.vue') }
