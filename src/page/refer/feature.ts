/*
 * Adds the route of the referral page, whose view and controller are imported on demand, and
 * registers the invitation controller.
 */
import { soon } from '@/kernel/lazy_view'
import { locator } from '@/kernel/locator'
import { addRoutes, controllerFirst } from '@/kernel/navigator'
import { ReferEranInvitationController } from './refer_eran_invitation_controller'

declare module '@/kernel/navigator' {
  interface Routes {
    '/refer_eran': NoArguments
  }
}

addRoutes({
  '/refer_eran': {
    view: soon(() => import('./refer_eran_page.vue')),
    begin: controllerFirst(
      'ReferEranController',
      async () => (await import('./refer_eran_controller')).ReferEranController,
    ),
  },
})
// Registered apart from the route, so other code can find it without the page having been opened.
locator.lazyPut('ReferEranInvitationController', () => new ReferEranInvitationController())
