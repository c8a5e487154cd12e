import { navigator } from '@/kernel/navigator'

/** For players whom the operator has banned. */
export class KxBlacklistDialog {
  /** For a guest whose login was refused. */
  static showLiveSupport = () => navigator.dialog(() => import('./kx_blacklist_dialog.vue'))

  /** For a player who is still logged in. */
  static disabled = () => navigator.dialog(() => import('./kx_blacklist_dialog.vue'), { loggedIn: true })
}
