import { type Component, markRaw } from 'vue'
import { type LazyView, soon } from '@/kernel/lazy_view'
import HomePage from '../home/home_page.vue'

/** The pages of the tabs and of the drawer. All but the home page are loaded separately. */
export const rootPages = {
  home: markRaw(HomePage),
  bonus: soon(() => import('../bonus/bonus_center_page.vue')),
  jackpot: soon(() => import('../jackpot/jackpot_page.vue')),
  drawer: soon(() => import('@/page/drawer/kx_drawer_page.vue')),
} satisfies Record<string, LazyView | Component>
