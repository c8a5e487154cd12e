import { locator } from '@/kernel/locator'
import { WebSocketManager } from '@/network/web_socket_manager'
import { RootController } from '@/page/root/root_controller'

/** Registers what lives for the whole run, each as soon as it is built, and then opens the push channel. */
export class AppBinding {
  static dependencies() {
    locator.lazyPut('RootController', () => new RootController())
    WebSocketManager.instace.init()
  }
}
