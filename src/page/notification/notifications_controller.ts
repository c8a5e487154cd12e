import { Controller } from '@/kernel/controller'
import { Messages } from './messages/messages'
import { Notices } from './notices/notices'

declare module '@/kernel/locator' {
  interface Controllers {
    NotificationsController: NotificationsController
  }
}

/** What has happened to the player, and what the operator has written to him. */
export class NotificationsController extends Controller {
  readonly notices = this.part(new Notices())
  readonly messages = this.part(new Messages())
}
