import { KxTheme } from '@/common/theme/kx_theme'
import { locator } from '@/kernel/locator'
import { WebSocketManager } from '@/network/web_socket_manager'
import './features'
import { dispatchPush } from './push_dispatch'

/** Starts what lives for the whole run; the features have registered it. */
export class AppBinding {
  static dependencies() {
    KxTheme.getSavedAndSetTheme()
    WebSocketManager.onFrame = dispatchPush
    WebSocketManager.instace.init()
    // It restores the player, which the others ask for as soon as they start.
    locator.find('RootController')
    locator.find('HotfixService')
    locator.find('HomeController')
  }
}
