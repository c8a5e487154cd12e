import { h } from 'vue'
import { NoticeModel } from '@/api/notification/notification_beans'
import { KxShowSnackbar } from '@/common/toasts/kx_show_snackbar'
import NoticeText from '@/page/notification/notices/notice_text.vue'
import { noticeTexts, type Piece } from '@/page/notification/notices/notice_texts'

/** Notifications that don't appear on the screen: the player finds them on the notifications page. */
const SILENT = ['push_locked_amount_extraction_end', 'push_vip_level_loss_award_generate']

/** Whether a part of the notification's text is the amount 0. Then the push was incomplete, and isn't shown. */
const isZeroAmount = (piece: Piece) =>
  typeof piece === 'object' && 'amount' in piece && !/[1-9]/.test(piece.amount)

/** Shows a notification at the top of the screen. */
export function showNotice(type: string, data: Record<string, unknown>) {
  const { title, pieces } = noticeTexts(new NoticeModel({ type, data, amount: data.areaMoney }))
  if (!title || SILENT.includes(type) || pieces.some(isZeroAmount)) return
  // A notification with nothing but text is shown a bit lower, where it doesn't cover the page's buttons.
  const low = pieces.every((piece) => typeof piece === 'string')
  KxShowSnackbar.showCustomSnackbar(title, () => h(NoticeText, { pieces }), { low })
}
