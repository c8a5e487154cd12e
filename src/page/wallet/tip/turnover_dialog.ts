import { KxDialogType, KxDialogWidget } from '@/common/dialogs/kx_dialog_widget'
import { navigator } from '@/kernel/navigator'
import { tr } from '@/translation/message'

const ALL_GAMES = 2

/** Tells the player how much he must bet before he can give money away. A button leads to the games. */
export function showTurnoverDialog(text: string) {
  const { layer } = KxDialogWidget.showDialog(text, 'chat_tip', KxDialogType.typeDefault, {
    leftBtnString: 'chat_get_turnover',
    rightBtnString: 'common_confirm',
    cancelTap() {
      layer.close()
      navigator.toNamed('/recommend', { type: ALL_GAMES, title: tr('home_recommended') })
    },
    confirmTap: () => layer.close(),
  })
}
