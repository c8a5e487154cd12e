/*
 * Turns the text of a bet into a view of that bet. The number in the text is looked up first: a
 * hit is shown at once, while a miss leads to a tip, and from there to a form where the player can
 * search by hand. Both ways use the same lookup.
 */
import { readBet } from '@/api/personal/bet_details'
import { PersonalCenterRepository } from '@/api/personal/personal_center_repository'
import { KxDialogType, KxDialogWidget } from '@/common/dialogs/kx_dialog_widget'
import { KxToastWidget } from '@/common/toasts/kx_toast_widget'
import { navigator } from '@/kernel/navigator'
import { oneAtATime } from '@/kernel/requests'
import { kxErrorMessage } from '@/network/response'
import { showBet } from '@/page/personal/personal_bets/show_bet'
import { watchPlace } from '@/session/session'

const find = async (type: string, orderNo: string) =>
  (await PersonalCenterRepository.selectPlayerCards(type, orderNo)).records?.[0]

async function lookUp(betType: string, orderNo: string) {
  const dialog = () => import('@/page/personal/personal_bets/bet_lookup_dialog.vue')
  const bet = await navigator.dialog(dialog, { betType, orderNo, onLookup: find })
  if (bet) showBet(bet)
}

function searchManually(betType: string, orderNo: string) {
  const { layer } = KxDialogWidget.showDialog('chat_no_betting', 'common_tip', KxDialogType.typeDefault, {
    leftBtnString: 'common_manual_search',
    rightBtnString: 'common_confirm',
    cancelTap() {
      // Closes the tip first, so that it doesn't stay open together with the form.
      layer.close()
      void lookUp(betType, orderNo)
    },
    confirmTap: () => layer.close(),
  })
}

/**
 * One guard for all callers, so that taps on several bets don't run their lookups side by side.
 */
const search = oneAtATime()

/** Shows the bet whose number is in `text`. If no such bet is found, offers a form to search for it. */
export const toBetDialog = (text: string, isStillHere = watchPlace()) =>
  search(async () => {
    const { type, orderNo } = readBet(text)
    try {
      const bet = await find(type, orderNo)
      // The player may have gone elsewhere during the request, and neither a bet nor a tip should
      // pop up there.
      if (!isStillHere()) return
      if (bet) showBet(bet)
      else searchManually(type, orderNo)
    } catch (error) {
      if (isStillHere()) KxToastWidget.showError(kxErrorMessage(error))
    }
  })
