import type { HomeGameBean } from '@/api/lobby/home_game_bean'
import { KxDialogType, KxDialogWidget } from '@/common/dialogs/kx_dialog_widget'
import { KxToastWidget } from '@/common/toasts/kx_toast_widget'
import { navigator } from '@/kernel/navigator'
import { sp } from '@/kernel/screen'
import { session } from '@/session/session'
import { toGame } from './to_game'

/** How a game is played, with the buttons that open it. */
export class GameInstructionsDialog {
  /** `nowBaseId` is the game that is open below. */
  static showDialog(
    { baseId, gameName, model, slug }: Pick<HomeGameBean, 'baseId' | 'gameName' | 'model' | 'slug'>,
    { nowBaseId }: { nowBaseId?: number } = {},
  ) {
    const id = baseId ?? 0

    async function open(isDemo: boolean) {
      if (nowBaseId === id) return void KxToastWidget.showWarning('You are already in the game')
      if (!isDemo && !session.isLoggedIn) await navigator.toNamed('/login')
      if (!isDemo && !session.isLoggedIn) return
      layer.close()
      void toGame(slug, isDemo)
    }

    const { layer } = KxDialogWidget.showDialog(
      () => import('./game_instructions.vue'),
      gameName ?? 'Instructions',
      model === '2' ? KxDialogType.typeDefault : KxDialogType.typeSingle,
      {
        contentProps: { gameId: id },
        leftBtnString: 'common_demo',
        rightBtnString: 'common_play',
        cancelTap: () => void open(true),
        confirmTap: () => void open(false),
        isButtonOver: true,
        contentPadding: `${sp(10)}px 0`,
      },
    )
  }
}
