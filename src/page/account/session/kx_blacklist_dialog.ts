import { onlyOne } from '@/common/dialogs/only_one'
import { navigator } from '@/kernel/navigator'
import { logOut } from './log_out'

/** For players whom the operator has banned. */
export class KxBlacklistDialog {
  /** For a guest whose login was refused. */
  static showLiveSupport = onlyOne(() => navigator.dialog(() => import('./kx_blacklist_dialog.vue')))

  /** For a player who is still logged in. */
  static disabled = onlyOne(() =>
    navigator.dialog(() => import('./kx_blacklist_dialog.vue'), { loggedIn: true }),
  )

  static logout = () => logOut()
}
