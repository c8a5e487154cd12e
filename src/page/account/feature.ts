import { UserRepository } from '@/api/account/user_repository'
import { UserService } from '@/api/account/user_service'
import { afterFirstScreen } from '@/kernel/first_screen'
import { locator } from '@/kernel/locator'
import { addRoutes } from '@/kernel/navigator'
import { KxSharedPrefsUtil } from '@/kernel/preferences'
import { inBackground } from '@/kernel/requests'
import { HttpClient } from '@/network/http_client'
import { onPush } from '@/network/pushes'
import { RemoveDuplicatePageMiddleware } from '@/session/guards'
import type { ResetPasswordArguments } from './reset_password/kx_reset_password_controller'
import { KxBlacklistDialog } from './session/kx_blacklist_dialog'
import { endSession } from './session/log_out'
import { SessionInvalidationDialog } from './session/session_invalidation_dialog'

declare module '@/kernel/navigator' {
  interface Routes {
    '/login': NoArguments
    '/forgetpassword': NoArguments
    '/resetpassword': ResetPasswordArguments
    '/modifypassword': NoArguments
    '/register': NoArguments
    '/tri_part_register_page': NoArguments
    '/telegram_login': { botId?: string; botName?: string; callback: (result: string) => void }
    '/tri_login': { callback: (result: string) => void }
  }
}

declare module '@/network/pushes' {
  interface Pushes {
    push_player_disabled: unknown
    /** The server has ended the player's session. */
    player_disconnection: unknown
  }
}

addRoutes({
  '/login': {
    view: () => import('./login/kx_login_page.vue'),
    guards: [RemoveDuplicatePageMiddleware('/login')],
  },
  '/forgetpassword': { view: () => import('./login/kx_forget_password_page.vue') },
  '/resetpassword': { view: () => import('./reset_password/kx_reset_password_page.vue') },
  '/modifypassword': { view: () => import('./modify_password/kx_modify_password_page.vue') },
  '/register': {
    view: () => import('./register/register_screen.vue'),
    guards: [RemoveDuplicatePageMiddleware('/register')],
  },
  '/tri_part_register_page': { view: () => import('./register/tri_part_register_page.vue') },
  '/telegram_login': { view: () => import('./outside/telegram_login_page.vue') },
  '/tri_login': { view: () => import('./outside/tri_login_page.vue') },
})
locator.lazyPut('UserService', () => new UserService())
UserService.onBanned = () => KxBlacklistDialog.disabled()
HttpClient.onSessionEnded = SessionInvalidationDialog.show
onPush({
  push_player_disabled: () => KxBlacklistDialog.disabled(),
  player_disconnection: () => SessionInvalidationDialog.show(),
})
void afterFirstScreen().then(() => {
  // Ends old sessions at the server: the player may have logged out while the phone was offline.
  void endSession()
  // The register page needs the registration methods. They are stored, so they are requested here only once.
  if (!KxSharedPrefsUtil.containsKey('register_plateForm')) inBackground(UserRepository.registerPlatform())
})
