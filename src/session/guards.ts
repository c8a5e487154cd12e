import { afterFrame } from '@/kernel/after_frame'
import type { Guard, RouteName } from '@/kernel/navigator'
import { InAppNavigatorObserver } from '@/kernel/route_observer'
import { session } from './session'

/** Sends guests to the login page. After the login, they don't return to the page that they wanted. */
export const AuthMiddleware: Guard = () => (session.isLoggedIn ? null : '/login')

/** Closes older copies of a page once the new one is shown. */
export const RemoveDuplicatePageMiddleware =
  (routeName: RouteName): Guard =>
  () => {
    afterFrame(() => InAppNavigatorObserver._instance.removeDuplicatePage(routeName))
  }
