import { Controller } from '@/kernel/controller'
import { Messages } from './messages/messages'
import { Notices } from './notices/notices'

declare module '@/kernel/locator' {
  interface Controllers {
    NotificationsController: NotificationsController
  }
}

/** The page with notices about the player's account, and with messages from the operator. */
export class NotificationsController extends Controller {
  readonly notices = this.part(new Notices())
  readonly messages = this.part(new Messages())
}
