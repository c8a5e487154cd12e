import type { BetsRecords } from '@/api/personal/bets_entity'
import { PersonalCenterRepository } from '@/api/personal/personal_center_repository'
import { PersonalUtil } from '@/common/dates/personal_util'
import { KxDialogType, KxDialogWidget } from '@/common/dialogs/kx_dialog_widget'
import { KxToastWidget } from '@/common/toasts/kx_toast_widget'
import { navigator } from '@/kernel/navigator'
import { kxErrorMessage } from '@/network/response'
import { chatShareTap } from '../share/chat_bottom_share'

/** "sports:123", as bets are copied, "bet 123", or the number alone. */
export function readBet(text: string, type: string) {
  const [first = '', second = ''] = text.split(text.includes(':') ? ':' : ' ')
  if (text.includes(':')) return { type: first.toLowerCase(), orderNo: second }
  return { type, orderNo: text.includes(' ') ? second : text }
}

function showBet(record: BetsRecords) {
  const { layer } = navigator.dialog(() => import('@/page/personal/personal_bets/kx_bets_share.vue'), {
    record,
    onShare: () => chatShareTap(PersonalUtil.betShareLink(record)),
    onPlay() {
      layer.close()
      navigator.toNamed('/game', { slug: record.slug ?? '', isDemo: false })
    },
  })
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

/** Looks up a bet that somebody has named, and offers a search when there is none. */
export async function toBetDialog(text: string) {
  const { type, orderNo } = readBet(text, 'casino')
  try {
    if (!(await find(type, orderNo))) searchManually(type, orderNo)
  } catch (error) {
    KxToastWidget.showError(kxErrorMessage(error))
  }
}
