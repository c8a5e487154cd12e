import { onlyOne } from '@/common/dialogs/only_one'
import { navigator } from '@/kernel/navigator'

export class SessionInvalidationDialog {
  /** Tells that the server has ended the session; the only way on is to log out. */
  static show = onlyOne(() =>
    navigator.dialog(
      () => import('./session_invalidation_dialog.vue'),
      {},
      { dismissible: false, mayGoBack: () => false },
    ),
  )
}
