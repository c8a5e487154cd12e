import { addRoutes } from '@/kernel/navigator'
import { RemoveDuplicatePageMiddleware } from '@/session/guards'

declare module '@/kernel/navigator' {
  interface Routes {
    '/game': { slug: string; isDemo: boolean; rand?: string }
  }
}

addRoutes({
  '/game': {
    view: () => import('./game_page.vue'),
    guards: [RemoveDuplicatePageMiddleware('/game'), RemoveDuplicatePageMiddleware('/personal_custom_page')],
  },
})
