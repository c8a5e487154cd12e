/*
 * Registers the route `/game` with its parameters, two guards and a view that is wrapped in `soon`
 * and imported on demand.
 */
import { soon } from '@/kernel/lazy_view'
import { addRoutes } from '@/kernel/navigator'
import { RemoveDuplicatePageMiddleware } from '@/session/guards'

declare module '@/kernel/navigator' {
  interface Routes {
    '/game': { slug: string; isDemo: boolean; rand?: string }
  }
}

addRoutes({
  '/game': {
    view: soon(() => import('./game_page.vue')),
    guards: [RemoveDuplicatePageMiddleware('/game'), RemoveDuplicatePageMiddleware('/personal_custom_page')],
  },
})
