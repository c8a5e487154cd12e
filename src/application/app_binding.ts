import { KxTheme } from '@/common/theme/kx_theme'
import { locator } from '@/kernel/locator'
import { WebSocketManager } from '@/network/web_socket_manager'
import './features'
import { dispatchPush } from './push_dispatch'

/** Starts the controllers that run as long as the app. `./features` has registered them. */
export class AppBinding {
  static dependencies() {
    KxTheme.getSavedAndSetTheme()
    WebSocketManager.onFrame = dispatchPush
    WebSocketManager.instace.init()
    // This controller starts first: it restores the logged-in player, whom the other controllers need.
    locator.find('RootController')
    locator.find('HotfixService')
    locator.find('HomeController')
  }
}
