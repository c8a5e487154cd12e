import { UserService } from '@/api/account/user_service'
import { KxTheme } from '@/common/theme/kx_theme'
import { locator } from '@/kernel/locator'
import { WebSocketManager } from '@/network/web_socket_manager'
import { KxBlacklistDialog } from '@/page/account/session/kx_blacklist_dialog'
import { HomeController } from '@/page/home/home_controller'
import { JackpotController } from '@/page/jackpot/jackpot_controller'
import { ReferEranInvitationController } from '@/page/refer/refer_eran_invitation_controller'
import { RootController } from '@/page/root/root_controller'
import { HotfixService } from '@/page/update/hotfix_service'
import { WalletController } from '@/page/wallet/wallet_controller'
import { dispatchPush } from './push_dispatch'

/** Registers what lives for the whole run, each as soon as it is built, and then opens the push channel. */
export class AppBinding {
  static dependencies() {
    KxTheme.getSavedAndSetTheme()
    locator.lazyPut('UserService', () => new UserService())
    locator.lazyPut('RootController', () => new RootController())
    locator.lazyPut('WalletController', () => new WalletController())
    locator.lazyPut('JackpotController', () => new JackpotController())
    locator.lazyPut('JackpotController', () => new JackpotController(), 'home')
    locator.lazyPut('ReferEranInvitationController', () => new ReferEranInvitationController())
    UserService.onBanned = () => KxBlacklistDialog.disabled()
    WebSocketManager.onFrame = dispatchPush
    WebSocketManager.instace.init()
    // It restores the player, which the others ask for as soon as they start.
    locator.find('RootController')
    locator.put('HotfixService', () => new HotfixService())
    locator.put('HomeController', () => new HomeController())
  }
}
