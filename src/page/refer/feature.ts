import { coming } from '@/common/page/coming'
import { locator } from '@/kernel/locator'
import { addRoutes, type NoArguments } from '@/kernel/navigator'
import { ReferEranInvitationController } from './refer_eran_invitation_controller'

declare module '@/kernel/navigator' {
  interface Routes {
    '/refer_eran': NoArguments
  }
}

addRoutes({ '/refer_eran': coming })
locator.lazyPut('ReferEranInvitationController', () => new ReferEranInvitationController())
