import type { LazyView } from '@/kernel/lazy_view'

const coming: LazyView = () => import('./coming_page.vue')

/** What other areas draw inside the root page, each in a chunk of its own. */
export const rootPages = {
  home: coming,
  bonus: coming,
  jackpot: coming,
  drawer: coming,
} satisfies Record<string, LazyView>
