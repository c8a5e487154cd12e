import { h } from 'vue'
import { NoticeModel } from '@/api/notification/notification_beans'
import { KxShowSnackbar } from '@/common/toasts/kx_show_snackbar'
import NoticeText from '@/page/notification/notices/notice_text.vue'
import { noticeTexts, type Piece } from '@/page/notification/notices/notice_texts'

/** The inbox alone tells of them. */
const SILENT = ['push_locked_amount_extraction_end', 'push_vip_level_loss_award_generate']

/** As of a push that came damaged. */
const isNothing = (piece: Piece) =>
  typeof piece === 'object' && 'amount' in piece && !/[1-9]/.test(piece.amount)

/** Tells a notice at the top of the screen. */
export function showNotice(type: string, data: Record<string, unknown>) {
  const { title, pieces } = noticeTexts(new NoticeModel({ type, data, amount: data.areaMoney }))
  if (!title || SILENT.includes(type) || pieces.some(isNothing)) return
  // Beside a plain text, the buttons of the page stay free.
  const low = pieces.every((piece) => typeof piece === 'string')
  KxShowSnackbar.showCustomSnackbar(title, () => h(NoticeText, { pieces }), { low })
}
