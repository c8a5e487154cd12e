import { afterFrame } from '@/kernel/after_frame'
import type { Guard, RouteName } from '@/kernel/navigator'
import { InAppNavigatorObserver } from '@/kernel/route_observer'
import { session } from './session'

/** Guests are sent to the login page; the page they wanted is not remembered. */
export const AuthMiddleware: Guard = () => (session.isLoggedIn ? null : '/login')

/** Leaves one copy of a page, as soon as the new one has been drawn. */
export const RemoveDuplicatePageMiddleware =
  (routeName: RouteName): Guard =>
  () => {
    afterFrame(() => InAppNavigatorObserver._instance.removeDuplicatePage(routeName))
  }
