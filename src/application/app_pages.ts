/*
 * Maps each path that can be opened by name to a loader for its page and to the guards that run
 * when it is opened. A guard either answers with another path, to which the player is then sent,
 * or with nothing that redirects. The views are imported on demand, except the root page, which is
 * part of the first bundle. Many paths share one plain page.
 */
import type { Guard, Route } from '@/kernel/navigator'
import { InAppNavigatorObserver } from '@/kernel/route_observer'
import RootPage from '@/page/root/root_page.vue'
import { session } from '@/session/session'

/** Guests are sent to the login page; the page they wanted is not remembered. */
const AuthMiddleware: Guard = () => (session.isLoggedIn ? null : '/login')

/** Leaves one copy of a page, as soon as the new one has been drawn. */
const RemoveDuplicatePageMiddleware =
  (routeName: string): Guard =>
  () => {
    // The frame callback runs before the browser paints, and the timeout inside it runs after
    // that. A removal directly in the guard would come before the new page exists. The braces
    // matter too: this guard returns nothing, so it never redirects.
    requestAnimationFrame(() =>
      setTimeout(() => InAppNavigatorObserver._instance.removeDuplicatePage(routeName)),
    )
  }

/**
 * One object serves many paths. An entry that needs guards spreads it into a copy, so its guards
 * don't apply to the other paths.
 */
const plain: Route = { view: () => import('./plain_page.vue') }

/** Every page that is opened by name. */
export const routes: Record<string, Route> = {
  '/empty': { view: () => import('./empty_page.vue') },
  '/login': {
    view: () => import('@/page/account/login/kx_login_page.vue'),
    guards: [RemoveDuplicatePageMiddleware('/login')],
  },
  '/forgetpassword': { view: () => import('@/page/account/login/kx_forget_password_page.vue') },
  '/resetpassword': { view: () => import('@/page/account/reset_password/kx_reset_password_page.vue') },
  '/modifypassword': { view: () => import('@/page/account/modify_password/kx_modify_password_page.vue') },
  '/accountverify': plain,
  '/accountkyc': plain,
  '/register': {
    view: () => import('@/page/account/register/register_screen.vue'),
    guards: [RemoveDuplicatePageMiddleware('/register')],
  },
  '/root': { view: RootPage },
  '/tri_part_register_page': {
    view: () => import('@/page/account/register/tri_part_register_page.vue'),
  },
  '/telegram_login': {
    view: () => import('@/page/account/outside/telegram_login_page.vue'),
  },
  '/tri_login': { view: () => import('@/page/account/outside/tri_login_page.vue') },
  '/game': {
    // Opening a game also thins out copies of a second page, which has no such guard in its own
    // entry.
    view: () => import('@/page/game/game_page.vue'),
    guards: [RemoveDuplicatePageMiddleware('/game'), RemoveDuplicatePageMiddleware('/personal_custom_page')],
  },
  '/PERSONAL_CENTER_PAGE': plain,
  '/recommend': plain,
  '/search_game': plain,
  '/favourite_game': plain,
  '/polular_list_game': plain,
  '/wallet': { ...plain, guards: [AuthMiddleware] },
  '/withdraw_scan': { view: () => import('@/page/scan/qr_view_scan_page.vue') },
  '/vip_page': plain,
  '/new_kyc': plain,
  '/jack_share': { ...plain, guards: [RemoveDuplicatePageMiddleware('/jack_share')] },
  '/bonus_center': plain,
  '/bonus_details_page': { ...plain, guards: [AuthMiddleware] },
  '/personal_custom_page': plain,
  '/chat_page': plain,
  '/chat_report': plain,
  '/live_casino': plain,
  '/create_channel': plain,
  '/discovery_channel': plain,
  '/sports': plain,
  '/refer_eran': plain,
  '/turntable': plain,
  '/turntable_record': plain,
  '/notifications': plain,
  '/merchant_list': plain,
}
