import { PersonalCenterRepository } from '@/api/personal/personal_center_repository'
import { KxDialogType, KxDialogWidget } from '@/common/dialogs/kx_dialog_widget'
import { KxToastWidget } from '@/common/toasts/kx_toast_widget'
import { navigator } from '@/kernel/navigator'
import { single } from '@/kernel/requests'
import { kxErrorMessage } from '@/network/response'
import { showBet } from '@/page/personal/personal_bets/show_bet'

/** "sport:123", as bets are copied, or the number alone, with or without a word before it. */
function readBet(text: string) {
  const [first = '', second] = text.split(text.includes(':') ? ':' : ' ')
  const type = text.includes(':') ? first.toLowerCase() : 'casino'
  return { type, orderNo: second ?? first }
}

/** Shows the bet, if there is one. */
async function find(type: string, orderNo: string) {
  const [bet] = (await PersonalCenterRepository.selectPlayerCards(type, orderNo)).records ?? []
  if (bet) showBet(bet)
  return !!bet
}

function searchManually(betType: string, orderNo: string) {
  const { layer } = KxDialogWidget.showDialog('chat_no_betting', 'common_tip', KxDialogType.typeDefault, {
    leftBtnString: 'common_manual_search',
    rightBtnString: 'common_confirm',
    cancelTap() {
      layer.close()
      navigator.dialog(() => import('@/page/personal/personal_bets/bet_lookup_dialog.vue'), {
        betType,
        orderNo,
        onLookup: find,
      })
    },
    confirmTap: () => layer.close(),
  })
}

const search = single()

/** Looks up a bet that somebody has named, and offers a search when there is none. */
export const toBetDialog = (text: string) =>
  search(async () => {
    const { type, orderNo } = readBet(text)
    try {
      if (!(await find(type, orderNo))) searchManually(type, orderNo)
    } catch (error) {
      KxToastWidget.showError(kxErrorMessage(error))
    }
  })
