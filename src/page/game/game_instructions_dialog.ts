import type { HomeGameBean } from '@/api/lobby/home_game_bean'
import { KxDialogType, KxDialogWidget } from '@/common/dialogs/kx_dialog_widget'
import { sp } from '@/kernel/screen'
import type { GameState } from './game_state'
import { mayOpen, toGame } from './to_game'

/** A dialog with the instructions for a game, and buttons that open the game. */
export class GameInstructionsDialog {
  /** `now` is the game that is already open below the dialog. */
  static showDialog(
    game: Pick<HomeGameBean, 'baseId' | 'gameName' | 'model' | 'slug'>,
    { now }: { now?: GameState } = {},
  ) {
    async function open(isDemo: boolean) {
      if (!(await mayOpen(game, isDemo, now))) return
      layer.close()
      void toGame(game.slug, isDemo)
    }

    const { layer } = KxDialogWidget.showDialog(
      () => import('./game_instructions.vue'),
      game.gameName ?? 'casino_instructions',
      game.model === '2' ? KxDialogType.typeDefault : KxDialogType.typeSingle,
      {
        contentProps: { gameId: game.baseId ?? 0 },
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
