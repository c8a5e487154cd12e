import { onlyOne } from '@/common/dialogs/only_one'
import { navigator } from '@/kernel/navigator'

export class SessionInvalidationDialog {
  /** Tells the player that the server has ended his session. All that he can do is log out. */
  static show = onlyOne(() =>
    navigator.dialog(
      () => import('./session_invalidation_dialog.vue'),
      {},
      { dismissible: false, mayGoBack: () => false },
    ),
  )
}
