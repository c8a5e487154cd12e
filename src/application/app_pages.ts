import { type Guard, navigator, type Route } from '@/kernel/navigator'
import { InAppNavigatorObserver } from '@/kernel/route_observer'
import type { Arguments, Opened } from '@/kernel/navigator'
import { session } from '@/session/session'

/** Guests are sent to the login page; the page they wanted is not remembered. */
const AuthMiddleware: Guard = () => (session.isLoggedIn ? null : '/login')

/** Leaves one copy of a page, as soon as the new one has been drawn. */
const RemoveDuplicatePageMiddleware =
  (routeName: string): Guard =>
  () => {
    requestAnimationFrame(() =>
      setTimeout(() => InAppNavigatorObserver._instance.removeDuplicatePage(routeName)),
    )
  }

const plain: Route = { view: () => import('./plain_page.vue') }

/** Every page that is opened by name. */
export const routes: Record<string, Route> = {
  '/empty': { view: () => import('./empty_page.vue') },
  '/login': { ...plain, guards: [RemoveDuplicatePageMiddleware('/login')] },
  '/forgetpassword': plain,
  '/resetpassword': plain,
  '/modifypassword': plain,
  '/accountverify': plain,
  '/accountkyc': plain,
  '/register': { ...plain, guards: [RemoveDuplicatePageMiddleware('/register')] },
  '/root': { view: () => import('@/page/root/root_page.vue') },
  '/tri_part_register_page': plain,
  '/telegram_login': plain,
  '/tri_login': plain,
  '/game': {
    ...plain,
    guards: [RemoveDuplicatePageMiddleware('/game'), RemoveDuplicatePageMiddleware('/personal_custom_page')],
  },
  '/PERSONAL_CENTER_PAGE': plain,
  '/recommend': plain,
  '/search_game': plain,
  '/favourite_game': plain,
  '/polular_list_game': plain,
  '/wallet': { ...plain, guards: [AuthMiddleware] },
  '/withdraw_scan': plain,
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

const pause = (milliseconds: number) => new Promise((done) => setTimeout(done, milliseconds))

/** Closes the current page, and opens the route once it has gone. */
export async function backThenToNamed<T = unknown>(name: string, args?: Arguments): Promise<T | undefined> {
  navigator.back()
  await pause(200)
  if (navigator.top?.name === name) return undefined
  return navigator.toNamed<T>(name, args)
}

/** The same for a page without a route. */
export async function backThenTo<T = unknown>(
  ...page: Parameters<typeof navigator.to>
): Promise<T | undefined> {
  navigator.back()
  await pause(200)
  return navigator.to<T>(...page) as Opened<T>
}
