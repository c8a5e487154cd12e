import { h } from 'vue'
import { NoticeModel } from '@/api/notification/notification_beans'
import { KxShowSnackbar } from '@/common/toasts/kx_show_snackbar'
import { saneText } from '@/common/texts/sane_text'
import { textForm } from '@/kernel/record'
import NoticeText from '@/page/notification/notices/notice_text.vue'
import { noticeTexts, type Piece } from '@/page/notification/notices/notice_texts'
import { welcomeNewPlayer } from '@/page/root/welcome_cards'

/** Notifications that don't appear on the screen: the player finds them on the notifications page. */
const SILENT = [
  'push_locked_amount_extraction_end',
  'push_tg_red_packet_receive',
  'push_vip_level_loss_award_generate',
]
const COLOURS = { '--name-colour': '#f78b3c', '--amount-colour': '#f78a3c' }
const WELCOMES = ['push_notice_register_email', 'push_player_register_gift']

const isAmount = (piece: Piece) => typeof piece === 'object' && 'amount' in piece
/** Whether a part of the notification's text is the amount 0. Then the push was incomplete, and isn't shown. */
const isZeroAmount = (piece: Piece) => isAmount(piece) && !/[1-9]/.test(piece.amount)

/** Shows a notification at the top of the screen. */
export function showNotice(type: string, data: Record<string, unknown>) {
  if (WELCOMES.includes(type)) return welcomeNewPlayer(saneText(textForm(data.username, 'username') ?? ''))
  const { title, pieces } = noticeTexts(new NoticeModel({ type, data, amount: data.areaMoney }))
  if (!title || SILENT.includes(type) || pieces.some(isZeroAmount)) return
  // Without an amount, the card is shown a bit lower, where it doesn't cover the page's title.
  const low = !pieces.some(isAmount)
  KxShowSnackbar.showCustomSnackbar(title, () => h(NoticeText, { pieces, style: COLOURS }), { low })
}
