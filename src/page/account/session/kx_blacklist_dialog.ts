import { onlyOne } from '@/common/dialogs/only_one'
import { navigator } from '@/kernel/navigator'
import { logOut } from './log_out'

/** The dialog for players whom the operator has banned. */
export class KxBlacklistDialog {
  /** Shown to a guest whose login was refused. */
  static showLiveSupport = onlyOne(() => navigator.dialog(() => import('./kx_blacklist_dialog.vue')))

  /** Shown to a player who is still logged in. */
  static disabled = onlyOne(() =>
    navigator.dialog(() => import('./kx_blacklist_dialog.vue'), { loggedIn: true }),
  )

  static logout = () => logOut()
}
