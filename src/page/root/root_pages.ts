import type { LazyView } from '@/kernel/lazy_view'

/** What other areas draw inside the root page, each in a chunk of its own. */
export const rootPages = {
  home: () => import('../home/home_page.vue'),
  bonus: () => import('../bonus/bonus_center_page.vue'),
  jackpot: () => import('../jackpot/jackpot_page.vue'),
  drawer: () => import('@/page/drawer/kx_drawer_page.vue'),
} satisfies Record<string, LazyView>
